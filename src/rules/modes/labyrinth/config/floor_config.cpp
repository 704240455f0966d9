#include "rules/modes/labyrinth/config/floor_config.h"

#include <algorithm>

#include "foundation/content/problems.h"

namespace morvane::rules {

using enum LabyrinthNodeType;

// ---- a node

EnumNames NamesOf(LabyrinthNodeType) {
  static constexpr const char* kNames[] = {"None",
                                           "FloorStart",
                                           "FloorEnd",
                                           "BattleDefault",
                                           "BattleDifficult",
                                           "BattleBoss",
                                           "BattleRareChallenger",
                                           "BattleArtifact",
                                           "BattleThief",
                                           "SupportHeal",
                                           "SupportResurrect",
                                           "SupportHero",
                                           "Shop"};
  static constexpr int32_t kValues[] = {0, 1, 2, 100, 101, 102, 103, 104, 105, 200, 201, 202, 300};
  return MakeNames(kNames, kValues);
}

bool FloorNode::IsTargetNode(const FloorNode& other) const { return std::ranges::count(targetNodes, other.id) > 0; }

void FloorNode::Serialize(Archive& ar) {
  ar("id", id);
  ar("type", nodeType);
  ar("difficulty", nodeDifficultyNumber);
  ar("at", place);
  ar("targets", targetNodes);
}

// ---- the floor

const FloorNode* LabyrinthFloorConfig::GetNode(std::string_view id) const {
  const auto found = std::ranges::find(nodes, id, &FloorNode::id);
  return found == nodes.end() ? nullptr : &*found;
}

const FloorNode* LabyrinthFloorConfig::GetNode(LabyrinthNodeType type) const {
  const auto found = std::ranges::find(nodes, type, &FloorNode::nodeType);
  return found == nodes.end() ? nullptr : &*found;
}

std::vector<const FloorNode*> LabyrinthFloorConfig::GetTargets(const FloorNode& node) const {
  std::vector<const FloorNode*> targets;
  for (const std::string& id : node.targetNodes) {
    if (const FloorNode* target = GetNode(id)) targets.push_back(target);
  }
  return targets;
}

bool LabyrinthFloorConfig::Reaches(const FloorNode& from, const FloorNode& to, int32_t steps) const {
  std::vector<const FloorNode*> reached = {&from};
  for (size_t next = 0; steps > 0; --steps) {
    for (const size_t end = reached.size(); next < end; ++next) {
      for (const FloorNode* target : GetTargets(*reached[next])) {
        if (!std::ranges::count(reached, target)) reached.push_back(target);
      }
    }
  }
  return std::ranges::count(reached, &to) > 0;
}

void LabyrinthFloorConfig::Serialize(Archive& ar) {
  ar("labyrinthSceneReference", labyrinthSceneReference);
  ar("bossConfig", bossConfig);
  ar("fixedRewardConfig", fixedRewardConfig);
  ar("dynamicRewardConfig", dynamicRewardConfig);
  ar("nodes", nodes);
}

// ---- what a run relies on

void LabyrinthFloorConfig::Check(Problems& problems) const {
  static constexpr int32_t kRuleOfTheChest = 5;
  CheckReward(problems, "fixedRewardConfig", fixedRewardConfig, kRuleOfTheChest);
  if (dynamicRewardConfig) {
    for (const auto& item : dynamicRewardConfig->dynamicRewardItems) {
      CheckReward(problems, "dynamicRewardConfig", item.reward, kRuleOfTheChest);
    }
  }
  CheckNodes(problems);
  CheckWays(problems);
}

void LabyrinthFloorConfig::CheckNodes(Problems& problems) const {
  for (const LabyrinthNodeType type : {FloorStart, BattleBoss, FloorEnd}) {
    if (std::ranges::count(nodes, type, &FloorNode::nodeType) == 1) continue;
    problems.Add("nodes", "a floor has exactly one " + std::string(NameOf(type)));
  }
  for (const FloorNode& node : nodes) {
    if (node.id.empty() || GetNode(node.id) != &node) problems.Add("nodes", "needs an id of its own: " + node.id);
    for (const std::string& target : node.targetNodes) {
      if (!GetNode(target)) problems.Add("nodes", node.id + " leads to " + target + ", which is no node");
    }
  }
}

void LabyrinthFloorConfig::CheckWays(Problems& problems) const {
  const FloorNode *start = GetNode(FloorStart), *boss = GetNode(BattleBoss), *end = GetNode(FloorEnd);
  if (!start || !boss || !end) return;
  if (boss->nodeDifficultyNumber <= 0 || end->nodeDifficultyNumber < boss->nodeDifficultyNumber) {
    problems.Add("nodes", "progress is measured by the boss: its difficulty is above 0, and the chest's no lower");
  }
  const auto longest = static_cast<int32_t>(nodes.size());
  for (const FloorNode& node : nodes) {
    if (&node == end) continue;
    if (!Reaches(*start, node, longest)) problems.Add("nodes", "no way leads to " + node.id);
    if (!Reaches(node, *boss, longest)) problems.Add("nodes", "no way leads from " + node.id + " to the boss");
  }
}

}  // namespace morvane::rules
