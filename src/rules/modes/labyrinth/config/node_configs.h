#pragma once
// The kinds of nodes: what waits at each and what it gives, how it looks, and which screens it opens.
#include "foundation/text/text.h"
#include "gamestate/records/labyrinth.h"
#include "rules/modes/labyrinth/config/floor_config.h"

namespace morvane::engine {
class PlaceMark;
}
namespace morvane::ui {
class IScreen;
struct SimpleCameraConfig;
}  // namespace morvane::ui
namespace morvane::views {
class LabyrinthBattlePrepareScreen;
class LabyrinthChestPreviewScreen;
class LabyrinthHeroesHealScreen;
class LabyrinthHeroesResurrectScreen;
class LabyrinthNode;
class LabyrinthSupportHeroScreen;
class SimpleRewardScreen;
}  // namespace morvane::views

namespace morvane::rules {

// What the player has to do next.
enum class LabyrinthStep {
  ChooseNext,      // one of the nodes that the current one leads to
  ClearCurrent,    // the current node is chosen, but not done
  OfferArtifacts,  // its battle is won, and an artifact waits
  FloorReward,     // the boss is beaten, and the chest waits
};
EnumNames NamesOf(LabyrinthStep);

enum class LabyrinthEnemies { Nobody, Guards, Champions, Thieves, Boss };
EnumNames NamesOf(LabyrinthEnemies);

struct LabyrinthAbstractNodeConfig : Asset {
  using NodeState = LabyrinthFloor::NodeState;

  LabyrinthNodeType type = LabyrinthNodeType::None;  // the nodes that are of this kind
  bool startsInFog = true;                           // else it is seen from afar
  LocalizableTextProperty fieldName;                 // stands at a node that the player may go to
  TemplateRef<views::LabyrinthNode> model;

  // When the current node is of this kind.
  virtual LabyrinthStep GetNextStep(NodeState) const { return LabyrinthStep::ChooseNext; }
  void Serialize(Archive& ar) override;
};

// Nothing happens here, as at the start.
struct LabyrinthEmptyNodeConfig final : LabyrinthAbstractNodeConfig {};

struct LabyrinthBattleNodeConfig final : LabyrinthAbstractNodeConfig {
  TemplateRef<engine::PlaceMark> battleScene;
  TemplateRef<views::LabyrinthBattlePrepareScreen> battleScreen;
  LabyrinthEnemies enemies = LabyrinthEnemies::Nobody;
  LabyrinthStep afterVictory = LabyrinthStep::ChooseNext;
  float baseXpRewardModifier = 1;
  float goldFactor = 1;
  int32_t ancientCoinReward = 0;

  LabyrinthStep GetNextStep(NodeState state) const override;
  void Serialize(Archive& ar) override;
};

struct LabyrinthHealNodeConfig final : LabyrinthAbstractNodeConfig {
  TemplateRef<views::LabyrinthHeroesHealScreen> screen;
  float healPercentage = 0;  // 0.25 is a quarter of a hero's health

  LabyrinthStep GetNextStep(NodeState state) const override;
  void Serialize(Archive& ar) override;
};

struct LabyrinthResurrectNodeConfig final : LabyrinthAbstractNodeConfig {
  TemplateRef<views::LabyrinthHeroesResurrectScreen> screen;
  int32_t resurrectCount = 1;
  float healPercentage = 0;  // with which they come back

  LabyrinthStep GetNextStep(NodeState state) const override;
  void Serialize(Archive& ar) override;
};

// Heroes who join for the rest of the run.
struct LabyrinthSupportHeroConfig final : LabyrinthAbstractNodeConfig {
  TemplateRef<views::LabyrinthSupportHeroScreen> screen;
  int32_t heroCount = 1;  // of the three that are offered

  void Serialize(Archive& ar) override;
};

// The chest.
struct LabyrinthEndNodeConfig final : LabyrinthAbstractNodeConfig {
  AssetRef<ui::SimpleCameraConfig> cameraConfig;  // while it is opened
  TemplateRef<ui::IScreen> chestIntroScreen;
  TemplateRef<views::SimpleRewardScreen> rewardScreen;
  TemplateRef<ui::IScreen> floorFinishedScreen;  // only a floor that leads to another one needs it
  TemplateRef<views::LabyrinthChestPreviewScreen> previewScreen;

  void Serialize(Archive& ar) override;
};

}  // namespace morvane::rules
