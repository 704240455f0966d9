#include "rules/modes/labyrinth/config/node_configs.h"

namespace morvane::rules {

// ---- what follows a node

LabyrinthStep LabyrinthBattleNodeConfig::GetNextStep(LabyrinthNodeType type, NodeState state) const {
  if (state == NodeState::PathSelected) return LabyrinthStep::ClearCurrent;
  if (state != NodeState::BattleCleared) return LabyrinthStep::ChooseNext;
  if (type == LabyrinthNodeType::BattleBoss) return LabyrinthStep::FloorReward;
  return type == LabyrinthNodeType::BattleArtifact ? LabyrinthStep::OfferArtifacts : LabyrinthStep::ChooseNext;
}

static LabyrinthStep UntilClaimed(LabyrinthFloor::NodeState state) {
  return state == LabyrinthFloor::NodeState::RewardClaimed ? LabyrinthStep::ChooseNext : LabyrinthStep::ClearCurrent;
}

LabyrinthStep LabyrinthHealNodeConfig::GetNextStep(LabyrinthNodeType, NodeState state) const {
  return UntilClaimed(state);
}

LabyrinthStep LabyrinthResurrectNodeConfig::GetNextStep(LabyrinthNodeType, NodeState state) const {
  return UntilClaimed(state);
}

// ---- content

void LabyrinthAbstractNodeConfig::Serialize(Archive& ar) {
  ar("fieldName", fieldName);
  ar("model", model);
}

void LabyrinthBattleNodeConfig::Serialize(Archive& ar) {
  LabyrinthAbstractNodeConfig::Serialize(ar);
  ar("battleScene", battleScene);
  ar("battleScreen", battleScreen);
  ar("baseXpRewardModifier", baseXpRewardModifier);
  ar("ancientCoinReward", ancientCoinReward);
}

void LabyrinthHealNodeConfig::Serialize(Archive& ar) {
  LabyrinthAbstractNodeConfig::Serialize(ar);
  ar("screen", screen);
  ar("healPercentage", healPercentage);
}

void LabyrinthResurrectNodeConfig::Serialize(Archive& ar) {
  LabyrinthAbstractNodeConfig::Serialize(ar);
  ar("screen", screen);
  ar("resurrectCount", resurrectCount);
  ar("healPercentage", healPercentage);
}

void LabyrinthSupportHeroConfig::Serialize(Archive& ar) {
  LabyrinthAbstractNodeConfig::Serialize(ar);
  ar("screen", screen);
  ar("heroCount", heroCount);
}

void LabyrinthEndNodeConfig::Serialize(Archive& ar) {
  LabyrinthAbstractNodeConfig::Serialize(ar);
  ar("cameraConfig", cameraConfig);
  ar("chestIntroScreen", chestIntroScreen);
  ar("rewardScreen", rewardScreen);
  ar.Optional("floorFinishedScreen", floorFinishedScreen);
  ar("previewScreen", previewScreen);
}

}  // namespace morvane::rules
