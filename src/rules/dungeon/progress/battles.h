#pragma once
// The battles by which the player gets on: those of the areas and of the adventure map, and in the same form those of
// the village. A battle is made whole before it is fought: enemies, rewards, and what is stored when it is won.
//
//   std::optional<ProgressBattle> battle = PrepareMilestoneFight(area, tutorialIsActive);
//   ...                       // the battle scene fights it
//   battle->OnStart();
//   if (battle->OnWon(database)) ShowRewards(*battle->rewards);
//
// A battle that is tried again is the same battle, with the same rewards.
#include <optional>
#include <string>

#include "gamestate/database/transaction_db_manager.h"
#include "gamestate/transactions/action.h"
#include "rules/battle/config/encounter.h"

namespace morvane::rules {

class AdventurePath;
class DungeonArea;
class GameRules;

// What a won battle brings besides its bundle.
struct DungeonReward {
  bool hasKey = false;  // a new area is open
  bool hasMapPiece = false;
};

struct ProgressBattle {
  Waves waves;
  Shared<RewardsContainer> rewards;
  DungeonReward dungeonReward;
  Transaction transaction;
  std::string startEvent;
  std::string endEvent;  // followed by "Won" or "Lost"

  void OnStart() const;
  // Stores it. False when it was refused: nothing is won then.
  [[nodiscard]] bool OnWon(TransactionDBManager& db) const;
  void OnLost() const;
};

// None when there is no battle to fight.
std::optional<ProgressBattle> PrepareMilestoneFight(DungeonArea& area, bool tutorialIsActive);
std::optional<ProgressBattle> PrepareAdventureFight(AdventurePath& path, int32_t point, bool tutorialIsActive);

// What battles pay. Experience and valor follow the price of a hero's next level.
double GetXpReward(const GameRules& game, int32_t averageLevel, bool withBoosts);
double GetValorReward(const GameRules& game, int32_t averageLevel);

}  // namespace morvane::rules
