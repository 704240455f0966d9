#include "rules/modes/labyrinth/run/labyrinth_run.h"

#include <algorithm>

#include "foundation/base/log.h"

namespace morvane::rules {

static const Logger kLog("Labyrinth");
static constexpr int32_t kViewRange = 2;
using NodeState = LabyrinthFloor::NodeState;

LabyrinthRun::LabyrinthRun(const GameRules& theGame, const LabyrinthInstanceConfig& labyrinth)
    : game(theGame), heroes(game.heroes), config(game.config.Get<LabyrinthConfig>()), instance(labyrinth) {}

// A floor that the content no longer has is played as the nearest one.
const LabyrinthFloorConfig& LabyrinthRun::Floor() const {
  const auto& floors = instance.labyrinthFloors;
  return *floors.at(std::min(static_cast<size_t>(std::max(Stored().floor.floorNumber, 1)), floors.size()) - 1);
}

NodeDifficulty LabyrinthRun::DifficultyOf(const FloorNode& node) const {
  return {Stored().heroRating, node.nodeDifficultyNumber, Stored().floor.floorNumber};
}

std::vector<const LabyrinthArtifactConfig*> LabyrinthRun::Artifacts() const {
  return config.artifactConfig->GetArtifactConfigs(Stored().inventory.artifacts);
}

// ---- the start

bool LabyrinthRun::CanBeContinued() const {
  return instance.CanBeContinued(game.db.Live(), game.clock.UtcNow()) || NextStep() == LabyrinthStep::FloorReward;
}

bool LabyrinthRun::Begin() const {
  TransactionDBManager& db = game.db;
  if (!CanBeContinued()) {
    kLog.Warn("Staring new adventure!");
    const int32_t start = ToUnixtime(instance.StartOfNewRun(game.clock.UtcNow()));
    if (!db.ApplyTransaction(LabyrinthInitializeTransaction{Id(), start}) || !CanBeContinued()) return false;
  }
  WarnOfUnknownIds();
  if (Stored().floor.initialized) return true;
  const auto [level, baseRarity, fusionRarity] = config.battleConfig->Rate(heroes);
  return db.ApplyTransaction(LabyrinthDifficultyRatingSet{Id(), level, baseRarity, fusionRarity}) &&
         db.ApplyTransaction(LabyrinthInitializeFloorTransaction{Id(), CurrentNode().id, 1});
}

// The content may have changed since the run began. What it no longer knows is passed over everywhere.
void LabyrinthRun::WarnOfUnknownIds() const {
  for (const std::string& id : Stored().floor.visitedNodes) {
    if (!Floor().GetNode(id)) kLog.Warn("There is no node " + id + " any more.");
  }
  for (const std::string& id : Stored().inventory.artifacts) {
    if (!config.artifactConfig->GetArtifactConfig(id)) kLog.Warn("There is no artifact " + id + " any more.");
  }
}

// ---- the way

std::vector<const FloorNode*> LabyrinthRun::Visited() const {
  std::vector<const FloorNode*> visited;
  for (const std::string& id : Stored().floor.visitedNodes) {
    if (const FloorNode* node = Floor().GetNode(id)) visited.push_back(node);
  }
  return visited;
}

bool LabyrinthRun::IsVisited(const FloorNode& node) const {
  return std::ranges::count(Stored().floor.visitedNodes, node.id) > 0;
}

const FloorNode& LabyrinthRun::CurrentNode() const {
  const std::vector<const FloorNode*> visited = Visited();
  const FloorNode* node = visited.empty() ? Floor().GetNode(LabyrinthNodeType::FloorStart) : visited.back();
  if (!node) throw std::logic_error(Floor().name + " has no start");
  return *node;
}

// When the content no longer has the last node, its state does not count: the node before it was done.
NodeState LabyrinthRun::CurrentNodeState() const {
  const LabyrinthFloor& floor = Stored().floor;
  return floor.CurrentNodeId() == CurrentNode().id ? floor.currentNodeState : NodeState::RewardClaimed;
}

const FloorNode& LabyrinthRun::StandingNode() const {
  const std::vector<const FloorNode*> visited = Visited();
  const bool isOnTheWay = CurrentNodeState() == NodeState::PathSelected && visited.size() >= 2;
  return isOnTheWay ? *visited[visited.size() - 2] : CurrentNode();
}

LabyrinthStep LabyrinthRun::NextStep() const {
  const FloorNode& node = CurrentNode();
  const LabyrinthAbstractNodeConfig* kind = KindOf(node);
  return kind ? kind->GetNextStep(CurrentNodeState()) : LabyrinthStep::ChooseNext;
}

float LabyrinthRun::Progress() const {
  const FloorNode* boss = Floor().GetNode(LabyrinthNodeType::BattleBoss);
  if (!boss || boss->nodeDifficultyNumber <= 0) return 0;
  return std::clamp(
      static_cast<float>(CurrentNode().nodeDifficultyNumber) / static_cast<float>(boss->nodeDifficultyNumber), 0.f,
      1.f);
}

bool LabyrinthRun::HasFog(const FloorNode& node) const {
  const LabyrinthAbstractNodeConfig* kind = KindOf(node);
  if (Stored().floor.usedSpyGlass || (kind && !kind->startsInFog)) return false;
  std::vector<const FloorNode*> seenFrom = Visited();
  if (!seenFrom.empty()) seenFrom.pop_back();
  seenFrom.push_back(Floor().GetNode(LabyrinthNodeType::FloorStart));
  return std::ranges::none_of(seenFrom,
                              [&](const FloorNode* from) { return from && Floor().Reaches(*from, node, kViewRange); });
}

LabyrinthRun::Access LabyrinthRun::GetAccess(const FloorNode& node) const {
  if (mayEnterAnyNode) return Access::Enter;
  const LabyrinthStep step = NextStep();
  if (step == LabyrinthStep::FloorReward) return Access::None;
  if (step != LabyrinthStep::ChooseNext && &node == &CurrentNode()) return Access::Enter;
  if (IsVisited(node)) return Access::None;
  return step == LabyrinthStep::ChooseNext && CurrentNode().IsTargetNode(node) ? Access::Enter : Access::Preview;
}

// ---- going on

bool LabyrinthRun::Select(const FloorNode& node) const {
  if (GetAccess(node) != Access::Enter) return false;
  if (&node == &CurrentNode()) return NextStep() == LabyrinthStep::ClearCurrent;
  return game.db.ApplyTransaction(LabyrinthNodeSelectTransaction{Id(), node.id});
}

bool LabyrinthRun::Enter(const FloorNode& node, Claim claim) const {
  return GetAccess(node) == Access::Enter && game.db.ApplyTransaction(std::move(claim));
}

}  // namespace morvane::rules
