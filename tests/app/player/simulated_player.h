#pragma once
// Plays the whole game by its rules, as a person does who fights where a win looks possible, buys what holds the others
// back, watches the videos (or none) and pays nothing. Tests ask him about the pace, designers read his diary:
// docs/balance.md.
#include <deque>
#include <functional>
#include <map>
#include <string>

#include "app/game.h"
#include "foundation/time/manual_clock.h"
#include "rules/dungeon/progress/battles.h"
#include "rules/heroes/summon/summoning.h"
#include "rules/shop/videos/bubble_source.h"
#include "views/battle/scene/director.h"
#include "views/battle/scene/formation.h"

namespace morvane::app {

class SimulatedPlayer {
 public:
  SimulatedPlayer(Game& game, ManualClock& clock, bool watchesVideos = true);

  void Play(double minutes);
  void PlayDay();            // the labyrinth, and then ten minutes four times
  void Leave(double hours);  // and comes back
  void Explore();            // the labyrinth, for as long as it takes, when a new run can begin
  double Strength() const { return PowerOf(Team()); }

  // One battle on its own, with wounds and modifiers as a labyrinth has them.
  struct Outcome {
    BattleDirector::Finished how;
    double seconds = 0;
    std::vector<HeroStateData> states;
  };
  Outcome Battle(HeroList team, const Waves& waves, const std::vector<HeroStateData>& states = {},
                 const std::vector<const AbstractBattleModifierConfig*>& modifiers = {});

  double longestWait = 0;  // minutes in a row with nothing to do
  int battlesLost = 0;     // in dungeons: in the village he climbs until he loses
  int firstWins = 0;       // of battles that he had never won before
  int labyrinthChests = 0;
  std::map<std::string, int> uses;  // how often he took each of the rarer steps, by its name in the diary
  std::string diary;                // "0.3 d   61 m  wins dungeon_01 path_03 Battle 11 (515 against 252, 18 s)"
  struct News {
    double day;
    std::string what;
    double seconds = 0;  // of a battle
  };
  std::vector<News> news;  // what he had never won, opened or finished before

 private:
  struct Fight {
    std::string name;
    Waves waves;
    std::function<BattleRef()> prepare;
    bool isInVillage = false;
    bool isNew = true;
  };

  // Something that he would like for gems.
  struct Wish {
    std::string name;
    std::function<bool()> buy;
  };

  DungeonLocation& Location() const { return game_.rules->locations.front(); }
  HeroManager& Heroes() const { return game_.rules->heroes; }
  HeroList Team() const;  // the five strongest
  double PowerOf(const HeroList& team) const;

  // Each does one thing, and says whether there was any.
  bool Act();
  bool Summon(SummonType price);
  bool Fuse();
  bool ImproveTeam();
  bool PerfectGear();
  bool TrainSuccessor();
  bool BuyGear();
  bool SpendGems();
  bool DismissCommons();
  bool DismantleSpares();
  bool TravelOn();
  bool TakeRewards(Dungeon& dungeon);
  bool TryFight(Dungeon& dungeon);
  bool TryFight(const Fight& fight);
  bool CollectXp();
  bool DefendVillage();
  bool GoHunting();
  bool BuyInLabyrinthShop();
  bool TakeFreeGems();
  bool VisitShrines();
  bool AnswerBubble();
  bool Upgrade(Dungeon& dungeon);

  std::vector<Fight> FindFights(Dungeon& dungeon) const;
  std::vector<Wish> Wishes();

  void Spend(double seconds);
  double Day() const { return (clock_.UtcNow() - began_).TotalMinutes() / (24 * 60); }
  void Note(const std::string& what);
  void Use(const std::string& what);
  void NoteState();

  Game& game_;
  ManualClock& clock_;
  const DateTime began_;
  const bool watchesVideos_;
  TeamFormation& places_;
  TeamFormation& enemyPlaces_;
  std::deque<AdBubbleSource> bubbles_;
  double played_ = 0;                       // minutes
  std::map<std::string, double> lostWith_;  // how strong the team was that lost this battle
  std::map<std::string, double> boughtAt_;  // the minute of play in which this wish was last met
};

}  // namespace morvane::app
