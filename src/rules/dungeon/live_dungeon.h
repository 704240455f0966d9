#pragma once
// The crystals of the dungeon in which the player is, on their way: idle battles pile them up in the areas, wisps carry
// them to the fountain, the fountain turns them into cash. A scene shows it; nothing here knows the scene.
#include <deque>
#include <vector>

#include "foundation/signal.h"
#include "gamestate/transactions/dungeon.h"
#include "rules/dungeon/boosts.h"
#include "rules/dungeon/idle_battle.h"

namespace morvane::rules {

class Dungeon;

struct LiveArea {
  LiveArea(DungeonArea& where, const IdleBattleConfig& fighters, const NextIdleHero& nextHero, Random& random);

  DungeonArea& area;
  IdleBattle battle;
  double crystals;      // that lie there
  double reserved = 0;  // by wisps on their way

  // Which of the piles to show: one size more for each minute that the wisps need to carry it away.
  int GetPileSize(int sizes) const;
};

struct Wisp {
  enum class Doing : uint8_t { Choosing, FlyingToArea, Loading, FlyingToFountain, Unloading };

  int id = 0;
  bool isAdView = false;  // came with a boost, and goes with it
  double crystals = 0;
  double capacity = 0;

  // What it does now, and how far it is with it. `step` rises with each new thing: then a view turns it to where it
  // goes.
  Doing doing = Doing::Choosing;
  int step = 0;
  LiveArea* area = nullptr;  // where it flies to, or loads
  float elapsed = 0;
  float duration = 0;
  double unloaded = 0;  // when it began to unload

 private:
  friend class LiveDungeon;
  std::vector<LiveArea*> plan_;
  size_t next_ = 0;
  double reserved_ = 0;
  float travelTime_ = 0;
  float loadTime_ = 0;
};

struct LiveFountain {
  double crystals = 0;
  bool isConverting = false;
  float elapsed = 0;
  float duration = 0;  // of the conversion that runs
};

class LiveDungeon {
 public:
  LiveDungeon(Dungeon& which, NextIdleHero nextHero);
  ~LiveDungeon();

  Dungeon& dungeon;
  std::deque<LiveArea> areas;  // the open ones
  std::deque<Wisp> wisps;
  LiveFountain fountain;
  Signal<double> CashMade;

  void Update(float seconds);
  LiveArea* FindArea(std::string_view areaId);  // null when it is not open
  const Wisp* GetTutorialWisp();                // the first one; comes at once when there is none
  void StopBattles();                           // the dungeon is finished
  void SetCrystals(const std::vector<AreaSnapshot>& piles, double fountainCrystals);

 private:
  void SpawnWisps(float seconds);
  void AddWisp(bool isAdView);
  void RemoveWisp(bool isAdView);
  void UpdateStats(Wisp& wisp) const;
  void Update(Wisp& wisp, float seconds);
  void Begin(Wisp& wisp, Wisp::Doing doing, float duration);
  void MakePlan(Wisp& wisp);
  void GoOn(Wisp& wisp);
  void Load(Wisp& wisp);
  void Convert(float seconds);
  void UpdateSpeed(SessionBoostType boost);

  const NextIdleHero nextHero_;
  int lastWispId_ = 0;
  float sinceLastWisp_ = 0;
  int32_t wispLevel_ = 0;
  Connection boostActivated_;
  Connection boostDeactivated_;
};

}  // namespace morvane::rules
