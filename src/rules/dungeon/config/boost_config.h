#pragma once
// What watched videos multiply: for hours, as stored with the player's progress, or for minutes of the running game.
#include <vector>

#include "foundation/time/timing.h"
#include "gamestate/records/inventory.h"
#include "rules/battle/modifiers/modifier.h"
#include "rules/dungeon/config/notification_text.h"

namespace morvane::views {
class SessionBoostDisplay;
}

namespace morvane::rules {

enum class SessionBoostType : int32_t { Unknown, Boost_FastBattle, Boost_MoreWisps, Boost_FastConversion };
EnumNames NamesOf(SessionBoostType);

struct TimedAdBoostConfig final : Asset {
  GlobalBoostType adBoostType = GlobalBoostType::Unknown;
  float boostFactor = 2;
  MVTimeSpan boostDuration;     // that each video adds
  MVTimeSpan maxBoostDuration;  // the most that may be left
  AssetRef<NotificationTextBalancing> boostFinishedNotification;
  bool showsNotification = false;

  TimeSpan BoostDuration() const;
  TimeSpan MaxBoostDuration() const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

struct TimedSessionAdBoostConfig final : Asset {
  SessionBoostType adBoostType = SessionBoostType::Unknown;
  float boostFactor = 2;
  MVTimeSpan boostDuration;
  TemplateRef<views::SessionBoostDisplay> sessionBoostDisplay;

  double BoostFactor() const;
  TimeSpan BoostDuration() const;
  void Serialize(Archive& ar) override;
};

struct AdBoostConfig final : Asset {
  std::vector<AssetRef<TimedAdBoostConfig>> timedAdBoostConfigList;
  std::vector<AssetRef<TimedSessionAdBoostConfig>> timedSessionAdBoostConfig;
  AssetRef<AdShieldModifierConfig> shieldModifierConfig;  // what the shield boost gives to heroes in battle

  // Null for a boost that is not described: it multiplies by 1.
  const TimedAdBoostConfig* GetTimesAdBoostConfig(GlobalBoostType type) const;
  const TimedSessionAdBoostConfig* GetSessionTimesAdBoostConfig(SessionBoostType type) const;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::rules
