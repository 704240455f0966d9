#pragma once
// The player's gear: what there is, what it is worth and who wears it. Everything that can be done with it stands in
// the files beside this one, as functions that take the manager.
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "foundation/content/main_config.h"
#include "gamestate/database/remembered.h"
#include "gamestate/tables/gear_config.h"
#include "rules/heroes/characters.h"

namespace morvane::rules {

// Screens keep what they show, also after the database has let it go.
using HeroRef = std::shared_ptr<const HeroData>;
using GearRef = std::shared_ptr<const GearData>;

// An item with what is known about it at the moment.
struct OwnedGear {
  GearRef data;
  const GearItemConfig* type;
  const GearRarityConfig* rarity;  // how far it goes and what that costs
  double power;
  HeroRef owner;  // who wears it
};

class GearManager {
 public:
  GearManager(const MainConfig& mainConfig, TransactionDBManager& database);  // both outlive it

  const GearMainConfig& config;
  const Characters& characters;
  TransactionDBManager& db;

  // In the order in which they were found, without kinds that the configuration no longer has: those are only stored.
  // Holds until the game changes, like everything here that is not a `GearRef`.
  const std::vector<OwnedGear>& All() const { return Index().items; }
  const OwnedGear* Find(std::string_view instanceId) const;                   // null when it is gone
  const std::vector<const OwnedGear*>& Free() const { return Index().free; }  // worn by nobody, the strongest first
  // What the hero wears; in one slot, or null.
  std::vector<GearRef> GetGear(const HeroData& hero) const;
  const OwnedGear* GetGear(const HeroData& hero, GearSlotType slot) const;

 private:
  struct GearIndex {
    std::vector<OwnedGear> items;
    std::unordered_map<std::string_view, size_t> byId;  // their places
    std::vector<const OwnedGear*> free;
  };
  const GearIndex& Index() const;
  GearIndex MakeIndex() const;

  Remembered<GearIndex> index_;
  mutable std::set<std::string> unknownTypes_;  // already logged
};

}  // namespace morvane::rules
