#pragma once
// The rules of the game in one object: all dungeons, the player's heroes and gear, and what their rules work with. It
// begins when the boot has chosen the configuration, and begins anew when other progress is restored.
//
//   Dungeon& cellar = *Rules().Find("location_01", "dungeon_01");
//   if (cellar.wisps.CanUpgrade()) cellar.wisps.TriggerUpgrade();
//   for (const HeroRef& hero : Rules().heroes.GetMainHeroes()) ...
#include <deque>
#include <string_view>

#include "foundation/base/random.h"
#include "foundation/content/main_config.h"
#include "foundation/time/clock.h"
#include "gamestate/database/transaction_db_manager.h"
#include "rules/dungeon/dungeon.h"
#include "rules/dungeon/economy/boosts.h"
#include "rules/heroes/characters.h"
#include "rules/heroes/roster/hero_manager.h"
#include "rules/heroes/shop/gear_shop_manager.h"

namespace morvane::rules {

class DungeonLocation {
 public:
  DungeonLocation(GameRules& owner, const LocationConfig& location);

  GameRules& game;
  const LocationConfig& config;
  std::deque<Dungeon> dungeons;

  const std::string& Id() const { return config.id; }
  Dungeon* Find(std::string_view dungeonId);  // null when there is none
  Dungeon* GetLastUnlockedDungeon();          // null when none is open
  Dungeon* GetLastReachedDungeon();           // the last that the map pieces suffice for, open or not yet
  int32_t GetUnlockedMapPieces() const;
  double GetFinishedBoost() const;  // what its finished dungeons multiply the income by
  bool GainsFromBoost() const;      // one of its dungeons is not finished yet
};

class GameRules : public One<GameRules> {
 public:
  GameRules(const MainConfig& mainConfig, TransactionDBManager& database, const Clock& theClock, Random& theRandom);

  const MainConfig& config;
  const Characters& characters;
  TransactionDBManager& db;
  const Clock& clock;
  Random& random;
  GearManager gear;
  HeroManager heroes;
  GearShopManager gearShop;
  BoostManager boosts;
  std::deque<DungeonLocation> locations;

  DungeonLocation* Find(std::string_view locationId);  // null when there is none
  Dungeon* Find(std::string_view locationId, std::string_view dungeonId);
  // The first that the map pieces open, and that the player has not opened. Null when there is none, or the next one is
  // still to come.
  Dungeon* GetDungeonToUnlock();
  // What the configuration says about something; defaults when it says nothing.
  template <class T>
  const T& Section() const {
    static const T none;
    const T* section = config.Find<T>();
    return section ? *section : none;
  }

  // Once a frame, in every scene: boosts run out, and taps are stored.
  void Update(float seconds);

  // Another number whenever an answer of these rules may have changed. See `Remembered`.
  uint64_t Revision() const;
  void Touch() { ++touches_; }

  // ---- the whole game
  RewardsContainer CreateRewards(const RewardConfig& reward) const;
  TimeSpan GetMaxOfflineEarnings() const;
  bool AllowedToShowReview();

 private:
  struct Seen {
    uint64_t database = 0;
    uint32_t remoteValues = 0;
    uint32_t touches = 0;
    bool operator==(const Seen&) const = default;
  };
  template <class Call>
  void ForEachDungeon(Call call) {
    for (DungeonLocation& location : locations) std::ranges::for_each(location.dungeons, call);
  }

  uint32_t touches_ = 0;
  mutable Seen seen_;
  mutable uint64_t revision_ = 1;
  Connection restore_;
  Connection boostActivated_;
  Connection boostDeactivated_;
};

// For views, all of which live between the start of the rules and their end. What may be asked earlier, such as a
// condition, looks at `GameRules::Instance()`, which is null until then. Rules take what they need as an argument.
inline GameRules& Rules() { return *GameRules::Instance(); }

}  // namespace morvane::rules
