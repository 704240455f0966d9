#pragma once
// The crystals of the dungeon in which the player is, on their way: idle battles pile them up in the areas, wisps carry
// them to the fountain, the fountain turns them into cash. A scene shows it; nothing here knows the scene.
#include <deque>
#include <string_view>
#include <vector>

#include "foundation/base/signal.h"
#include "rules/dungeon/economy/boosts.h"
#include "rules/dungeon/economy/idle_battle.h"
#include "rules/dungeon/economy/income.h"

namespace morvane::rules {

struct LiveArea {
  LiveArea(DungeonArea& where, const IdleBattleConfig& fighters, const NextIdleHero& nextHero, Random& random);

  DungeonArea& area;
  IdleBattle battle;
  double crystals;      // that lie there
  double reserved = 0;  // by wisps on their way

  // Which of so many piles to show, the smallest first: one larger for each minute that the wisps would need for it.
  int GetPileSize(int sizes) const;
};

struct Wisp {
  enum class Doing : uint8_t { Choosing, FlyingToArea, Loading, FlyingToFountain, Unloading };

  int id = 0;
  bool isAdView = false;  // came with a boost, and goes with it
  double crystals = 0;
  double capacity = 0;

  // What it does, and how long already. `step` rises with each new thing that it begins.
  Doing doing = Doing::Choosing;
  int step = 0;
  LiveArea* area = nullptr;  // where it flies to, or loads
  float elapsed = 0;
  float duration = 0;
  double unloaded = 0;  // what it brought when it last came to the fountain

  // ---- for `LiveDungeon`
  std::vector<LiveArea*> plan;  // where it still wants to go, the next one last
  double reserved = 0;
  float travelTime = 0;
  float loadTime = 0;
};

struct LiveFountain {
  double crystals = 0;
  bool isConverting = false;
  float elapsed = 0;
  float duration = 0;  // of the conversion that runs
};

class LiveDungeon {
 public:
  LiveDungeon(Dungeon& which, const NextIdleHero& nextHero);
  ~LiveDungeon();
  LiveDungeon(const LiveDungeon&) = delete;
  LiveDungeon& operator=(const LiveDungeon&) = delete;

  Dungeon& dungeon;
  std::deque<LiveArea> areas;  // the open ones
  std::vector<Wisp> wisps;     // in the order in which they came
  LiveFountain fountain;
  Signal<double> CashMade;  // by a conversion

  void Update(float seconds);
  int GetStockSize(int sizes) const;            // like `GetPileSize`, for the fountain; 0 while it keeps up
  LiveArea* FindArea(std::string_view areaId);  // null when it is not open
  const Wisp& GetTutorialWisp();                // the first one; comes at once when there is none
  void StopBattles();                           // all of the dungeon is done
  void SetCrystals(const SimulationResult& crystals);

 private:
  void SpawnWisps(float seconds);
  void AddWisp(bool isAdView);
  void RemoveWisp(bool isAdView);
  void UpdateStats(Wisp& wisp) const;
  void Update(Wisp& wisp, float seconds);
  void GoOn(Wisp& wisp);
  void Load(Wisp& wisp);
  void Unload(Wisp& wisp);
  void Convert(float seconds);
  void SetBattleSpeed(SessionBoostType boost, float speed);

  int lastWispId_ = 0;
  int32_t wispLevel_ = 0;
  float sinceLastWisp_ = 0;
  Connection boostActivated_;
  Connection boostDeactivated_;
};

}  // namespace morvane::rules
