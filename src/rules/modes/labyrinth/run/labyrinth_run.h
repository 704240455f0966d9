#pragma once
// A run through a labyrinth: where the player stands, what he sees, and what comes next. It remembers nothing itself,
// so it may be copied, and made anew at any time.
//
//   const LabyrinthRun run(game, *config.GetConfig("default.v1"));
//   if (!run.Begin()) return;
//   if (run.NextStep() == LabyrinthStep::ChooseNext) ...
//
// What happens at the nodes stands beside this file: `battles`, `support`, `treasures`.
#include "gamestate/transactions/labyrinth.h"
#include "rules/dungeon/game_rules.h"
#include "rules/modes/labyrinth/config/labyrinth_config.h"

namespace morvane::rules {

class LabyrinthRun {
 public:
  LabyrinthRun(const GameRules& theGame, const LabyrinthInstanceConfig& labyrinth);

  const GameRules& game;
  const HeroManager& heroes;
  const LabyrinthConfig& config;
  const LabyrinthInstanceConfig& instance;
  bool mayEnterAnyNode = false;  // for developers

  const std::string& Id() const { return instance.id; }
  const LabyrinthInstance& Stored() const { return game.db.Live().labyrinth.GetLabyrinth(Id()); }
  const LabyrinthFloorConfig& Floor() const;
  // Null when the node is of another kind.
  template <class Kind = LabyrinthAbstractNodeConfig>
  const Kind* KindOf(const FloorNode& node) const {
    return dynamic_cast<const Kind*>(config.GetNodeConfig(node.nodeType));
  }
  NodeDifficulty DifficultyOf(const FloorNode& node) const;
  std::vector<const LabyrinthArtifactConfig*> Artifacts() const;

  // ---- time
  // Also when its time is over, as long as the chest of the beaten boss waits to be opened.
  bool CanBeContinued() const;
  TimeSpan GetRemainingTimeSpan() const { return instance.GetRemainingTimeSpan(game.db.Live(), game.clock.UtcNow()); }
  // Starts a new run unless one goes on, and completes a start that broke off. False when there is no run to play.
  [[nodiscard]] bool Begin() const;

  // ---- the way
  const FloorNode& CurrentNode() const;   // the one that was chosen last
  const FloorNode& StandingNode() const;  // the one before it, until its battle is won
  LabyrinthStep NextStep() const;
  bool IsVisited(const FloorNode& node) const;
  bool IsFinished() const { return CurrentNode().nodeType == LabyrinthNodeType::FloorEnd; }
  float Progress() const;  // 1 at the boss

  // The player sees two steps ahead of wherever he has been. The scene lifts the fog around the current node by itself,
  // piece by piece.
  bool HasFog(const FloorNode& node) const;

  // What a tap on a node without fog allows.
  enum class Access { None, Preview, Enter };
  Access GetAccess(const FloorNode& node) const;

  // ---- each of these answers whether it was stored. They ask again whether the node may be entered: a screen may be
  // old.
  [[nodiscard]] bool Select(const FloorNode& node) const;
  using Claim = LabyrinthNodeSelectAndClaimRewardTransaction_v2;
  Claim MakeClaim(const FloorNode& node) const { return {"labyrinthBattle", Id(), node.id}; }
  [[nodiscard]] bool Enter(const FloorNode& node, Claim claim) const;

 private:
  std::vector<const FloorNode*> Visited() const;
  LabyrinthFloor::NodeState CurrentNodeState() const;
  void WarnOfUnknownIds() const;
};

}  // namespace morvane::rules
