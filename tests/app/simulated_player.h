#pragma once
// Plays the whole game by its rules, as a person does who fights when a battle looks possible, buys what is slowest and
// comes back some times a day. For tests of the pace, and for designers, who read the diary.
#include <functional>
#include <map>
#include <string>

#include "app/game.h"
#include "rules/dungeon/battles.h"
#include "views/battle/formation.h"

namespace morvane::app {

class SimulatedPlayer {
 public:
  SimulatedPlayer(Game& game, ManualClock& clock);

  void Play(double minutes);
  void Leave(double hours);  // and is back
  void Summary();

  double played = 0;       // minutes
  double bored = 0;        // minutes without anything to do but wait
  double longestWait = 0;  // the longest of them in a row
  int won = 0;
  int lost = 0;
  std::string diary;  // "day 1 03:12 played 12 m: second area"

 private:
  struct Fight {
    std::string name;
    std::function<std::optional<ProgressBattle>()> prepare;
    Waves waves;
  };

  DungeonLocation& Location() const { return game_.rules->dungeons.locations.front(); }
  HeroManager& Heroes() const { return game_.rules->heroes; }
  void Spend(double seconds);
  void Note(const std::string& what);
  void NoteProgress();

  bool Act();
  bool TakeRewards(Dungeon& dungeon);
  bool Summon();
  bool Fuse();
  bool ImproveTeam();
  bool Shop();
  bool TryFight(Dungeon& dungeon);
  bool Upgrade(Dungeon& dungeon);
  bool TravelOn();

  HeroList Team() const;
  double PowerOf(const HeroList& team) const;
  std::vector<Fight> FindFights(Dungeon& dungeon) const;
  bool Win(const Waves& waves, double& seconds);

  Game& game_;
  ManualClock& clock_;
  const DateTime began_;
  SceneObject& stage_;
  TeamFormation& places_;
  TeamFormation& enemyPlaces_;
  double wait_ = 0;
  std::map<std::string, double> lostWith_;  // how strong the team was that lost this battle
  std::map<std::string, int> known_;
};

}  // namespace morvane::app
