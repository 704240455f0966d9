#pragma once
// What helps in a run: the nodes that heal, resurrect and lend heroes, and the two items. Whatever changes the run
// answers whether it was stored.
#include "rules/modes/labyrinth/run/labyrinth_run.h"

namespace morvane::rules {

// ---- a node that heals all who are wounded

HeroList GetWoundedHeroes(const LabyrinthRun& run);  // not the dead
float GetHealPercentageWithBonus(const LabyrinthRun& run, const LabyrinthHealNodeConfig& kind);
[[nodiscard]] bool Heal(const LabyrinthRun& run, const FloorNode& node);

// ---- a node that brings some of the dead back

HeroList GetDeadHeroes(const LabyrinthRun& run);
bool HaveAllFallen(const LabyrinthRun& run);
float GetHealPercentageWithBonus(const LabyrinthRun& run, const LabyrinthResurrectNodeConfig& kind);
int32_t GetResurrectCountWithBonus(const LabyrinthRun& run, const LabyrinthResurrectNodeConfig& kind);
// What is left over heals some of the player's own wounded, by chance.
[[nodiscard]] bool Resurrect(const LabyrinthRun& run, const FloorNode& node, const HeroList& chosen);

// ---- a node at which heroes join for the rest of the run

// The same three each time. None when the database refuses to remember them.
std::optional<HeroList> GenerateHeroesToSelect(const LabyrinthRun& run, const FloorNode& node);
[[nodiscard]] bool Recruit(const LabyrinthRun& run, const FloorNode& node, const HeroList& chosen);

// ---- items

HeroList GetHeroesBelowFullHealth(const LabyrinthRun& run);  // also the dead
[[nodiscard]] bool UsePhoenixAsh(const LabyrinthRun& run);   // gives all of them their full health
[[nodiscard]] bool UseSpyGlass(const LabyrinthRun& run);     // lifts all fog

}  // namespace morvane::rules
