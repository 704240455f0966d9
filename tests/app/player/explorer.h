#pragma once
// Walks through one run of the labyrinth. He sends in whoever is fittest, and tries again as long as
// anybody lives.
#include <fmt/format.h>

#include <algorithm>
#include <functional>

#include "rules/modes/labyrinth/run/battles.h"
#include "rules/modes/labyrinth/run/support.h"
#include "rules/modes/labyrinth/run/treasures.h"
#include "simulated_player.h"

namespace morvane::app {

class Explorer {
 public:
  Explorer(SimulatedPlayer& player, const LabyrinthRun& run, bool choosesWell)
      : player_(player), run_(run), choosesWell_(choosesWell) {}

  // Of a run that is not finished. He leaves the chest closed.
  bool ReachChest() {
    while (TakeAStep()) {}
    return run_.NextStep() == LabyrinthStep::FloorReward;
  }

  // Called when all have fallen, and before the boss. True when anybody was healed.
  std::function<bool()> callForHelp = [] { return false; };
  std::string diary;
  int deaths = 0;
  double secondsSpent = 0;

 private:
  bool TakeAStep() {
    const FloorNode& here = run_.CurrentNode();
    switch (run_.NextStep()) {
      case LabyrinthStep::ChooseNext:
        return Enter(
            *Choose(run_.Floor().GetTargets(here), [this](const FloorNode* to) { return Worth(*to, Sight()); }));
      case LabyrinthStep::ClearCurrent: return Fight(here);
      case LabyrinthStep::OfferArtifacts:
        return TakeArtifact(run_, here,
                            Choose(*GetOrRollArtifacts(run_, here), [this](auto& id) { return Worth(id); }));
      case LabyrinthStep::FloorReward: break;
    }
    return false;
  }

  template <class T, class Score>
  T Choose(const std::vector<T>& options, Score score) const {
    if (choosesWell_) return std::ranges::max(options, {}, score);
    return options[static_cast<size_t>(run_.game.random.Below(static_cast<int32_t>(options.size())))];
  }

  bool SeesAll() const { return run_.Stored().floor.usedSpyGlass; }
  int Sight() const { return SeesAll() ? 6 : 2; }

  // He likes what makes his heroes last, and looks as far ahead as the fog lets him.
  double Worth(const FloorNode& node, int steps) const {
    double further = steps > 0 && !node.targetNodes.empty() ? -100 : 0;
    for (const FloorNode* next : run_.Floor().GetTargets(node)) {
      if (steps > 0) further = std::max(further, Worth(*next, steps - 1));
    }
    const LabyrinthAbstractNodeConfig* kind = run_.KindOf(node);
    if (steps == 0 && !SeesAll() && (!kind || kind->startsInFog)) return -1;
    return further + WorthByItself(node);
  }
  double WorthByItself(const FloorNode& node) const {
    if (run_.KindOf<LabyrinthSupportHeroConfig>(node)) return 3;
    if (run_.KindOf<LabyrinthHealNodeConfig>(node)) return 0.4 * static_cast<double>(GetWoundedHeroes(run_).size());
    if (run_.KindOf<LabyrinthResurrectNodeConfig>(node)) return GetDeadHeroes(run_).empty() ? 0.3 : 1;
    const auto* battle = run_.KindOf<LabyrinthBattleNodeConfig>(node);
    if (battle && battle->afterVictory == LabyrinthStep::OfferArtifacts) return 0.5;
    return battle && battle->enemies == LabyrinthEnemies::Thieves ? -0.5 : -1;
  }
  int Worth(const std::string& artifactId) const {
    const LabyrinthArtifactConfig& artifact = *run_.config.artifactConfig->GetArtifactConfig(artifactId);
    const bool heals = artifact.desc.LocalizedText().find("health") != std::string::npos;
    return artifact.battleModifiers.empty() ? 0 : 1 + static_cast<int>(artifact.rarityType) + 2 * heals;
  }

  bool Enter(const FloorNode& node) {
    diary += " " + node.id;
    const auto power = [this](const HeroRef& hero) { return run_.heroes.GetPower(*hero); };
    if (run_.KindOf<LabyrinthHealNodeConfig>(node)) return Heal(run_, node);
    if (run_.KindOf<LabyrinthSupportHeroConfig>(node)) {
      return Recruit(run_, node, {Choose(*GenerateHeroesToSelect(run_, node), power)});
    }
    if (run_.KindOf<LabyrinthResurrectNodeConfig>(node)) {
      const HeroList dead = GetDeadHeroes(run_);
      return Resurrect(run_, node, dead.empty() ? dead : HeroList{Choose(dead, power)});
    }
    return run_.Select(node);
  }

  HeroList Team() const {
    const std::vector<HeroStateData>& states = run_.Stored().heroStateInfo;
    HeroList team = run_.heroes.GetAvailableHeroes(run_.Id());
    std::erase_if(team, [&](const HeroRef& hero) { return IsDead(states, hero->id); });
    std::ranges::stable_sort(team, std::greater(), [&](const HeroRef& hero) {
      return run_.heroes.GetPower(*hero) * (0.3 + GetHealth(states, hero->id));
    });
    team.resize(std::min<size_t>(team.size(), 5));
    return team;
  }

  bool Fight(const FloorNode& node) {
    if (node.nodeType == LabyrinthNodeType::BattleBoss) callForHelp();
    const HeroList team = Team();
    if (team.empty()) return callForHelp();
    const LabyrinthBattle battle = *PrepareBattle(run_, node);
    const auto [how, seconds, states] =
        player_.Battle(team, battle.RemainingWaves(), run_.Stored().heroStateInfo, battle.Modifiers());
    secondsSpent += 15 + seconds;
    float health = 0;
    for (const HeroRef& hero : team) {
      health += GetHealth(states, hero->id);
      deaths += IsDead(states, hero->id);
    }
    diary += fmt::format("({:.1f}, {:.0f} s)", health, seconds);
    if (how == BattleDirector::Finished::TimeOut) return ++timeOuts_ < 5;  // nothing is stored of it
    return battle.OnHealthResult(states) && (how == BattleDirector::Finished::Team1 || battle.OnWon());
  }

  SimulatedPlayer& player_;
  const LabyrinthRun& run_;
  const bool choosesWell_;
  int timeOuts_ = 0;
};

}  // namespace morvane::app
