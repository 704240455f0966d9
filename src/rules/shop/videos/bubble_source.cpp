#include "rules/shop/videos/bubble_source.h"

#include <algorithm>
#include <ranges>

namespace morvane::rules {

AdBubbleSource::AdBubbleSource(GameRules& game, AdScheduleManager& schedules, const std::vector<AdBubbleType>& kinds)
    : game_(game), config_(game.Section<AdConfig>()) {
  for (const AdBubbleType kind : kinds) {
    const AdBubbleConfig* bubble = Draw(kind);
    if (!bubble || std::ranges::any_of(rows_, [bubble](const Row& row) { return row.Sends(bubble); })) continue;
    const std::string_view id = IsSlime(kind) ? "slime" : NameOf(kind);
    rows_.push_back({schedules.GetScheduler(id, *bubble, config_.adSchedulerConfig), *bubble});
  }
}

AdBubbleSource::~AdBubbleSource() {
  for (const Row& row : rows_) row.scheduler.Withdraw();
}

bool AdBubbleSource::Row::Sends(const AdBubbleConfig* other) const {
  return other == &bubble || (other && IsSlime(other->adBubbleType) && IsSlime(bubble.adBubbleType));
}

// What a slime brings is a matter of luck.
const AdBubbleConfig* AdBubbleSource::Draw(AdBubbleType kind) const {
  if (!IsSlime(kind)) return config_.GetAdBubbleConfig(kind);
  const bool isGolden = double{game_.random.Unit()} <= config_.adRewardCalculationConfig.goldSlimeChance;
  return config_.GetAdBubbleConfig(isGolden ? AdBubbleType::Valor : AdBubbleType::XP);
}

// Of several that are due, the last one comes.
void AdBubbleSource::Update(bool canWatch) {
  for (const Row& row : rows_ | std::views::reverse) Tick(row, canWatch);
  if (!live_ || IsSlime(live_->adBubbleType) || !ShouldCancel(*live_)) return;
  live_ = nullptr;
  for (const Row& row : rows_) row.scheduler.Withdraw();
}

void AdBubbleSource::Tick(const Row& row, bool canWatch) {
  switch (row.scheduler.Tick([&] { return !live_ && canWatch && CanShow(row.bubble); })) {
    case AdScheduler::Event::Show: live_ = Draw(row.bubble.adBubbleType); break;
    case AdScheduler::Event::Hide: live_ = nullptr; break;
    case AdScheduler::Event::None: break;
  }
}

void AdBubbleSource::Answered(const AdBubbleConfig& bubble) {
  for (const Row& row : rows_) {
    if (!row.Sends(&bubble)) continue;
    if (row.Sends(live_)) live_ = nullptr;
    row.scheduler.ScheduleNextWaitTime();
  }
}

void AdBubbleSource::ExtendSchedule(TimeSpan pause) {
  for (const Row& row : rows_) row.scheduler.ExtendSchedule(pause);
}

bool AdBubbleSource::IsBoostActive(const AdBubbleConfig& bubble) const {
  return bubble.sessionBoostReward && game_.boosts.session.IsActive(bubble.sessionBoostReward->adBoostType);
}

bool AdBubbleSource::CanShow(const AdBubbleConfig& bubble) const {
  return !IsBoostActive(bubble) && bubble.condition.Evaluate();
}

bool AdBubbleSource::ShouldCancel(const AdBubbleConfig& bubble) const {
  return IsBoostActive(bubble) || (bubble.hasCancelCondition && bubble.cancelCondition.Evaluate());
}

}  // namespace morvane::rules
