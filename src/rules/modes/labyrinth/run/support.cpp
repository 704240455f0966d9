#include "rules/modes/labyrinth/run/support.h"

#include <algorithm>

#include "gamestate/transactions/split.h"
#include "rules/battle/config/hero_filter.h"
#include "rules/modes/labyrinth/run/battles.h"

namespace morvane::rules {

using enum LabyrinthModifierType;

static bool IsWounded(float health) { return health > 0 && health < 1; }

static HeroList WhoseHealth(bool (*fits)(float), HeroList heroes, const LabyrinthRun& run) {
  const std::vector<HeroStateData>& states = run.Stored().heroStateInfo;
  std::erase_if(heroes, [&](const HeroRef& hero) { return !fits(GetHealth(states, hero->id)); });
  return heroes;
}

// The states of the heroes who have fought, with `share` added to their health.
static std::vector<HeroStateData> Healed(const LabyrinthRun& run, const HeroList& heroes, float share) {
  const std::vector<HeroStateData>& states = run.Stored().heroStateInfo;
  std::vector<HeroStateData> healed;
  for (const HeroRef& hero : heroes) {
    const auto state = std::ranges::find(states, hero->id, &HeroStateData::id);
    if (state != states.end())
      healed.push_back({state->id, std::min(1.f, std::max(0.f, state->hp) + share), state->ap});
  }
  return healed;
}

// Hundreds of heroes are more than one transaction can carry to the server. The first one pays for all of them.
template <class Pay>
static bool StoreHealing(const LabyrinthRun& run, const std::vector<HeroStateData>& healed, Pay pay) {
  const auto parts = SplitToSend(healed);
  if (!pay(std::vector(parts[0].begin(), parts[0].end()))) return false;
  for (const std::span<const HeroStateData> part : std::span(parts).subspan(1)) {
    if (!run.game.db.ApplyTransaction(LabyrinthHeroHealthSetTransaction{run.Id(), {part.begin(), part.end()}})) break;
  }
  return true;
}

static float WithBonus(const LabyrinthRun& run, float share, LabyrinthModifierType type) {
  for (const LabyrinthArtifactConfig* artifact : run.Artifacts()) share += artifact->GetBonus(type);
  return share;
}

// ---- healing

HeroList GetWoundedHeroes(const LabyrinthRun& run) {
  return WhoseHealth(IsWounded, run.heroes.GetAvailableHeroes(run.Id()), run);
}

float GetHealPercentageWithBonus(const LabyrinthRun& run, const LabyrinthHealNodeConfig& kind) {
  return WithBonus(run, kind.healPercentage, HealNodeBonus);
}

bool Heal(const LabyrinthRun& run, const FloorNode& node) {
  const auto* kind = run.KindOf<LabyrinthHealNodeConfig>(node);
  if (!kind) return false;
  const std::vector<HeroStateData> healed = Healed(run, GetWoundedHeroes(run), GetHealPercentageWithBonus(run, *kind));
  return StoreHealing(run, healed, [&](std::vector<HeroStateData> first) {
    LabyrinthRun::Claim claim = run.MakeClaim(node);
    claim.healthInfo = std::move(first);
    return run.Enter(node, std::move(claim));
  });
}

// ---- resurrection

HeroList GetDeadHeroes(const LabyrinthRun& run) {
  return WhoseHealth([](float health) { return health <= 0; }, run.heroes.GetOrderedHeroList(run.Id()), run);
}

bool HaveAllFallen(const LabyrinthRun& run) {
  const HeroList heroes = run.heroes.GetAvailableHeroes(run.Id());
  const auto hasFallen = [&](const HeroRef& hero) { return IsDead(run.Stored().heroStateInfo, hero->id); };
  return !heroes.empty() && std::ranges::all_of(heroes, hasFallen);
}

float GetHealPercentageWithBonus(const LabyrinthRun& run, const LabyrinthResurrectNodeConfig& kind) {
  return std::min(1.f, WithBonus(run, kind.healPercentage, ResurrectNodeHealBonus));
}

int32_t GetResurrectCountWithBonus(const LabyrinthRun& run, const LabyrinthResurrectNodeConfig& kind) {
  int32_t count = kind.resurrectCount;
  for (const LabyrinthArtifactConfig* artifact : run.Artifacts()) {
    count += ToInt(artifact->GetBonus(ResurrectNodeCountBonus));
  }
  return count;
}

bool Resurrect(const LabyrinthRun& run, const FloorNode& node, const HeroList& chosen) {
  const auto* kind = run.KindOf<LabyrinthResurrectNodeConfig>(node);
  if (!kind) return false;
  const float share = GetHealPercentageWithBonus(run, *kind);
  LabyrinthRun::Claim claim = run.MakeClaim(node);
  claim.healthInfo = Healed(run, chosen, share);

  HeroList wounded = WhoseHealth(IsWounded, run.heroes.GetAvailableHeroes(), run);
  run.game.random.Shuffle(wounded);
  for (const HeroStateData& state : Healed(run, wounded, share)) {
    if (std::ssize(claim.healthInfo) < GetResurrectCountWithBonus(run, *kind)) claim.healthInfo.push_back(state);
  }
  return run.Enter(node, std::move(claim));
}

// ---- heroes who join

static BattleEnemyWave RollCandidates(const LabyrinthRun& run, const FloorNode& node,
                                      std::vector<AssetRef<HeroConfig>> types) {
  static constexpr size_t kCandidates = 3;
  Random& random = run.game.random;
  const NodeDifficulty difficulty = run.DifficultyOf(node);
  random.Shuffle(types);
  types.resize(std::min(types.size(), kCandidates));
  BattleEnemyWave candidates;
  for (const auto& type : types) {
    const Rarity rarity = std::max(type->baseRarity, run.config.battleConfig->GetEnemyFusionRarity(difficulty, random));
    candidates.data.push_back({random.Guid(), type->heroId, rarity, ToInt(difficulty.rating.averageLevel), false});
  }
  return candidates;
}

std::optional<HeroList> GenerateHeroesToSelect(const LabyrinthRun& run, const FloorNode& node) {
  const Characters& characters = run.game.characters;
  const auto types = HeroFilter(characters.characterConfigList).AtLeastBaseRarity(Rarity::Epic).Get();
  if (types.empty()) return HeroList();  // the way through the node stays open
  const auto roll = [&] { return std::vector{RollCandidates(run, node, types)}; };
  const Waves waves = ToWaves(GetOrRollWaves(run, node, roll), characters);
  if (waves.empty()) return std::nullopt;
  HeroList heroes;
  for (const HeroConfigAndDb& each : waves.front()) {
    heroes.push_back(std::make_shared<HeroData>(each.CreateHeroData(run.game.random)));
  }
  return heroes;
}

bool Recruit(const LabyrinthRun& run, const FloorNode& node, const HeroList& chosen) {
  LabyrinthRun::Claim claim = run.MakeClaim(node);
  for (const HeroRef& hero : chosen) claim.labyrinthRewardContainer->heroRewards.push_back(*hero);
  return run.Enter(node, std::move(claim));
}

// ---- items

static bool Owns(const LabyrinthRun& run, InventoryItemType item) {
  return run.game.db.Live().inventory.currencies.GetItem(item) > 0;
}

HeroList GetHeroesBelowFullHealth(const LabyrinthRun& run) {
  return WhoseHealth([](float health) { return health < 1; }, run.heroes.GetAvailableHeroes(run.Id()), run);
}

bool UsePhoenixAsh(const LabyrinthRun& run) {
  const std::vector<HeroStateData> healed = Healed(run, GetHeroesBelowFullHealth(run), 1);
  if (!Owns(run, InventoryItemType::PhoenixAsh) || healed.empty()) return false;
  return StoreHealing(run, healed, [&run](std::vector<HeroStateData> first) {
    return run.game.db.ApplyTransaction(LabyrinthUsePhoenixAshTransaction{run.Id(), std::move(first)});
  });
}

bool UseSpyGlass(const LabyrinthRun& run) {
  return Owns(run, InventoryItemType::SpyGlass) && !run.Stored().floor.usedSpyGlass &&
         run.game.db.ApplyTransaction(LabyrinthUseSpyGlassTransaction{run.Id()});
}

}  // namespace morvane::rules
