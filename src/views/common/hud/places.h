#pragma once
// Parts of the bars that others look for by their id: currencies fly to them, and topics that the bars do not know
// bring their own buttons along:
//
//   if (SceneObject* actions = FindPlace(kActionPlace)) Templates::Instance()->Copy(adBubble_, *actions);
#include <string_view>

#include "engine/scene/scene_object.h"

namespace morvane::views {

inline constexpr const char* kActionPlace = "hud_actions";    // at the lower left
inline constexpr const char* kMessagePlace = "hud_messages";  // at the right
inline constexpr const char* kQuestPlace = "hud_quests";      // at the left

inline constexpr const char* kCashCounter = "cash_counter";
inline constexpr const char* kGemCounter = "gem_counter";
inline constexpr const char* kNavigationBar = "navigation_bar";
inline constexpr const char* kHeroButton = "heroes_button";
inline constexpr const char* kVillageButton = "village_button";
inline constexpr const char* kShopButton = "shop_button";
inline constexpr const char* kAdventureButton = "adventure_button";
inline constexpr const char* kLabyrinthShopButton = "labyrinth_shop_button";
inline constexpr const char* kLabyrinthItemsButton = "labyrinth_items_button";

// Null when the scene has no such part.
SceneObject* FindPlace(std::string_view id);

}  // namespace morvane::views
