#include "rules/heroes/summon/summoning_config.h"

#include <set>
#include <stdexcept>

#include "foundation/base/log.h"
#include "foundation/content/problems.h"
#include "foundation/remote_numbers.h"

namespace morvane::rules {

// ---- lists of heroes

const HeroConfig* SummonPoolHeroListAsset::RollRandom(Random& random) const {
  std::vector<int32_t> tickets;
  for (const SummoningHeroItem& item : heroList) tickets.push_back(item.tickets);
  const int32_t drawn = random.Draw(tickets);
  const HeroConfig* hero = drawn < 0 ? nullptr : heroList[static_cast<size_t>(drawn)].heroConfig.Get();
  if (!hero) LogPlain(LogSeverity::Error, "Cannot roll because of null heroConfig!");
  return hero;
}
void SummonPoolHeroListAsset::SummoningHeroItem::Serialize(Archive& ar) {
  ar.Main("heroConfig", heroConfig);
  ar("tickets", tickets);
}
void SummonPoolHeroListAsset::Serialize(Archive& ar) { ar.Main("heroList", heroList); }
void SummonPoolHeroListAsset::Check(Problems& problems) const {
  int32_t tickets = 0;
  for (const SummoningHeroItem& item : heroList) tickets += item.tickets;
  if (tickets <= 0) problems.Add("heroList", "needs tickets");
}

// ---- pools

int32_t SummoningPoolConfig::GetCostX1(SummonType type) const {
  const std::string key = "summoning.pool." + id + ".cost.";
  switch (type) {
    case SummonType::Scroll: return shardCostX1;
    case SummonType::Gems: return RemoteAmount(key + "gems", gemCostX1);
    case SummonType::HeroDust: return RemoteAmount(key + "heroDust", heroDustX1);
    case SummonType::AncientCoin: break;
  }
  throw std::logic_error("no pool takes ancient coins");
}

const SummonPoolHeroListAsset* SummoningPoolConfig::RollDraft(const RandomStateManager& streaks, Random& random) const {
  const auto roll = [&](const PseudoRandomBoolFn& chance, const char* streak) {
    return chance.Roll(streaks.GetState(id + streak).lastSuccess, random);
  };
  if ((focusRarePool || focusEpicPool) && roll(focusFn, "_NoFocus")) {
    const bool isEpic = !focusRarePool || (roll(focusEpicFn, "_Focus_Rare") && focusEpicPool);
    return (isEpic ? focusEpicPool : focusRarePool).Get();
  }
  if (!roll(rareOrHigherFn, "_Common")) return commonPool.Get();
  return (roll(epicFn, "_Rare") ? epicPool : rarePool).Get();
}

void SummoningPoolConfig::Serialize(Archive& ar) {
  ar.Id("id", id);
  ar("commonChance", commonChance);
  ar("rareChance", rareChance);
  ar("epicChance", epicChance);
  ar("shardCostX1", shardCostX1);
  ar("gemCostX1", gemCostX1);
  ar("heroDustX1", heroDustX1);
  ar.Optional("summonHeroCard", summonHeroCard);
  ar.Optional("infoPopup", infoPopup);
  ar("focusFn", focusFn);
  ar("focusEpicFn", focusEpicFn);
  ar("rareOrHigherFn", rareOrHigherFn);
  ar("epicFn", epicFn);
  ar("commonPool", commonPool);
  ar("rarePool", rarePool);
  ar("epicPool", epicPool);
  ar.Optional("focusRarePool", focusRarePool);
  ar.Optional("focusEpicPool", focusEpicPool);
  ar("forcedHeroes", forcedHeroes);
}
void SummoningPoolConfig::Check(Problems& problems) const {
  if (shardCostX1 <= 0 && gemCostX1 <= 0 && heroDustX1 <= 0) problems.Add("a summon must cost something");
}

void SummoningConfig::Serialize(Archive& ar) {
  ar("defaultPoolConfig", defaultPoolConfig);
  ar("dustSummoningConfigs", dustSummoningConfigs);
}

void CheckThatAllCanBeSummoned(const std::vector<AssetRef<HeroConfig>>& heroes, AssetStore& content) {
  std::set<const HeroConfig*> summoned;
  for (const SummonPoolHeroListAsset* pool : content.All<SummonPoolHeroListAsset>()) {
    for (const auto& item : pool->heroList) summoned.insert(item.heroConfig.Get());
  }
  for (const AssetRef<HeroConfig>& hero : heroes) {
    if (!summoned.contains(hero.Get())) content.problems.AddAt(hero->name, 0, "", "is in no list of heroes to summon");
  }
}

}  // namespace morvane::rules
