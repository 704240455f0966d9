#pragma once
// A floor of a labyrinth: its nodes with the ways between them, its boss and its chest.
//
//   nodes:
//   - {id: start, type: FloorStart, at: [0, 0], targets: [left, right]}
//   - {id: left, type: BattleDefault, difficulty: 1, at: [-2, 5], targets: [boss]}
#include <array>
#include <string>
#include <vector>

#include "gamestate/rewards/reward_config.h"
#include "rules/battle/config/hero_config.h"

namespace morvane::views {
class LabyrinthManager;
}

namespace morvane::rules {

// Scripts store the numbers.
enum class LabyrinthNodeType : int32_t {
  None,
  FloorStart,
  FloorEnd,  // the chest
  BattleDefault = 100,
  BattleDifficult,
  BattleBoss,
  BattleRareChallenger,
  BattleArtifact,
  BattleThief,
  SupportHeal = 200,
  SupportResurrect,
  SupportHero,
  Shop = 300,
};
EnumNames NamesOf(LabyrinthNodeType);

struct FloorNode {
  std::string id;  // the run remembers it
  LabyrinthNodeType nodeType = LabyrinthNodeType::None;
  int32_t nodeDifficultyNumber = 0;  // makes its enemies stronger, and measures how far the player has come
  std::array<float, 2> place{};      // to the right and into the depth of the scene
  std::vector<std::string> targetNodes;

  bool IsTargetNode(const FloorNode& other) const;
  void Serialize(Archive& ar);
};

struct LabyrinthFloorConfig final : Asset {
  TemplateRef<views::LabyrinthManager> labyrinthSceneReference;
  AssetRef<HeroConfig> bossConfig;
  AssetRef<RewardConfig> fixedRewardConfig;  // of the chest
  AssetRef<DynamicRewardConfig> dynamicRewardConfig;
  std::vector<FloorNode> nodes;

  // The first one; null when there is none.
  const FloorNode* GetNode(std::string_view id) const;
  const FloorNode* GetNode(LabyrinthNodeType type) const;
  std::vector<const FloorNode*> GetTargets(const FloorNode& node) const;
  // Within so many steps. A node reaches itself.
  bool Reaches(const FloorNode& from, const FloorNode& to, int32_t steps) const;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  void CheckNodes(Problems& problems) const;
  void CheckWays(Problems& problems) const;
};

}  // namespace morvane::rules
