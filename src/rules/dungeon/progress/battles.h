#pragma once
// A battle as the battle scene fights it, and the battles that bring the player further: those of the areas and of the
// adventure map, and in the same form those of the village. A battle is made whole before it is fought: enemies,
// rewards, and what is stored when it is won.
//
//   const BattleRef battle = PrepareMilestoneFight(area, tutorialIsActive);
//   ...                       // the battle scene fights it
//   if (battle->OnStart()) ...
//   if (battle->OnWon()) ShowRewards(*battle->rewards);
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
struct AbstractBattleModifierConfig;

// What a won battle brings besides its bundle.
struct DungeonReward {
  bool hasKey = false;  // a new area is open
  bool hasMapPiece = false;
};

// A new mode derives its battle from this, and says only what is special about it. It outlives the scene that made it.
struct PreparedBattle {
  explicit PreparedBattle(Waves enemies = {}) : waves(std::move(enemies)) {}
  virtual ~PreparedBattle() = default;

  Waves waves;
  Shared<RewardsContainer> rewards;  // what is shown when it is won. To grant it is up to `OnWon`
  DungeonReward dungeonReward;

  // In a labyrinth heroes and enemies begin as the last battle left them. The dead stay out.
  virtual std::optional<std::vector<HeroStateData>> HeroStates() const { return std::nullopt; }
  virtual std::vector<const AbstractBattleModifierConfig*> Modifiers() const { return {}; }  // for the player's team
  virtual bool CanRetry() const { return true; }  // when a battle has a price: whether it can be paid once more

  // When this cannot be stored, the next battle begins with the old formation.
  virtual void OnFormationSelected(const std::vector<std::string>&) const {}
  // Those that answer a bool say whether they could store something. A battle whose start is refused does not begin.
  // How it ended is offered again until it is stored, and only then is the player told.
  [[nodiscard]] virtual bool OnStart() const { return true; }
  [[nodiscard]] virtual bool OnHealthResult(const std::vector<HeroStateData>&) const { return true; }  // won or lost
  [[nodiscard]] virtual bool OnWon() const { return true; }
  virtual void OnLost() const {}  // also when the player gives up, or time runs out
};
using BattleRef = std::shared_ptr<const PreparedBattle>;

// A battle for progress. It is tracked, and stored in one transaction.
struct ProgressBattle : PreparedBattle {
  explicit ProgressBattle(const GameRules& theGame) : game(theGame) {}

  const GameRules& game;
  Transaction transaction;
  std::string startEvent;
  std::string endEvent;  // followed by "Won" or "Lost"

  std::vector<const AbstractBattleModifierConfig*> Modifiers() const override;  // the shield that a video gave
  void OnFormationSelected(const std::vector<std::string>& formation) const override;
  bool OnStart() const override;
  bool OnWon() const override;
  void OnLost() const override;
};

// Null when there is no battle to fight.
BattleRef PrepareMilestoneFight(DungeonArea& area, bool tutorialIsActive);
BattleRef PrepareAdventureFight(AdventurePath& path, int32_t point, bool tutorialIsActive);

// What battles pay. Experience and valor follow the price of a hero's next level.
double GetXpReward(const GameRules& game, int32_t averageLevel, bool withBoosts);
double GetValorReward(const GameRules& game, int32_t averageLevel);

}  // namespace morvane::rules
