#pragma once
// What the game reminds the player of while he is away.
#include "foundation/flow/condition.h"
#include "foundation/time/timing.h"
#include "rules/dungeon/game_rules.h"
#include "services/platform/notifications/notification.h"

namespace morvane::app {

// A section of the main configuration. What has no text does not come.
struct GlobalNotificationBalancing final : Asset {
  // `time: 2d 18h` is two days from today, at six in the evening.
  struct NotificationEntry {
    std::string name;
    MVTimeSpan time;
    AssetRef<NotificationTextBalancing> text;
    void Serialize(Archive& ar);
  };
  AssetRef<NotificationStyle> buttonStyle;
  ConditionList tutorialNotFinishedCondition;
  MVTimeSpan tutorialNotFinishedSchedule;
  AssetRef<NotificationTextBalancing> tutorialNotFinishedNotification;
  ConditionList idleRewardNotificationCondition;
  AssetRef<NotificationTextBalancing> idleRewardNotification, idleXpRewardNotification;
  std::vector<NotificationEntry> defaultNotifications;
  void Serialize(Archive& ar) override;
};

// None comes at night, but for the default ones.
std::vector<Notification> PlanNotifications(const GameRules& game);

}  // namespace morvane::app
