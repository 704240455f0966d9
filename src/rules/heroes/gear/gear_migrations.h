#pragma once
// Repairs of games that began with an older version. Each is done once.
#include "gamestate/transaction_db_manager.h"

namespace morvane::rules {

// Up to 0.24.1: quests gave no upgrade material. A tutorial pays what is owed.
namespace GearMigration_v0_24_1 {
inline constexpr const char* kGearMigrationId = "GearMigration_Quests";
bool ShouldMigrate(const GameDatabase& db);
}  // namespace GearMigration_v0_24_1

// Up to 0.28.0: enchantments kept their effect, now they keep the step. The boot mends them.
namespace GearMigration_v0_29_0 {
inline constexpr const char* kGearMigrationId = "GearMigration_AttributeRework";
bool ShouldMigrate(const GameDatabase& db);
bool DoMigration(TransactionDBManager& db);  // false when it was refused; the next start tries again
}  // namespace GearMigration_v0_29_0

}  // namespace morvane::rules
