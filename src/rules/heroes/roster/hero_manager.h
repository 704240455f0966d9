#pragma once
// The player's heroes: who there is, in which order they are offered, who matters most and who is new. What can be done
// with them stands in the files beside this one, as functions that take the manager.
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "rules/heroes/gear/gear_manager.h"
#include "rules/heroes/roster/hero_management_config.h"

namespace morvane::rules {

using HeroList = std::vector<HeroRef>;

class HeroManager {
 public:
  HeroManager(const MainConfig& mainConfig, const GearManager& gear);  // both outlive it

  const HeroManagementConfig& config;
  const HeroTables& tables;  // what rarities, classes and attributes look like
  const Characters& characters;
  TransactionDBManager& db;
  const BattleTables battleTables;  // with the gear that heroes wear

  const HeroConfig* GetType(const HeroData& hero) const { return characters.Find(hero.heroId); }
  double GetPower(const HeroData& hero) const;

  // ---- Lists. In a labyrinth the heroes of that run stand among the player's own.
  HeroList GetAvailableHeroes(const std::string& labyrinthId = {}) const;
  // As heroes are offered: who fought last, then the rarest and strongest.
  HeroList GetOrderedHeroList(const std::string& labyrinthId = {}) const;
  int32_t GetMaxLevel(const std::string& labyrinthId = {}) const;
  const std::vector<std::string>& GetLastFormation(const std::string& labyrinthId = {}) const;
  bool IsInFormation(const std::string& id, const std::string& labyrinthId = {}) const;
  HeroList GetWasteHeroes() const;  // whose kind is common

  // As the player fuses: first those who can be fused now, then the others.
  using FusingOrder = std::pair<HeroList, HeroList>;
  FusingOrder GetFusingOrderHeroList() const;

  // ---- Main heroes: who fought last, and whose level comes near the best three.
  bool IsMainHero(const HeroData& hero) const;
  HeroList GetMainHeroes() const;
  void UpdateHeroLevelCache();  // after a hero was levelled

  // The next hero that stands in an idle battle. There must be one.
  const HeroConfig& GetNextHeroForIdleBattle();

  // Notes the kinds of hero that the player has had. Lists do so before they show them.
  void UpdateHeroCollection();

  // ---- Marks, until the game is closed
  void SetNewHeroType(const std::string& heroId) { newHeroTypes_.insert(heroId); }
  void RemoveNewHeroType(const std::string& heroId) { newHeroTypes_.erase(heroId); }
  bool IsNewHeroType(const std::string& heroId) const { return newHeroTypes_.contains(heroId); }
  bool AnyNewHeroType() const { return !newHeroTypes_.empty(); }
  void CheckAndAddToFusibleHighlight(const HeroData& hero);  // when he can be fused
  void ClearFusibleHighlight() { fusibleHeroIds_.clear(); }
  bool HasFusingHighlight() const { return !fusibleHeroIds_.empty(); }

 private:
  const HeroList& Available() const;
  HeroList Order(const std::string& labyrinthId) const;
  FusingOrder MakeFusingOrder() const;
  int32_t LevelThreshold() const;

  Remembered<HeroList> available_;
  Remembered<HeroList> order_;
  Remembered<FusingOrder> fusingOrder_;
  mutable std::optional<int32_t> levelThreshold_;
  size_t idleHero_ = 0;
  std::set<std::string, std::less<>> newHeroTypes_;
  std::set<std::string, std::less<>> fusibleHeroIds_;
};

}  // namespace morvane::rules
