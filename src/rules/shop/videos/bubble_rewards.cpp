#include "rules/shop/videos/bubble_rewards.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "foundation/base/log.h"
#include "foundation/remote_numbers.h"
#include "gamestate/transactions/boosts.h"
#include "rules/heroes/roster/hero_management_config.h"

namespace morvane::rules {

// ---- how much

static const AdRewardCalculationConfig& Formulas(const GameRules& game) {
  return game.Section<AdConfig>().adRewardCalculationConfig;
}

double GetCashReward(Dungeon& dungeon) {
  const AdRewardCalculationConfig& formulas = Formulas(dungeon.game);
  const double minutes =
      formulas.cashRewardMinutesMin + formulas.cashRewardMinutesRandom * double{dungeon.game.random.Unit()};
  return std::floor(minutes * dungeon.GetOfflineRewardPerMinute() *
                    RemoteAmount("adBubble.reward.crystal.multiplier", 1.0));
}

int32_t GetAverageTop5HeroLevel(const GameDatabase& db) {
  std::vector<int64_t> levels;
  for (const HeroData& hero : db.inventory.heroes.heroes) levels.push_back(hero.level);
  if (levels.empty()) return 0;
  std::ranges::sort(levels);
  levels.resize(std::min<size_t>(levels.size(), 5));
  return static_cast<int32_t>(std::reduce(levels.begin(), levels.end()) / std::ssize(levels));
}

static double ByLastDungeon(GameRules& game, const AdRewardCalculationConfig::RewardFnV2& formula,
                            const std::string& rewardType) {
  DungeonLocation* location = game.Find("location_01");
  if (!location) return 0;
  const Dungeon* last = location->GetLastUnlockedDungeon();
  const Dungeon& dungeon = last ? *last : location->dungeons.front();
  return std::trunc(std::max(0.0, formula.GetValueRandomized(dungeon.Id(), dungeon.number, rewardType, game.random)));
}

double GetXpReward(GameRules& game) {
  if (RemoteValue("adBubble.reward.xp.v2.enabled", false))
    return ByLastDungeon(game, Formulas(game).xpDivisorFnV2, "xp");
  const double cost = game.Section<HeroManagementConfig>().GetUpgradeXpCost(GetAverageTop5HeroLevel(game.db.Live()));
  return std::floor(Formulas(game).xpDivisorFn(cost) * game.boosts.GetBoost(GlobalBoostType::Boost_XP) *
                    RemoteAmount("adBubble.reward.xp.multiplier", 1.0));
}

double GetValorReward(GameRules& game) {
  if (RemoteValue("adBubble.reward.valor.v2.enabled", false)) {
    return ByLastDungeon(game, Formulas(game).valorDivisorFnV2, "valor");
  }
  const double cost = game.Section<HeroManagementConfig>().GetUpgradeValorCost(GetAverageTop5HeroLevel(game.db.Live()));
  return std::floor(Formulas(game).valorDivisorFn(cost) * RemoteAmount("adBubble.reward.valor.multiplier", 1.0));
}

double GetAmount(GameRules& game, const ActiveDelvehold* here, const AdBubbleConfig& bubble) {
  if (bubble.sessionBoostReward) return bubble.sessionBoostReward->BoostFactor();
  switch (bubble.adBubbleType) {
    case AdBubbleType::Cash: return here && here->Current() ? GetCashReward(*here->Current()) : 0;
    case AdBubbleType::XP: return GetXpReward(game);
    case AdBubbleType::Valor: return GetValorReward(game);
    default: throw std::logic_error("AdBubbleType not supported " + std::string(NameOf(bubble.adBubbleType)));
  }
}

// ---- paying

static bool PayCurrency(GameRules& game, ActiveDelvehold* here, const AdBubbleConfig& bubble) {
  const double amount = GetAmount(game, here, bubble);
  RewardsContainer rewards;
  if (bubble.adBubbleType == AdBubbleType::Cash) {
    // The new balance builds on the stored one, which must hold all that was earned and spent.
    if (!here || !here->Current() || !here->ForceSave()) return false;
    const Dungeon& dungeon = *here->Current();
    rewards.AddReward(DungeonCurrencyReward::FromReward(game.db.Live(), dungeon.location.Id(), dungeon.Id(),
                                                        DungeonCurrencyType::MainCurrency, amount));
  } else {
    const bool isXp = bubble.adBubbleType == AdBubbleType::XP;
    rewards.AddCurrency(game.db.Live(), isXp ? InventoryCurrencyType::XP : InventoryCurrencyType::Valor, amount);
  }
  return game.db.ApplyTransaction(VideoAdRewardTransaction{bubble.placementId, std::move(rewards)});
}

bool PayReward(GameRules& game, ActiveDelvehold* here, AdBubbleWatchedCounter& watched, const AdBubbleConfig& bubble) {
  if (const auto& boost = bubble.sessionBoostReward) {
    game.boosts.session.AddSessionBoost(boost->adBoostType, static_cast<float>(boost->BoostDuration().TotalSeconds()));
  } else if (!PayCurrency(game, here, bubble)) {
    Logger("AdBubbleConfig").Warn("The reward of " + bubble.placementId + " could not be stored");
    return false;
  }
  watched.IncreaseCount();
  return true;
}

}  // namespace morvane::rules
