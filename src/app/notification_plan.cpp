#include "app/notification_plan.h"

#include "foundation/base/to_int.h"
#include "rules/modes/village/hunt/hunt.h"
#include "rules/modes/village/siege/siege.h"

namespace morvane::app {

static TimeSpan UntilTimeOfDay(DateTime now, TimeSpan time) {
  const int64_t days = time.Ticks() / TimeSpan::kTicksPerDay;
  return now.Date().AddDays(days) + (time - TimeSpan::FromDays(static_cast<double>(days))) - now;
}

// What would come from 23 to 8 o'clock waits until 8.
static int32_t ByDay(DateTime now, int32_t seconds) {
  constexpr int kMorning = 8, kNight = 23;
  const DateTime target = now + TimeSpan::FromSeconds(seconds);
  const int hour = target.GetCalendar().hour;
  if (hour >= kMorning && hour < kNight) return seconds;
  const DateTime morning = target.Date().AddDays(hour >= kNight ? 1 : 0) + TimeSpan::FromMinutes(kMorning * 60);
  return ToInt((morning - now).TotalSeconds());
}

std::vector<Notification> PlanNotifications(const GameRules& game) {
  const auto& plan = game.Section<GlobalNotificationBalancing>();
  const DateTime now = game.clock.LocalNow();
  std::vector<Notification> all;
  const auto add = [&](const std::string& name, int32_t seconds, const AssetRef<NotificationTextBalancing>& text) {
    if (!text) return;
    all.push_back({.id = ToInt(all.size()),
                   .seconds = seconds,
                   .title = text->title.LocalizedText(),
                   .text = text->text.LocalizedText(),
                   .buttonText = text->buttonText.LocalizedText(),
                   .name = name,
                   .style = plan.buttonStyle});
  };
  const auto inSeconds = [](TimeSpan span) { return ToInt(span.TotalSeconds()); };

  if (plan.tutorialNotFinishedCondition.Evaluate()) {
    add("tutorial", ByDay(now, inSeconds(plan.tutorialNotFinishedSchedule.Timespan())),
        plan.tutorialNotFinishedNotification);
  }
  if (plan.idleRewardNotificationCondition.Evaluate()) {
    add("idle_reward_full", ByDay(now, inSeconds(game.GetMaxOfflineEarnings())), plan.idleRewardNotification);
    const TimeSpan untilXpIsFull = VillageSiege(game).GetMaximumXpDuration();
    if (untilXpIsFull != game.GetMaxOfflineEarnings()) {
      add("idle_xp_full", ByDay(now, inSeconds(untilXpIsFull)), plan.idleXpRewardNotification);
    }
  }
  const VillageHunt hunt(game);
  const std::optional<TimeSpan> untilRested = hunt.stamina.TimeUntilStaminaFull();
  if (hunt.IsOpen() && !hunt.stamina.IsFull() && untilRested) {
    add("village_stamina_full", ByDay(now, inSeconds(*untilRested)), hunt.config.staminaFullNotificationText);
  }
  for (const auto& entry : plan.defaultNotifications) {
    const TimeSpan delay = UntilTimeOfDay(now, entry.time.Timespan());
    if (delay > TimeSpan()) add(entry.name, inSeconds(delay), entry.text);
  }
  for (const auto& boost : game.boosts.Config().timedAdBoostConfigList) {
    const TimeSpan left = game.boosts.GetDuration(boost->adBoostType);
    if (!boost->showsNotification || left <= TimeSpan()) continue;
    add(std::string(NameOf(boost->adBoostType)), ByDay(now, inSeconds(std::max(left, TimeSpan::FromMinutes(5)))),
        boost->boostFinishedNotification);
  }
  return all;
}

void GlobalNotificationBalancing::NotificationEntry::Serialize(Archive& ar) {
  ar("name", name);
  ar("time", time);
  ar("text", text);
}

void GlobalNotificationBalancing::Serialize(Archive& ar) {
  ar.Optional("buttonStyle", buttonStyle);
  ar("tutorialNotFinishedCondition", tutorialNotFinishedCondition);
  ar("tutorialNotFinishedSchedule", tutorialNotFinishedSchedule);
  ar.Optional("tutorialNotFinishedNotification", tutorialNotFinishedNotification);
  ar("idleRewardNotificationCondition", idleRewardNotificationCondition);
  ar.Optional("idleRewardNotification", idleRewardNotification);
  ar.Optional("idleXpRewardNotification", idleXpRewardNotification);
  ar("defaultNotifications", defaultNotifications);
}

}  // namespace morvane::app
