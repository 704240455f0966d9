#include "rules/modes/village/hunt/hunt.h"

#include <algorithm>

#include "foundation/ports.h"
#include "gamestate/transactions/village.h"

namespace morvane::rules {

static constexpr int32_t kWaves = 3;

bool VillageHunt::HuntEnabled() const { return RemoteValue("villageSiegeHunt.enabled", true); }

std::string VillageHunt::HuntLockedLoca() const {
  if (!HuntEnabled()) return config.huntComingSoonText.LocalizedText();
  return config.huntLockedText.Filled({std::to_string(config.unlock.DungeonNumber(game_.config))});
}

// ---- one of them

std::optional<TimeSpan> HuntMode::EndsIn() const {
  const WeekDayTiming& days = config.weekDayTiming;
  if (days.mon && days.tue && days.wed && days.thu && days.fri && days.sat && days.sun) return std::nullopt;
  const DateTime now = game_.clock.LocalNow();
  return days.GetEndDate(now) - now;
}

int32_t HuntMode::CurrentLevel() const { return game_.db.Live().statistics.villageSiegeHunt.GetHunt(config.id).level; }

int32_t HuntMode::LastSelectedLevelIdx() const {
  const int32_t index = memory_.GetLastSelectedBattle(config.id).value_or(CurrentLevel() - 1);
  return std::max(0, std::min(index, HighestOpenIndex()));
}

Waves HuntMode::GetWaves(int32_t index) const {
  Waves& waves = memory_.enemyTable[{config.id, index}];
  if (waves.empty()) {
    waves = config.huntEncounters->GetBalance(index).GenerateWaves(kWaves, game_.characters, game_.random);
  }
  return waves;
}

RewardsContainer HuntMode::GetReward(int32_t index) const {
  return game_.CreateRewards(*config.rewards.at(static_cast<size_t>(index)));
}

// ---- its battles

namespace {

// The shield of a video does not count in it.
struct HuntBattle final : ProgressBattle {
  HuntBattle(const GameRules& theGame, const HuntMode& theHunt, int32_t theIndex)
      : ProgressBattle(theGame), hunt(theHunt), index(theIndex) {}

  const HuntMode hunt;
  const int32_t index;

  std::vector<const AbstractBattleModifierConfig*> Modifiers() const override { return {}; }
  bool CanRetry() const override { return hunt.CanPay(); }
  bool OnStart() const override { return hunt.PayForBattle(index) && ProgressBattle::OnStart(); }
};

}  // namespace

BattleRef HuntMode::PrepareBattle(int32_t index) const {
  if (!IsLevelOpen(index) || !CanPay()) return nullptr;
  Waves waves = GetWaves(index);
  if (waves.empty()) return nullptr;
  VillageSiegeHuntBattleRewardTransaction won{.huntModeId = config.id, .level = index + 1};
  *won.rewards = GetReward(index);
  auto prepared = std::make_shared<HuntBattle>(game_, *this, index);
  prepared->waves = std::move(waves);
  prepared->rewards = won.rewards;
  prepared->transaction = won;
  prepared->startEvent = prepared->endEvent = "villageHunt/" + config.id + "/" + std::to_string(index + 1) + "/";
  return prepared;
}

bool HuntMode::PayForBattle(int32_t index) const {
  const VillageSiegeHuntBattleStartTransaction start{
      .huntModeId = config.id,
      .level = index + 1,
      .staminaCost = config.staminaCost,
      .staminaBalance = VillageHunt(game_).stamina.After(-config.staminaCost),
      .staminaTimestamp = ToUnixtime(game_.clock.UtcNow())};
  if (!CanPay() || !game_.db.ApplyTransaction(start)) return false;
  memory_.SetLastSelectedBattle(config.id, index);
  memory_.enemyTable.erase({config.id, index});
  return true;
}

}  // namespace morvane::rules
