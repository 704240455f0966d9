#pragma once
// One dungeon with the player's progress in it: what is open, what it earns, and the cash that it has earned.
#include <deque>
#include <string>
#include <string_view>

#include "rules/dungeon/config/dungeon_config.h"
#include "rules/dungeon/economy/area.h"
#include "rules/dungeon/economy/buildings.h"
#include "rules/dungeon/economy/income.h"
#include "rules/dungeon/progress/adventure.h"
#include "rules/dungeon/progress/quests.h"

namespace morvane::rules {

class DungeonLocation;
class GameRules;
class LiveDungeon;
struct SessionFactors;

class Dungeon {
 public:
  Dungeon(DungeonLocation& owner, const DungeonConfig& dungeon, int32_t position);
  Dungeon(const Dungeon&) = delete;
  Dungeon& operator=(const Dungeon&) = delete;

  DungeonLocation& location;
  GameRules& game;
  const DungeonConfig& config;
  const int32_t number;  // in its location, from 1 on

  std::deque<DungeonArea> areas;
  Wisps wisps;
  Fountain fountain;
  Adventure adventure;
  Quests quests;

  const std::string& Id() const { return config.id; }
  const std::string& Name() const { return config.displayName.LocalizedText(); }
  const LocationDungeon& Db() const;
  DungeonArea* FindArea(std::string_view areaId);  // null when there is none
  // The area that the last key opened. Null when all were open already.
  DungeonArea* GetNewestArea();

  bool IsUnlocked() const { return Db().IsUnlocked(); }
  bool IsComingSoon() const;
  bool HasMapPieces() const;  // enough to open it
  bool IsFinished() const;    // all of it is done: it raises the income of its location
  bool AreAllAreasMaxed() const;
  // Opens it with its starting cash. Does nothing when it is open. False when it was refused.
  [[nodiscard]] bool TriggerUnlock();

  // For a transaction that stores when the player was last here. From 2038 on, the old time stays: one so far ahead
  // would end the income for absences for ever.
  int32_t NewLeaveTime() const;

  // ---- cash. What is earned and spent here is stored now and then; rewards that others store count at once.
  double Cash() const { return StoredCash() + earned_ - spent_; }
  void AddCash(double amount) { earned_ += amount; }

  // Stores cash, crystals, levels and time as they are now. False when something was refused.
  bool Save();
  // Taps have stored new cash, but the last save still holds its crystals: a game that ends now would earn it again.
  bool IsSaveDue() const { return isSaveDue_; }
  enum class TapAge : uint8_t { Any, OverASecond };
  bool StoreTaps(TapAge which);
  void ForgetUnstored();  // other progress has taken the place of this one

  // For transactions that say how much cash there is afterwards. The price of taps that still wait is not taken from
  // it.
  double Balance() const { return StoredCash() + earned_; }
  [[nodiscard]] bool StoreBalance(Transaction transaction);

  // ---- income
  // Its rates now, or for the time away, when the boosts of the session do not count.
  const IncomeRates& GetRates(bool offline = false) const;
  double GetCashBoost() const;           // what the fountain's cash is multiplied by now
  double GetPermanentCashBoost() const;  // what is left of it without the boosts that end
  double GetIdleRewardPerMinute() const { return GetRates().Income() * GetCashBoost(); }
  double GetOfflineRewardPerMinute() const { return GetRates(true).Income() * GetPermanentCashBoost(); }
  double GetCompletedCostMultiplier() const;

  // ---- crystals for gems
  double GetQuickCrystalRefillAmount() const;
  bool CanDoRefill() const;
  bool TriggerQuickCrystalRefill();

  // The crystals that move, while the player is here. Null otherwise.
  LiveDungeon* live = nullptr;

 private:
  friend class Upgradable;
  double StoredCash() const { return Db().GetCurrency(DungeonCurrencyType::MainCurrency); }
  bool StoreTaps(Upgradable& of);
  template <class Call>
  void ForEachUpgradable(Call call);
  IncomeRates ComputeRates(const SessionFactors& boosts) const;

  double earned_ = 0;  // since the cash was stored
  double spent_ = 0;   // for taps that are not stored yet
  bool isSaveDue_ = false;
  Remembered<IncomeRates> rates_;
  Remembered<IncomeRates> offlineRates_;
  Remembered<bool> isFinished_;
};

}  // namespace morvane::rules
