#include "rules/modes/village/siege/siege.h"

#include <algorithm>
#include <cmath>

#include "foundation/base/log.h"
#include "foundation/remote_numbers.h"
#include "gamestate/transactions/village.h"
#include "rules/heroes/gear/gear_drops.h"

namespace morvane::rules {

// ---- experience

TimeSpan VillageSiege::SinceCollected() const {
  return game_.clock.UtcNow() - game_.db.Live().statistics.villageSiege.LastCollected();
}

double VillageSiege::XpOf(TimeSpan time) const { return std::floor(GetXpIncomePerMinute() * time.TotalMinutes()); }

TimeSpan VillageSiege::GetMaximumXpDuration() const {
  const bool hasManager = game_.boosts.HasBoost(PremiumBoostType::XP_Manager_4h);
  return config.xpMaximumDuration.Timespan() + TimeSpan::FromMinutes(hasManager ? 4 * 60 : 0);
}

float VillageSiege::XpFill() const {
  const double most = GetMaximumXpDuration().TotalMinutes();
  return most > 0 ? static_cast<float>(std::clamp(SinceCollected().TotalMinutes() / most, 0.0, 1.0)) : 0;
}

double VillageSiege::GetXpToClaim() const { return XpOf(std::min(SinceCollected(), GetMaximumXpDuration())); }

bool VillageSiege::CanTriggerCollect() const { return GetXpToClaim() >= 1 && SinceCollected().TotalSeconds() > 30; }

bool VillageSiege::TriggerCollect() const {
  if (!CanTriggerCollect()) return false;
  const auto xp = CurrencyBalance::FromReward(game_.db.Live(), InventoryCurrencyType::XP, GetXpToClaim());
  return game_.db.ApplyTransaction(
      VillageSiegeCollectTransaction(ToUnixtime(game_.clock.UtcNow()), xp.amount, xp.balance));
}

TimeSpan VillageSiege::PremiumXpRefillDuration() const {
  return RemoteMinutes("villageSiege.xpRefill.rewardDuration", config.premiumCollectDuration.Timespan());
}

int32_t VillageSiege::PremiumXpRefillCost() const {
  return RemoteAmount("villageSiege.xpRefill.gemCost", config.premiumCollectCost);
}

bool VillageSiege::CanTriggerPremiumCollect() const {
  return game_.db.Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems) >= PremiumXpRefillCost();
}

bool VillageSiege::TriggerPremiumCollect() const {
  if (!CanTriggerPremiumCollect()) return false;
  CurrencyRefillWithGemsTransaction refill{.refillType = RefillType::VillageSiegeXp, .costGems = PremiumXpRefillCost()};
  refill.rewards->AddCurrency(game_.db.Live(), InventoryCurrencyType::XP, GetPremiumXpToClaim());
  return game_.db.ApplyTransaction(refill);
}

// ---- the ladder

SiegeRung VillageSiege::Reached() const {
  const StatisticsVillageSiege& stored = game_.db.Live().statistics.villageSiege;
  return {std::max(stored.campaign, 1), std::max(stored.level, 0)};
}

std::optional<SiegeRung> VillageSiege::GetNextLevel() const {
  const auto [campaign, level] = Reached();
  const int32_t levels = config.LevelCount(campaign);
  if (level < levels) return SiegeRung{campaign, level + 1};
  if (levels > 0 && config.LevelCount(campaign + 1) > 0) return SiegeRung{campaign + 1, 1};
  return std::nullopt;
}

Waves VillageSiege::GetWaves(SiegeRung rung) const {
  if (!config.HasRung(rung)) return {};
  const SequentialEncounterConfig& campaign = *config.sequentialEncounterConfig[static_cast<size_t>(rung.campaign - 1)];
  return campaign.GetWaves(rung.level - 1, game_.characters.enemyConfigList);
}

RewardsContainer VillageSiege::GetRewards(SiegeRung rung) const {
  const Waves waves = GetWaves(rung);
  const int32_t level = AverageLevel(waves);
  RewardsContainer rewards;
  rewards.AddCurrency(game_.db.Live(), InventoryCurrencyType::Valor, GetValorReward(game_, level));
  rewards.AddCurrency(game_.db.Live(), InventoryCurrencyType::XP, GetXpReward(game_, level, true));
  rewards.itemRewards = config.GetItemRewards(rung);
  rewards.AddReward(ItemAmount{InventoryItemType::Gold, game_.Section<GearDropConfig>().GetGoldDrop(waves)});
  return rewards;
}

BattleRef VillageSiege::PrepareNextBattle() const {
  const std::optional<SiegeRung> rung = GetNextLevel();
  if (!rung) {
    Logger("VillageSiege").Error("Cannot trigger battle due to missing keys!");
    return nullptr;
  }
  VillageSiegeTransaction_v2 won{.campaign = rung->campaign, .level = rung->level};
  *won.rewards = GetRewards(*rung);
  auto prepared = std::make_shared<ProgressBattle>(game_);
  prepared->waves = GetWaves(*rung);
  prepared->rewards = won.rewards;
  prepared->transaction = won;
  prepared->startEvent = prepared->endEvent = "villageSiegeBattle_v3/" + TrackingString(*rung) + "/";
  return prepared;
}

std::string TrackingString(SiegeRung rung) {
  const auto twoDigits = [](int32_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  return "c_" + twoDigits(rung.campaign) + "/b_" + twoDigits(rung.level);
}

}  // namespace morvane::rules
