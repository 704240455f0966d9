#pragma once
// Plays a dungeon by itself, for designers: how long until each area opens, and what is there to buy meanwhile? Always
// takes what pays off soonest. Upgrades and battles take no time, and every battle is won; time passes by waiting.
//
// It plays the game that is loaded, with all that it changes: for development only.
//
// The step `bot` of a play text runs it, and writes its table into the data folder.
#include <string>
#include <vector>

#include "rules/dungeon/dungeon.h"

namespace morvane::rules {

struct BotSettings {
  bool do100Percent = false;        // goes on until everything has its highest level
  bool doSessions = true;           // now and then the player is away
  double sessionInterval = 20;      // minutes of play between these breaks
  double sessionWait = 120;         // minutes that each takes
  double maxWaitTime = 1440;        // minutes without anything to do: then nothing will come any more
  float efficiencyForDeadlock = 0;  // what a stage at its highest level must reach of the fastest one
};

// A table with a value in every column for each step.
class CSVUtil {
 public:
  void Log(const std::string& column, const std::string& value);
  std::string ToText() const;

 private:
  struct Column {
    std::string name;
    std::vector<std::string> values;
  };
  std::vector<Column> columns_;
};

struct BotReport {
  CSVUtil steps;
  std::string milestones;  // a line for each key and piece of the map: "S2 45m 1 Key"
  double minutes = 0;      // of play
  int sessions = 0;
  int upgrades = 0;
  int battles = 0;
  bool isDeadlock = false;
};
BotReport RunBot(Dungeon& dungeon, const BotSettings& settings);

}  // namespace morvane::rules
