#include "rules/dungeon/dungeon.h"

#include <algorithm>

#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/village.h"
#include "rules/dungeon/dungeon_config_service.h"
#include "rules/dungeon/economy/time_away.h"
#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

static const DungeonAdventureConfig& AdventureOf(const DungeonConfig& dungeon) {
  static const DungeonAdventureConfig none;
  return dungeon.adventureConfig ? *dungeon.adventureConfig : none;
}

Dungeon::Dungeon(DungeonLocation& owner, const DungeonConfig& dungeon, int32_t position)
    : location(owner),
      game(owner.game),
      config(dungeon),
      number(position),
      wisps(*this),
      fountain(*this),
      adventure(*this, AdventureOf(dungeon)),
      quests(*this) {
  for (const AssetRef<DungeonAreaBalancing>& area : dungeon.areaBalancingList) {
    areas.emplace_back(*this, *area, static_cast<int32_t>(areas.size()));
  }
}

const LocationDungeon& Dungeon::Db() const { return game.db.Live().locations.GetDungeon(location.Id(), config.id); }

DungeonArea* Dungeon::FindArea(std::string_view areaId) {
  const auto found = std::ranges::find(areas, areaId, &DungeonArea::Id);
  return found == areas.end() ? nullptr : &*found;
}
DungeonArea* Dungeon::GetNewestArea() {
  const auto keys = static_cast<size_t>(adventure.GetUnlockedKeys());
  return keys < areas.size() ? &areas[keys] : nullptr;
}

// ---- open, finished

bool Dungeon::IsComingSoon() const {
  static std::string key;  // keeps its room: a tutorial asks in every frame
  key.assign(location.Id()).append(".").append(config.id).append(".enabled");
  return !RemoteValue(key, !config.isComingSoon);
}
bool Dungeon::HasMapPieces() const { return location.GetUnlockedMapPieces() >= config.requiredMapPieces; }
bool Dungeon::IsFinished() const {
  return isFinished_.Get(game, [this] {
    return DungeonConfigService::DungeonFinishedBonusEnabled() && adventure.IsFinished() && wisps.IsMaxed() &&
           fountain.IsMaxed() && quests.AllDone();
  });
}
bool Dungeon::AreAllAreasMaxed() const { return std::ranges::all_of(areas, &DungeonArea::IsMaxed); }

bool Dungeon::TriggerUnlock() {
  return IsUnlocked() || game.db.ApplyTransaction(DungeonUnlockTransaction_v2{.locationId = location.Id(),
                                                                              .dungeonId = config.id,
                                                                              .startingCash = config.startingCash,
                                                                              .time = std::max(1, NewLeaveTime())});
}
int32_t Dungeon::NewLeaveTime() const {
  const DateTime now = game.clock.UtcNow();
  return CanBeStored(now) ? ToUnixtime(now) : Db().leaveTime;
}

// ---- cash

template <class Call>
void Dungeon::ForEachUpgradable(Call call) {
  for (DungeonArea& area : areas) call(area);
  call(wisps);
  call(fountain);
}

bool Dungeon::StoreBalance(Transaction transaction) {
  if (!game.db.ApplyTransaction(std::move(transaction))) return false;
  earned_ = 0;
  return true;
}

bool Dungeon::StoreTaps(Upgradable& of) {
  if (!of.HasTaps()) return true;
  of.storedAt_ = game.clock.SteadySeconds();
  const bool hasEarned = earned_ > 0;
  if (!StoreBalance(of.Store(of.taps_, Balance() - of.taps_.cost))) return false;
  isSaveDue_ = isSaveDue_ || hasEarned;
  of.taps_ = {};
  spent_ = 0;
  ForEachUpgradable([this](const Upgradable& other) { spent_ += other.taps_.cost; });
  game.Touch();
  return true;
}
bool Dungeon::StoreTaps(TapAge which) {
  const double now = game.clock.SteadySeconds();
  bool all = true;
  ForEachUpgradable([&](Upgradable& of) {
    if (which == TapAge::Any || now - of.storedAt_ >= 1) all = StoreTaps(of) && all;
  });
  return all;
}
void Dungeon::ForgetUnstored() {
  ForEachUpgradable([](Upgradable& of) { of.taps_ = {}; });
  earned_ = spent_ = 0;
  isSaveDue_ = false;
}

bool Dungeon::Save() {
  const bool tapsAreStored = StoreTaps(TapAge::Any);
  isSaveDue_ = false;
  DungeonAutoSaveTransaction_v2 save{.locationId = location.Id(),
                                     .dungeonId = config.id,
                                     .balance = Balance(),
                                     .converterBalance = fountain.Crystals(),
                                     .time = NewLeaveTime()};
  for (const DungeonArea& area : areas) {
    if (area.IsUnlocked()) save.SetAreaSnapshot(area.Id(), area.Crystals());
  }
  return StoreBalance(std::move(save)) && tapsAreStored;
}

// ---- income

IncomeRates Dungeon::ComputeRates(const SessionFactors& boosts) const {
  IncomeRates rates;
  for (const DungeonArea& area : areas) {
    if (area.IsUnlocked()) rates.battles += area.GetIncomePerMinute(boosts.battles);
  }
  rates.wisps = wisps.GetCarryPerMinute(boosts.wisps);
  rates.crystal = fountain.GetConversionAmountPerMinute(fountain.Level(), boosts.conversion);
  return rates;
}
const IncomeRates& Dungeon::GetRates(bool offline) const {
  return (offline ? offlineRates_ : rates_).Get(game, [&] {
    return ComputeRates(offline ? SessionFactors() : game.boosts.GetSessionFactors());
  });
}

double Dungeon::GetCashBoost() const {
  return game.boosts.GetBoost(GlobalBoostType::Boost_Cash) * GetPermanentCashBoost();
}
double Dungeon::GetPermanentCashBoost() const {
  return (game.boosts.HasBoost(PremiumBoostType::DoubleIncome) ? 2 : 1) * location.GetFinishedBoost();
}
double Dungeon::GetCompletedCostMultiplier() const {
  return DungeonConfigService::DungeonFinishedBonusEnabled() ? config.completedCostMultiplier : 1;
}

// ---- crystals for gems

double Dungeon::GetQuickCrystalRefillAmount() const {
  return GetOfflineRewardPerMinute() * game.Section<DungeonGlobalConfig>().CrystalRefillDuration().TotalMinutes();
}
bool Dungeon::CanDoRefill() const {
  return game.db.Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems) >=
         game.Section<DungeonGlobalConfig>().CrystalsRefillGemCost();
}
bool Dungeon::TriggerQuickCrystalRefill() {
  if (!CanDoRefill()) return false;
  CurrencyRefillWithGemsTransaction refill{.refillType = RefillType::DungeonCrystal,
                                           .costGems = game.Section<DungeonGlobalConfig>().CrystalsRefillGemCost()};
  refill.rewards->AddReward(DungeonCurrencyReward::FromReward(
      game.db.Live(), location.Id(), config.id, DungeonCurrencyType::MainCurrency, GetQuickCrystalRefillAmount()));
  return game.db.ApplyTransaction(std::move(refill));
}

}  // namespace morvane::rules
