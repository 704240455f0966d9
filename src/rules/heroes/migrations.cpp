#include "rules/heroes/migrations.h"

#include <cmath>

#include "foundation/base/log.h"
#include "foundation/base/to_int.h"
#include "foundation/build_info.h"
#include "gamestate/transactions/gear.h"
#include "gamestate/transactions/heroes.h"
#include "gamestate/transactions/progress.h"
#include "gamestate/transactions/split.h"

namespace morvane::rules {

static const Logger kLog("Migration");
static constexpr const char* kHeroMigrationId = "migration_0.17.0";
static constexpr const char* kGearMigrationId = "GearMigration_AttributeRework";

// A long migration takes several transactions, and the first of them already notes it as done. So one more note is made
// before and one after them all. Where the last is missing, the migration was cut short and is done again.
static std::string Begun(const char* migrationId) { return std::string(migrationId) + "/begun"; }
static std::string Ended(const char* migrationId) { return std::string(migrationId) + "/ended"; }

bool IsMigrationDue(const GameDatabase& db, const char* migrationId, const std::vector<int32_t>& lastVersion) {
  const auto& noted = db.statistics.tutorial;
  if (noted.ContainsId(migrationId))
    return noted.ContainsId(Begun(migrationId)) && !noted.ContainsId(Ended(migrationId));
  const std::string& installed = db.statistics.meta.installVersion.value_or("");
  if (const auto version = ParseVersion(installed)) return *version <= lastVersion;
  static bool isLogged = false;
  if (!std::exchange(isLogged, true)) kLog.Error("The install version cannot be read: " + installed);
  return false;
}

template <class Migration, class Entry>
static bool ApplyInParts(TransactionDBManager& db, const char* migrationId, const std::vector<Entry>& entries) {
  const auto parts = SplitToSend(entries);
  if (parts.size() > 1 && !db.ApplyTransaction(TutorialSetIdTransaction{Begun(migrationId)})) return false;
  for (const std::span<const Entry> part : parts) {
    if (!db.ApplyTransaction(Migration{std::vector<Entry>(part.begin(), part.end())})) return false;
  }
  return !db.Live().statistics.tutorial.ContainsId(Begun(migrationId)) ||
         db.ApplyTransaction(TutorialSetIdTransaction{Ended(migrationId)});
}

// ---- heroes

bool HeroMigration_v0_17_0::ShouldMigrate(const GameDatabase& db) {
  return IsMigrationDue(db, kHeroMigrationId, {0, 16, INT32_MAX});
}
bool HeroMigration_v0_17_0::DoMigration(TransactionDBManager& db, const Characters& characters) {
  Migration_0_17_0_Transaction migration;
  for (const HeroData& hero : db.Live().inventory.heroes.heroes) {
    const HeroConfig* type = characters.Find(hero.heroId);
    if (type && hero.rarity < type->baseRarity) migration.migrations.push_back({hero.id, type->baseRarity});
  }
  return ApplyInParts<Migration_0_17_0_Transaction>(db, kHeroMigrationId, migration.migrations);
}

// ---- gear

bool GearMigration_v0_29_0::ShouldMigrate(const GameDatabase& db) {
  return IsMigrationDue(db, kGearMigrationId, {0, 28, 0});
}

// The step that gives the old effect. An attribute that is not in the table begins with the least effect.
static int32_t StepOf(const GearEnchantmentData& enchantment) {
  struct Row {
    HeroAttributeType type;
    double minimum;
    double stepSize;
  };
  static constexpr Row kAttributeToMinStep[] = {
      {HeroAttributeType::AttackDamageMultiplier, 0.01, 0.001},
      {HeroAttributeType::AttackSpeedDivisor, 0.01, 0.001},
      {HeroAttributeType::CriticalChance, 0.005, 0.0005},
      {HeroAttributeType::CriticalDamageMultiplier, 0.1, 0.01},
      {HeroAttributeType::Dodge, 0.01, 0.001},
      {HeroAttributeType::LifeSteal, 0.01, 0.001},
      {HeroAttributeType::MovementSpeedMultiplier, 0.05, 0.005},
      {HeroAttributeType::ResMagicDmgMultiplier, 0.01, 0.001},
      {HeroAttributeType::ResPhysDmgMultiplier, 0.01, 0.001},
  };
  for (const Row& row : kAttributeToMinStep) {
    if (row.type == enchantment.type) return ToInt(std::nearbyint((enchantment.effect - row.minimum) / row.stepSize));
  }
  return 0;
}

bool GearMigration_v0_29_0::DoMigration(TransactionDBManager& db) {
  GearMigrationV2Transaction migration;
  for (const GearData& gear : db.Live().inventory.gear.gearDataList) {
    if (!gear.IsEnchanted()) continue;
    auto& entry = migration.migrationList.emplace_back(gear.instanceId, gear.enchantments);
    for (GearEnchantmentData& enchantment : entry.enchantments) enchantment.step = StepOf(enchantment);
  }
  return ApplyInParts<GearMigrationV2Transaction>(db, kGearMigrationId, migration.migrationList);
}

}  // namespace morvane::rules
