#include "rules/modes/labyrinth/config/node_configs.h"

namespace morvane::rules {

EnumNames NamesOf(LabyrinthStep) {
  static constexpr const char* kNames[] = {"ChooseNext", "ClearCurrent", "OfferArtifacts", "FloorReward"};
  return MakeNames(kNames);
}

EnumNames NamesOf(LabyrinthEnemies) {
  static constexpr const char* kNames[] = {"Nobody", "Guards", "Champions", "Thieves", "Boss"};
  return MakeNames(kNames);
}

// ---- what follows a node

LabyrinthStep LabyrinthBattleNodeConfig::GetNextStep(NodeState state) const {
  if (state == NodeState::PathSelected) return LabyrinthStep::ClearCurrent;
  return state == NodeState::BattleCleared ? afterVictory : LabyrinthStep::ChooseNext;
}

static LabyrinthStep UntilClaimed(LabyrinthFloor::NodeState state) {
  return state == LabyrinthFloor::NodeState::RewardClaimed ? LabyrinthStep::ChooseNext : LabyrinthStep::ClearCurrent;
}

LabyrinthStep LabyrinthHealNodeConfig::GetNextStep(NodeState state) const { return UntilClaimed(state); }

LabyrinthStep LabyrinthResurrectNodeConfig::GetNextStep(NodeState state) const { return UntilClaimed(state); }

// ---- content

void LabyrinthAbstractNodeConfig::Serialize(Archive& ar) {
  ar("type", type);
  ar("startsInFog", startsInFog);
  ar("fieldName", fieldName);
  ar("model", model);
}

void LabyrinthBattleNodeConfig::Serialize(Archive& ar) {
  LabyrinthAbstractNodeConfig::Serialize(ar);
  ar("battleScene", battleScene);
  ar("battleScreen", battleScreen);
  ar("enemies", enemies);
  ar("afterVictory", afterVictory);
  ar("baseXpRewardModifier", baseXpRewardModifier);
  ar("goldFactor", goldFactor);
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
