#include "views/common/hud/places.h"

#include "ui/guidance/ui_manager.h"

namespace morvane::views {

SceneObject* FindPlace(std::string_view id) {
  const UIManager* manager = UIManager::Instance();
  const std::vector<UiElement*> found = manager ? manager->GetUIObjects(id) : std::vector<UiElement*>();
  return found.empty() ? nullptr : &found[0]->Object();
}

}  // namespace morvane::views
