#pragma once
// Names under which tutorials and play tests know every part of what is on the screen: "upgrade_area.upgradeButton" is
// a part of the template that was opened, "hero_card#2" the second of several alike.
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/scene_object.h"

namespace morvane::engine {

std::string PartName(const SceneObject& part);  // without a number

std::vector<SceneObject*> FindParts(SceneObject& within, std::string_view name);  // all alike
SceneObject* FindPart(SceneObject& within, std::string_view name);                // null when it is not there

}  // namespace morvane::engine
