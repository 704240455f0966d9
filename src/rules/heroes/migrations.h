#pragma once
// Repairs of games that began with an older version. Each is done once; the boot looks after them, unless something
// else is said. `DoMigration` answers false when it was refused: the next start tries again.
#include "gamestate/transaction_db_manager.h"
#include "rules/heroes/characters.h"

namespace morvane::rules {

// Up to 0.16: heroes could be less rare than their kind.
namespace HeroMigration_v0_17_0 {
bool ShouldMigrate(const GameDatabase& db);
[[nodiscard]] bool DoMigration(TransactionDBManager& db, const Characters& characters);
}  // namespace HeroMigration_v0_17_0

// Up to 0.24.1: quests gave no upgrade material. A tutorial pays what is owed.
namespace GearMigration_v0_24_1 {
inline constexpr const char* kGearMigrationId = "GearMigration_Quests";
bool ShouldMigrate(const GameDatabase& db);
}  // namespace GearMigration_v0_24_1

// Up to 0.28.0: enchantments kept their effect, now they keep the step.
namespace GearMigration_v0_29_0 {
bool ShouldMigrate(const GameDatabase& db);
[[nodiscard]] bool DoMigration(TransactionDBManager& db);
}  // namespace GearMigration_v0_29_0

}  // namespace morvane::rules
