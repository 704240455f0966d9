#include "views/modes/labyrinth/floor/visits.h"

#include "rules/modes/labyrinth/run/battles.h"
#include "rules/modes/labyrinth/run/support.h"
#include "rules/modes/labyrinth/run/treasures.h"
#include "ui/screens/screen_controller.h"
#include "views/battle/launcher.h"
#include "views/common/money/rewards.h"
#include "views/common/refusals.h"
#include "views/modes/labyrinth/floor/labyrinth_manager.h"
#include "views/modes/labyrinth/labyrinth_context.h"
#include "views/modes/labyrinth/screens/hero_screens.h"
#include "views/modes/labyrinth/screens/run_screens.h"

namespace morvane::views {

static void GoOn() {
  if (LabyrinthManager* floor = LabyrinthManager::Instance()) floor->GoOn();
}

// ---- battles

// The game may have ended between the fall of the last enemy and the victory.
static void WinUnopposed(const LabyrinthBattle& fight) {
  if (fight.OnWon()) ShowRewardScreen(*fight.rewards, GoOn);
}

static void TriggerBattle(std::shared_ptr<const LabyrinthBattle> fight, const LabyrinthBattleNodeConfig& kind) {
  const LabyrinthRun& run = fight->run;
  BattleContextConfig battle = MakeBattle(&BattleContextScreenConfigs::labyrinthBattles, kind.battleScene, fight);
  battle.availableHeroes = run.heroes.GetOrderedHeroList(run.Id());
  battle.formation = run.heroes.GetLastFormation(run.Id());
  battle.returnScene = SceneMapping::Labyrinth;
  StartBattle(std::move(battle));
}

static void VisitBattle(const LabyrinthBattleNodeConfig& kind, const LabyrinthRun& run, const FloorNode& node,
                        NodeWay way) {
  if (&node == &run.CurrentNode() && run.NextStep() == LabyrinthStep::OfferArtifacts) {
    return TriggerArtifactSelectionScreen(run, node, GoOn);
  }
  const std::shared_ptr<const LabyrinthBattle> fight = PrepareBattle(run, node);
  if (!fight) return;
  const LabyrinthBattlePrepareConfig config{kind.fieldName.LocalizedText(),
                                            fight->RemainingWaves(),
                                            run.Stored().heroStateInfo,
                                            *fight->rewards,
                                            way,
                                            HaveAllFallen(run)};
  Menu().PushScreen(kind.battleScreen, config, [fight, &kind, &node](bool attacks) {
    if (!attacks || !fight->run.Select(node)) return;
    fight->RemainingWaves().empty() ? WinUnopposed(*fight) : TriggerBattle(fight, kind);
  });
}

void TriggerArtifactSelectionScreen(const LabyrinthRun& run, const FloorNode& node, std::function<void()> onDone) {
  const std::optional<ArtifactIds> offer = GetOrRollArtifacts(run, node);
  if (!offer) return;
  const auto take = [&run, &node, onDone](const std::optional<std::string>& id) {
    if (!TakeArtifact(run, node, id)) return false;
    onDone();
    return true;
  };
  if (!offer->empty()) return LabyrinthContext::Instance()->OpenArtifactSelectionScreen(*offer, take);
  take(std::nullopt);
}

// ---- help

static void VisitBath(const LabyrinthHealNodeConfig& kind, const LabyrinthRun& run, const FloorNode& node,
                      NodeWay way) {
  const LabyrinthHeroesConfig config{
      .heroes = GetWoundedHeroes(run), .way = way, .healPercentage = GetHealPercentageWithBonus(run, kind)};
  Menu().PushScreen(kind.screen, config, [&run, &node](const HeroChoice& choice) {
    if (choice.confirmed && Heal(run, node)) GoOn();
  });
}

static void VisitGrave(const LabyrinthResurrectNodeConfig& kind, const LabyrinthRun& run, const FloorNode& node,
                       NodeWay way) {
  const LabyrinthHeroesConfig config{.heroes = GetDeadHeroes(run),
                                     .way = way,
                                     .healPercentage = GetHealPercentageWithBonus(run, kind),
                                     .targetCount = GetResurrectCountWithBonus(run, kind)};
  Menu().PushScreen(kind.screen, config, [&run, &node](const HeroChoice& choice) {
    if (choice.confirmed && Resurrect(run, node, choice.selectedHeroes)) GoOn();
  });
}

static void VisitCamp(const LabyrinthSupportHeroConfig& kind, const LabyrinthRun& run, const FloorNode& node,
                      NodeWay way) {
  const std::optional<HeroList> candidates = GenerateHeroesToSelect(run, node);
  if (!candidates) return;
  const LabyrinthHeroesConfig config{.heroes = *candidates, .way = way, .targetCount = kind.heroCount};
  Menu().PushScreen(kind.screen, config, [&run, &node](const HeroChoice& choice) {
    if (choice.confirmed && Recruit(run, node, choice.selectedHeroes)) GoOn();
  });
}

// ---- the chest

static void VisitChest(const LabyrinthEndNodeConfig& kind, const LabyrinthRun& run) {
  Menu().PushScreen(kind.previewScreen, {GetFixedChestRewards(run)});
}

void TriggerRewardScreen(const LabyrinthRun& run, const LabyrinthEndNodeConfig& chest) {
  const RewardsContainer rewards = DrawChestRewards(run);
  Menu().PushScreen(chest.rewardScreen, {rewards},
                    [&run, rewards] { RetryUntilStored([&run, rewards] { return ClaimChest(run, rewards); }, [] {}); });
}

void TriggerFloorFinishedScreen(const LabyrinthEndNodeConfig& chest, std::function<void()> onDone) {
  chest.floorFinishedScreen ? Menu().PushScreen(chest.floorFinishedScreen, {}, std::move(onDone)) : onDone();
}

// ---- any node

static NodeWay WayTo(const FloorNode& node, const LabyrinthRun& run, bool isPreview) {
  const LabyrinthFloorConfig& floor = run.Floor();
  const FloorNode& current = run.CurrentNode();
  if (!isPreview) return &node != &current && floor.GetTargets(current).size() > 1 ? NodeWay::Fork : NodeWay::Here;
  return floor.Reaches(current, node, static_cast<int32_t>(floor.nodes.size())) ? NodeWay::Later : NodeWay::Closed;
}

void Visit(const LabyrinthRun& run, const FloorNode& node, bool isPreview) {
  const NodeWay way = WayTo(node, run, isPreview);
  if (const auto* kind = run.KindOf<LabyrinthBattleNodeConfig>(node)) VisitBattle(*kind, run, node, way);
  if (const auto* kind = run.KindOf<LabyrinthHealNodeConfig>(node)) VisitBath(*kind, run, node, way);
  if (const auto* kind = run.KindOf<LabyrinthResurrectNodeConfig>(node)) VisitGrave(*kind, run, node, way);
  if (const auto* kind = run.KindOf<LabyrinthSupportHeroConfig>(node)) VisitCamp(*kind, run, node, way);
  if (const auto* kind = run.KindOf<LabyrinthEndNodeConfig>(node)) VisitChest(*kind, run);
}

}  // namespace morvane::views
