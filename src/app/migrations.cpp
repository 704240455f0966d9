#include "app/migrations.h"

#include "foundation/log.h"
#include "gamestate/transactions/heroes.h"
#include "rules/dungeon/migrations.h"
#include "rules/heroes/gear/gear_migrations.h"

namespace morvane::app {

// Up to 0.16: heroes could be below the rarity of their kind.
static bool MigrateRarities(const GameRules& rules, TransactionDBManager& database) {
  const GameDatabase& game = database.Live();
  const bool isOld = game.statistics.meta.InstallVersion() < std::vector<int32_t>{0, 17};
  if (!isOld || game.statistics.tutorial.ContainsId("migration_0.17.0")) return true;
  Migration_0_17_0_Transaction migration;
  for (const HeroData& hero : game.inventory.heroes.heroes) {
    const HeroConfig* kind = rules.heroes.GetType(hero);
    if (kind && hero.rarity < kind->baseRarity) migration.migrations.push_back({hero.instanceId, kind->baseRarity});
  }
  return database.ApplyTransaction(std::move(migration));
}

void Migrate(GameRules& rules, TransactionDBManager& database) {
  const auto run = [](const char* version, const auto& migrate) {
    std::string reason = "it was refused";
    try {
      if (migrate()) return;
    } catch (const std::exception& e) {
      reason = e.what();
    }
    LogPlain(LogSeverity::Error, std::string("Migration v") + version + " failed!");
    LogPlain(LogSeverity::Error, reason);
  };
  const GameDatabase& game = database.Live();
  run("0.17.0", [&] { return MigrateRarities(rules, database); });
  run("0.26.0", [&] { return !AdventureMigration::ShouldMigrate(game) || AdventureMigration::DoMigration(rules.dungeons); });
  run("0.29.0", [&] { return !GearMigration_v0_29_0::ShouldMigrate(game) || GearMigration_v0_29_0::DoMigration(database); });
}

}  // namespace morvane::app
