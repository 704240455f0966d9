#include "rules/heroes/roster/hero_manager.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <stdexcept>

#include "foundation/base/to_int.h"
#include "gamestate/transactions/heroes.h"
#include "rules/heroes/compare_ids.h"
#include "rules/heroes/fusing/hero_fusing_maker.h"

namespace morvane::rules {

HeroManager::HeroManager(const MainConfig& mainConfig, const GearManager& gear)
    : config(mainConfig.Get<HeroManagementConfig>()),
      tables(mainConfig.Get<HeroTables>()),
      characters(gear.characters),
      db(gear.db),
      battleTables(tables, &gear.config, &db.Live().inventory.gear) {}

double HeroManager::GetPower(const HeroData& hero) const {
  const HeroConfig* type = GetType(hero);
  const double power = type ? type->GetPower(hero, battleTables) : 0;
  return std::isnan(power) ? 0 : power;  // lists are sorted by it
}

// ---- lists

template <class Test>
static HeroList Filter(const HeroList& heroes, Test test) {
  HeroList kept;
  std::ranges::copy_if(heroes, std::back_inserter(kept), [&](const HeroRef& hero) { return test(*hero); });
  return kept;
}

const HeroList& HeroManager::Available() const {
  return available_.Get(db, [this] {
    return Filter(db.Live().inventory.heroes.heroes.ShareAll(), [this](const HeroData& hero) { return GetType(hero); });
  });
}
HeroList HeroManager::GetAvailableHeroes(const std::string& labyrinthId) const {
  HeroList heroes = Available();
  if (labyrinthId.empty()) return heroes;
  for (const HeroData& hero : db.Live().labyrinth.GetLabyrinth(labyrinthId).inventory.heroes.heroes) {
    const auto support = std::make_shared<HeroData>(hero);
    support->isSupportHero = true;
    heroes.push_back(support);
  }
  return heroes;
}

HeroList HeroManager::GetOrderedHeroList(const std::string& labyrinthId) const {
  if (!labyrinthId.empty()) return Order(labyrinthId);
  return order_.Get(db, [this] { return Order({}); });
}
HeroList HeroManager::Order(const std::string& labyrinthId) const {
  struct Entry {
    HeroRef hero;
    bool isInFormation;
    double power;
  };
  std::vector<Entry> entries;
  for (HeroRef& hero : GetAvailableHeroes(labyrinthId)) {
    const bool isInFormation = IsInFormation(hero->id, labyrinthId);
    const double power = isInFormation ? 0 : GetPower(*hero);
    entries.push_back({std::move(hero), isInFormation, power});
  }
  std::ranges::stable_sort(entries, [](const Entry& a, const Entry& b) {
    if (a.isInFormation != b.isInFormation) return a.isInFormation;
    if (a.hero->rarity != b.hero->rarity) return a.hero->rarity > b.hero->rarity;
    if (a.isInFormation) return false;
    if (a.hero->level != b.hero->level) return a.hero->level > b.hero->level;
    if (a.power != b.power) return a.power > b.power;
    return CompareIds(a.hero->heroId, b.hero->heroId) > 0;
  });
  HeroList ordered;
  for (Entry& entry : entries) ordered.push_back(std::move(entry.hero));
  return ordered;
}

int32_t HeroManager::GetMaxLevel(const std::string& labyrinthId) const {
  int32_t level = 0;
  for (const HeroRef& hero : GetAvailableHeroes(labyrinthId)) level = std::max(level, hero->level);
  return level;
}

const std::vector<std::string>& HeroManager::GetLastFormation(const std::string& labyrinthId) const {
  const GameDatabase& game = db.Live();
  return labyrinthId.empty() ? game.inventory.heroes.lastFormation
                             : game.labyrinth.GetLabyrinth(labyrinthId).inventory.heroes.lastFormation;
}
bool HeroManager::IsInFormation(const std::string& id, const std::string& labyrinthId) const {
  return std::ranges::count(GetLastFormation(labyrinthId), id) > 0;
}

HeroList HeroManager::GetWasteHeroes() const {
  return Filter(Available(), [this](const HeroData& hero) { return GetType(hero)->baseRarity == Rarity::Common; });
}

// ---- fusing

HeroManager::FusingOrder HeroManager::GetFusingOrderHeroList() const {
  return fusingOrder_.Get(db, [this] { return MakeFusingOrder(); });
}

// By rarity, then kind after kind as they first occur, then by level.
static void SortForFusing(HeroList& heroes) {
  std::map<std::pair<Rarity, std::string_view>, size_t> firstPlace;
  for (size_t i = 0; i < heroes.size(); ++i) firstPlace.try_emplace({heroes[i]->rarity, heroes[i]->heroId}, i);
  std::ranges::stable_sort(heroes, [&](const HeroRef& a, const HeroRef& b) {
    if (a->rarity != b->rarity) return a->rarity > b->rarity;
    if (a->heroId != b->heroId) return firstPlace[{a->rarity, a->heroId}] < firstPlace[{b->rarity, b->heroId}];
    return a->level > b->level;
  });
}
HeroManager::FusingOrder HeroManager::MakeFusingOrder() const {
  const HeroList& available = Available();
  FusingOrder order;
  for (const HeroRef& hero : available) {
    (FuseRequirementsAreMet(*this, *hero, available) ? order.first : order.second).push_back(hero);
  }
  SortForFusing(order.first);
  SortForFusing(order.second);
  return order;
}

void HeroManager::CheckAndAddToFusibleHighlight(const HeroData& hero) {
  if (FuseRequirementsAreMet(*this, hero, Available())) fusibleHeroIds_.insert(hero.id);
}

// ---- main heroes

void HeroManager::UpdateHeroLevelCache() { levelThreshold_ = LevelThreshold(); }
int32_t HeroManager::LevelThreshold() const {
  std::vector<int32_t> levels;
  for (const HeroRef& hero : Available()) levels.push_back(hero->level);
  std::ranges::sort(levels, std::greater());
  levels.resize(std::min<size_t>(levels.size(), 3));
  if (levels.empty()) return 0;
  const double mean = std::accumulate(levels.begin(), levels.end(), 0.0) / static_cast<double>(levels.size());
  return ToInt(mean * 0.6);
}
bool HeroManager::IsMainHero(const HeroData& hero) const {
  if (IsInFormation(hero.id)) return true;
  if (!levelThreshold_) levelThreshold_ = LevelThreshold();
  return hero.level >= 2 && hero.level >= *levelThreshold_;
}
HeroList HeroManager::GetMainHeroes() const {
  return Filter(Available(), [this](const HeroData& hero) { return IsMainHero(hero); });
}

// ---- others

const HeroConfig& HeroManager::GetNextHeroForIdleBattle() {
  const HeroList& heroes = Available();
  if (heroes.empty()) throw std::logic_error("No hero in DB!");
  idleHero_ = idleHero_ + 1 < heroes.size() ? idleHero_ + 1 : 0;
  return *GetType(*heroes[idleHero_]);
}

void HeroManager::UpdateHeroCollection() {
  const InventoryHeroes& inventory = db.Live().inventory.heroes;
  std::vector<std::string> missing;
  for (const HeroData& hero : inventory.heroes) {
    if (inventory.IsInHeroCollection(hero.heroId) || std::ranges::count(missing, hero.heroId)) continue;
    missing.push_back(hero.heroId);
  }
  if (missing.empty()) return;
  // When it is refused, the next list tries again.
  static_cast<void>(db.ApplyTransaction(HeroCollectionAdd(std::move(missing))));
}

}  // namespace morvane::rules
