#pragma once
// Repairs of the way through the dungeons in games that began with an older version. Each is done once.
#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

// Up to 0.25.0: the adventure map had one path. The boot carries its progress over.
namespace AdventureMigration {
inline constexpr const char* kMigrationId = "AdventureMigrationV2";
bool ShouldMigrate(const GameDatabase& db);
[[nodiscard]] bool DoMigration(GameRules& game);  // false when it was refused; the next start tries again
}  // namespace AdventureMigration

// Up to 0.24.1: quests gave no upgrade material. A tutorial pays what is owed.
namespace GearMigration_v0_24_1 {
inline constexpr const char* kGearMigrationId = "GearMigration_Quests";
bool ShouldMigrate(const GameDatabase& db);
int32_t GetMigrationMaterialReward(const GameRules& game);
RewardsContainer GetMigrationReward(const GameRules& game);
}  // namespace GearMigration_v0_24_1

}  // namespace morvane::rules
