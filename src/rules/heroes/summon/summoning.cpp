#include "rules/heroes/summon/summoning.h"

#include <algorithm>

#include "foundation/base/log.h"
#include "foundation/ports.h"
#include "gamestate/transactions/heroes.h"

namespace morvane::rules {

static const Logger kLog("SummoningPoolConfig");

static int32_t GetBalance(const GameDatabase& db, SummonType type) {
  const InventoryCurrencies& wallet = db.inventory.currencies;
  switch (type) {
    case SummonType::Scroll: return wallet.GetItem(InventoryItemType::SummoningScroll);
    case SummonType::HeroDust: return wallet.GetItem(InventoryItemType::HeroDust);
    default: return wallet.GetHardCurrency(HardCurrencyType::Gems);
  }
}
bool CanSummonX1(const GameDatabase& db, const SummoningPoolConfig& pool, SummonType type) {
  return GetBalance(db, type) >= pool.GetCostX1(type);
}

// The next hero whom the pool still owes to a new player, or null. `tutorialIds` gets the note that he came.
static const HeroConfig* FindForcedHero(const SummoningPoolConfig& pool, const StatisticsTutorial& done,
                                        std::vector<std::string>& tutorialIds) {
  for (size_t i = 0; i < pool.forcedHeroes.size(); ++i) {
    const std::string id = "summon_forced_" + std::to_string(i);
    if (done.ContainsId(id)) continue;
    tutorialIds.push_back(id);
    return pool.forcedHeroes[i].Get();
  }
  return nullptr;
}
static const HeroConfig* RollHero(const SummoningPoolConfig& pool, const GameDatabase& db, Random& random) {
  const SummonPoolHeroListAsset* list = pool.RollDraft(db.statistics.random, random);
  return list ? list->RollRandom(random) : nullptr;
}

HeroRef SummonHeroX1(HeroManager& heroes, const SummoningPoolConfig& pool, SummonType type, Random& random) {
  const GameDatabase& db = heroes.db.Live();
  const int32_t cost = pool.GetCostX1(type);
  if (!CanSummonX1(db, pool, type)) {
    kLog.Error("Trying to summon with not enough scrolls, gems or hero dust!");
    return nullptr;
  }

  HeroSummonTransaction_v4 summon;
  summon.poolId = pool.id;
  (type == SummonType::Scroll ? summon.scrollCost
   : type == SummonType::Gems ? summon.gemCost
                              : summon.heroDustCost) = cost;
  const HeroConfig* kind = FindForcedHero(pool, db.statistics.tutorial, summon.tutorialIds);
  if (!kind) kind = RollHero(pool, db, random);
  if (!kind) return nullptr;
  const HeroData hero(random.Guid(), kind->heroId, 1, kind->baseRarity);
  summon.heroes = {hero};

  const RecordList<HeroData>& owned = db.inventory.heroes.heroes;
  const bool isNew = std::ranges::none_of(owned, [&](const HeroData& other) { return other.heroId == hero.heroId; });
  if (!heroes.db.ApplyTransaction(std::move(summon))) return nullptr;

  if (isNew) heroes.SetNewHeroType(hero.heroId);
  heroes.CheckAndAddToFusibleHighlight(hero);
  static constexpr const char* kEvents[] = {"summon/scrolls/1", "summon/gems/1", "summon/heroDust/1"};
  if (cost > 0) TrackEvent(kEvents[static_cast<size_t>(type)]);
  return owned.Share(hero.id);
}

}  // namespace morvane::rules
