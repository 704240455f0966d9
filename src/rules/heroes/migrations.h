#pragma once
// Repairs of heroes and gear in games that began with an older version. Each is done once, by the boot. `DoMigration`
// answers false when it was refused: the next start tries again.
#include "gamestate/database/transaction_db_manager.h"
#include "rules/heroes/characters.h"

namespace morvane::rules {

// For every `ShouldMigrate`: whether the game began with that version or an older one, and the repair is not yet noted
// as done. An unreadable install version asks for no repair.
bool IsMigrationDue(const GameDatabase& db, const char* migrationId, const std::vector<int32_t>& lastVersion);

// Up to 0.16: heroes could be less rare than their kind.
namespace HeroMigration_v0_17_0 {
bool ShouldMigrate(const GameDatabase& db);
[[nodiscard]] bool DoMigration(TransactionDBManager& db, const Characters& characters);
}  // namespace HeroMigration_v0_17_0

// Up to 0.28.0: enchantments kept their effect, now they keep the step.
namespace GearMigration_v0_29_0 {
bool ShouldMigrate(const GameDatabase& db);
[[nodiscard]] bool DoMigration(TransactionDBManager& db);
}  // namespace GearMigration_v0_29_0

}  // namespace morvane::rules
