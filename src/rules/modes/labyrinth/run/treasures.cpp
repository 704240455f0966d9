#include "rules/modes/labyrinth/run/treasures.h"

#include "rules/heroes/reward_creation.h"

namespace morvane::rules {

// ---- artifacts

std::optional<ArtifactIds> GetOrRollArtifacts(const LabyrinthRun& run, const FloorNode& node) {
  const LabyrinthArtifactsConfig& catalogue = *run.config.artifactConfig;
  ArtifactIds offer = run.Stored().floor.GetNode(node.id).artifacts;
  std::erase_if(offer, [&](const std::string& id) { return !catalogue.GetArtifactConfig(id); });
  if (!offer.empty()) return offer;

  const ArtifactIds& owned = run.Stored().inventory.artifacts;
  offer = node.nodeType == LabyrinthNodeType::FloorEnd ? catalogue.RollRandomEpicArtifacts(owned, run.game.random)
                                                       : catalogue.RollRandomArtifacts(1, owned, run.game.random);
  if (!run.game.db.ApplyTransaction(LabyrinthNodeInfoSetArtifactsTransaction{run.Id(), node.id, offer})) {
    return std::nullopt;
  }
  return offer;
}

static bool ChestWaits(const LabyrinthRun& run) { return run.NextStep() == LabyrinthStep::FloorReward; }

bool TakeArtifact(const LabyrinthRun& run, const FloorNode& node, const std::optional<std::string>& id) {
  const bool isOffered = node.nodeType == LabyrinthNodeType::FloorEnd
                             ? ChestWaits(run) || run.IsFinished()
                             : &node == &run.CurrentNode() && run.NextStep() == LabyrinthStep::OfferArtifacts;
  LabyrinthRun::Claim claim = run.MakeClaim(node);
  if (id) claim.labyrinthRewardContainer->artifactRewards.push_back(*id);
  return isOffered && run.game.db.ApplyTransaction(std::move(claim));
}

// ---- the chest

RewardsContainer GetFixedChestRewards(const LabyrinthRun& run) {
  return run.game.CreateRewards(*run.Floor().fixedRewardConfig);
}

RewardsContainer DrawChestRewards(const LabyrinthRun& run) {
  const GameRules& game = run.game;
  RewardsContainer rewards = GetFixedChestRewards(run);
  for (const auto& drawn : run.Floor().dynamicRewardConfig->GetRewards(game.random)) {
    AddToRewardsContainer(rewards, *drawn, game.config, game.db.Live(), game.random);
  }
  return rewards;
}

bool ClaimChest(const LabyrinthRun& run, RewardsContainer rewards) {
  const FloorNode* chest = run.Floor().GetNode(LabyrinthNodeType::FloorEnd);
  if (!chest || !ChestWaits(run)) return false;
  rewards.ReapplyBalance(run.game.db.Live());
  LabyrinthRun::Claim claim = run.MakeClaim(*chest);
  claim.rewardContainer = std::move(rewards);
  return run.game.db.ApplyTransaction(std::move(claim));
}

}  // namespace morvane::rules
