#pragma once
// The hunts as designers write them: when they are open, what they cost, and what their levels bring.
#include <string>
#include <vector>

#include "foundation/time/timing.h"
#include "gamestate/rewards/reward_config.h"
#include "rules/dungeon/config/notification_text.h"
#include "rules/modes/mode_unlock.h"
#include "rules/modes/village/hunt/hunt_encounter.h"

namespace morvane::engine {
class PlaceMark;
}

namespace morvane::rules {

// One hunt. How far the player has come is stored under its id.
struct VillageSiegeHuntModeConfig final : Asset {
  std::string id;
  LocalizableTextProperty title, description;
  PictureRef picture;  // where it is hunted
  WeekDayTiming weekDayTiming;
  int32_t staminaCost = 1;
  TemplateRef<engine::PlaceMark> battleScene;
  std::vector<AssetRef<RewardConfig>> rewards;  // one for each level
  int32_t maxLevel = 0;
  AssetRef<VillageSiegeHuntEncounterConfig> huntEncounters;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

// A section of the main configuration. The server may change the four numbers.
struct VillageSiegeHuntConfig final : Asset {
  AssetRef<NotificationTextBalancing> staminaFullNotificationText;
  int32_t defaultStaminaRefillAmount = 10;
  int32_t defaultStaminaRefillGemCost = 150;
  int32_t defaultMaxStamina = 10;
  double defaultStaminaRegenerationPerMinute = 0.01666667;
  LocalizableTextProperty huntLockedText;      // "##1##" is the number of the dungeon that opens it
  LocalizableTextProperty huntComingSoonText;  // while the server has switched it off
  ModeUnlock unlock{.requiredDungeon = "dungeon_03"};
  std::vector<AssetRef<VillageSiegeHuntModeConfig>> huntModes;

  const VillageSiegeHuntModeConfig* GetHunt(std::string_view id) const;  // null when there is none

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::rules
