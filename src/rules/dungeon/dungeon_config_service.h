#pragma once
// Switches of the game that the server can turn. Each is asked anew whenever it matters.
#include "foundation/ports.h"
#include "foundation/storage/settings.h"

namespace morvane::rules::DungeonConfigService {

inline bool DungeonFinishedBonusEnabled() { return RemoteValue("dungeon.completedBonus.enabled", true); }
inline bool ShowSessionBoostFx() { return RemoteValue("ui.sessionBoost.boostActivatedFx.enabled", false); }
inline bool ManuallyTriggerAbilitiesEnabled() { return BattleSettingsManager::HasManualAbilities(); }
inline bool HeroPortraitEnabled() { return RemoteValue("ui.battle.heroPortrait.enabled", false); }
inline bool ShowBeginnerBundles() { return RemoteValue("shop.bundles.enabled", true); }
inline bool ReviewEnabled() { return RemoteValue("reviews.enabled", true); }
inline bool BattleSpeedButton() { return RemoteValue("ui.battle.speedButton", true); }

}  // namespace morvane::rules::DungeonConfigService
