#include "rules/modes/labyrinth/run/battles.h"

#include <algorithm>

#include "foundation/base/log.h"
#include "foundation/content/problems.h"
#include "foundation/ports.h"
#include "rules/battle/config/hero_filter.h"
#include "rules/heroes/gear/gear_drops.h"
#include "rules/modes/labyrinth/run/support.h"

namespace morvane::rules {

// ---- who waits there

namespace {

struct Recipe {
  size_t waves = 0;
  std::vector<AssetRef<HeroConfig>> types;
  Rarity minimumBaseRarity = Rarity::Common;
};

}  // namespace

static Recipe RecipeOf(LabyrinthEnemies enemies, const Characters& characters) {
  using enum FilterOptionTag;
  static constexpr FilterOptionTag kThief[] = {LabyrinthThief};
  static constexpr FilterOptionTag kNever[] = {LabyrinthBoss, TutorialEnemy};
  const auto ordinary = [](HeroConfigList types) { return HeroFilter(types).WithoutTag(kNever).WithoutTag(kThief); };
  switch (enemies) {
    case LabyrinthEnemies::Guards: return {3, ordinary(characters.enemyConfigList).Get()};
    case LabyrinthEnemies::Champions:
      return {1, ordinary(characters.characterConfigList).AtLeastBaseRarity(Rarity::Rare).Get(), Rarity::Rare};
    case LabyrinthEnemies::Thieves:
      return {1, HeroFilter(characters.enemyConfigList).WithoutTag(kNever).WithAnyTag(kThief).Get()};
    default: return {};
  }
}

static BattleEnemyWave RollBoss(const LabyrinthRun& run, const NodeDifficulty& difficulty) {
  const LabyrinthBattleConfig& config = *run.config.battleConfig;
  const AssetRef<HeroConfig>& boss = run.Floor().bossConfig;
  const Rarity rarity = std::max(Rarity::Epic, config.GetEnemyFusionRarity(difficulty, run.game.random));
  return {{GenerateEnemy(boss->classType, boss->baseRarity, rarity, config.GetEnemyLevel(difficulty), true, {&boss, 1},
                         run.game.random)}};
}

static std::vector<BattleEnemyWave> RollEnemies(const LabyrinthRun& run, const FloorNode& node) {
  const NodeDifficulty difficulty = run.DifficultyOf(node);
  const LabyrinthEnemies enemies = run.KindOf<LabyrinthBattleNodeConfig>(node)->enemies;
  if (enemies == LabyrinthEnemies::Boss && run.Floor().bossConfig) return {RollBoss(run, difficulty)};
  const Recipe recipe = RecipeOf(enemies, run.game.characters);
  std::vector<BattleEnemyWave> waves;
  while (waves.size() < recipe.waves && !recipe.types.empty()) {
    waves.push_back(
        run.config.battleConfig->GenerateWave(difficulty, recipe.types, recipe.minimumBaseRarity, run.game.random));
  }
  return waves;
}

// A wave of which the content knows nobody any more is rolled anew.
std::vector<BattleEnemyWave> GetOrRollWaves(const LabyrinthRun& run, const FloorNode& node,
                                            const std::function<std::vector<BattleEnemyWave>()>& roll) {
  const auto isLeft = [&](const BattleEnemyWave& wave) {
    return std::ranges::any_of(wave.data, [&](const auto& each) { return run.game.characters.Find(each.heroId); });
  };
  const std::vector<BattleEnemyWave>& stored = run.Stored().floor.GetNode(node.id).waves;
  if (!stored.empty() && std::ranges::all_of(stored, isLeft)) return stored;
  std::vector<BattleEnemyWave> waves = roll();
  if (waves.empty()) {
    Logger("Labyrinth").Warn("Nobody waits at the node " + node.id + ".");
    return {};
  }
  for (size_t i = 0; i < std::min(waves.size(), stored.size()); ++i) {
    if (isLeft(stored[i])) waves[i] = stored[i];
  }
  if (!run.game.db.ApplyTransaction(LabyrinthNodeInfoSetBattleTransaction{run.Id(), node.id, waves})) return {};
  return waves;
}

// ---- what it pays

static RewardsContainer GetReward(const LabyrinthRun& run, const FloorNode& node, const Waves& waves) {
  const auto& kind = *run.KindOf<LabyrinthBattleNodeConfig>(node);
  RewardsContainer rewards;
  const double xp = GetXpReward(run.game, AverageLevel(waves), false) * kind.baseXpRewardModifier;
  if (xp > 0) rewards.AddCurrency(run.game.db.Live(), InventoryCurrencyType::XP, xp);
  if (kind.ancientCoinReward > 0) rewards.AddReward(ItemAmount{InventoryItemType::AncientCoin, kind.ancientCoinReward});
  const double gold = run.game.Section<GearDropConfig>().GetGoldDrop(waves);
  rewards.AddReward(ItemAmount{InventoryItemType::Gold, ToInt(gold * double{kind.goldFactor})});
  return rewards;
}

std::shared_ptr<const LabyrinthBattle> PrepareBattle(const LabyrinthRun& run, const FloorNode& node) {
  if (!run.KindOf<LabyrinthBattleNodeConfig>(node)) return nullptr;
  Waves waves = ToWaves(GetOrRollWaves(run, node, [&] { return RollEnemies(run, node); }), run.game.characters);
  if (waves.empty()) return nullptr;
  auto prepared = std::make_shared<LabyrinthBattle>(run, node);
  prepared->rewards = GetReward(run, node, waves);
  prepared->waves = std::move(waves);
  return prepared;
}

// ---- the battle

Waves LabyrinthBattle::RemainingWaves() const {
  Waves remaining = waves;
  RemoveClearedWaves(remaining, run.Stored().heroStateInfo);
  return remaining;
}

std::vector<const AbstractBattleModifierConfig*> LabyrinthBattle::Modifiers() const {
  std::vector<const AbstractBattleModifierConfig*> modifiers;
  for (const LabyrinthArtifactConfig* artifact : run.Artifacts()) {
    for (const auto& modifier : artifact->battleModifiers) modifiers.push_back(modifier.Get());
  }
  return modifiers;
}

bool LabyrinthBattle::CanRetry() const { return !HaveAllFallen(run); }

void LabyrinthBattle::Track(const std::string& what, float value) const {
  TrackEvent("labyrinthBattle/" + std::to_string(run.Stored().floor.floorNumber) + "/" + what, value);
}

void LabyrinthBattle::OnFormationSelected(const std::vector<std::string>& formation) const {
  (void)run.game.db.ApplyTransaction(LabyrinthHeroFormationSet(run.Id(), formation));
}

bool LabyrinthBattle::OnStart() const {
  Track(nodeId + "/start");
  return true;
}

bool LabyrinthBattle::OnHealthResult(const std::vector<HeroStateData>& states) const {
  if (!run.game.db.ApplyTransaction(LabyrinthHeroHealthSetTransaction{run.Id(), states})) return false;
  const auto died = std::ranges::count_if(run.heroes.GetAvailableHeroes(run.Id()),
                                          [&](const HeroRef& hero) { return IsDead(states, hero->id); });
  if (died > 0) Track("heroDied", static_cast<float>(died));
  return true;
}

bool LabyrinthBattle::OnWon() const {
  RewardsContainer granted = *rewards;
  granted.ReapplyBalance(run.game.db.Live());  // the player may have earned something meanwhile
  if (!run.game.db.ApplyTransaction(LabyrinthNodeCurrentClearBattleTransaction{run.Id(), nodeId, granted})) {
    return false;
  }
  Track(nodeId + "/won");
  return true;
}

// ---- content

void CheckLabyrinthEnemies(const MainConfig& config, Problems& problems) {
  const LabyrinthConfig* labyrinth = config.Find<LabyrinthConfig>();
  if (!labyrinth) return;
  const Characters& characters = config.Get<Characters>();
  const bool hasHelpers = !HeroFilter(characters.characterConfigList).AtLeastBaseRarity(Rarity::Epic).Get().empty();
  for (const auto& kind : labyrinth->nodeConfigs) {
    const auto* battle = dynamic_cast<const LabyrinthBattleNodeConfig*>(kind.Get());
    const bool isRolled = battle && battle->enemies != LabyrinthEnemies::Boss;  // each floor names its boss
    const bool isDeserted = (isRolled && RecipeOf(battle->enemies, characters).types.empty()) ||
                            (dynamic_cast<const LabyrinthSupportHeroConfig*>(kind.Get()) && !hasHelpers);
    if (isDeserted) problems.AddAt(kind->name, 0, "", "nobody can appear here");
  }
}

}  // namespace morvane::rules
