#pragma once
// Parts of the bars that others look for by name: currencies fly to them, and topics that the bars do not know bring
// their own buttons along:
//
//   if (SceneObject* actions = FindPlace(kActionPlace)) Templates::Instance()->Copy(adBubble_, *actions);
#include <string_view>

#include "engine/scene_object.h"

namespace morvane::views {

inline constexpr const char* kActionPlace = "dungeon_hud.actions";    // at the lower left
inline constexpr const char* kMessagePlace = "dungeon_hud.messages";  // at the upper right
inline constexpr const char* kQuestPlace = "dungeon_hud.quests";      // at the upper left

inline constexpr const char* kCashCounter = "currency_hud.cash";
inline constexpr const char* kGemCounter = "currency_hud.gems";
inline constexpr const char* kHeroButton = "main_hud.heroButton";
inline constexpr const char* kVillageButton = "main_hud.heroSiegeButton";
inline constexpr const char* kAdventureButton = "dungeon_hud.adventureButton";

// Null when the scene has no such part.
SceneObject* FindPlace(std::string_view name);

}  // namespace morvane::views
