#include "tutorial/conditions/screen_conditions.h"

#include <algorithm>

#include "tutorial/runner.h"
#include "ui/guidance/ui_manager.h"
#include "ui/screens/screen_controller.h"
#include "views/heroes/roster/hero_screen.h"

namespace morvane::tutorial {

bool UIManagerCondition::Evaluate() { return Eval(comp, UIManager::Instance()->IsRegistered(interfaceId)); }

bool CurrentScreenCondition::Evaluate() {
  const ScreenController* menu = ScreenController::MenuInstance();
  const IScreen* current = menu ? menu->GetCurrentScreen() : nullptr;
  return Eval(comp, current && std::ranges::any_of(screens, [current](TemplateRef<IScreen> screen) {
                      return screen && screen.Get()->name == current->ScreenId();
                    }));
}

bool MenuCondition::Evaluate() {
  const ScreenController* menu = ScreenController::MenuInstance();
  return type == Types::ScreenCount && Eval(comp, menu ? menu->ScreenCount() : 0, intValue);
}

bool QuietMomentCondition::Evaluate() {
  const TutorialContext* runner = TutorialContext::Find();
  return runner && runner->QuietSeconds() >= seconds;
}

static const ManageHeroGear* ShownGear() { return CurrentHeroScreen() ? CurrentHeroScreen()->GearPanel() : nullptr; }

bool CanEquipGearInHeroScreen::Evaluate() { return ShownGear() && ShownGear()->HasAvailableItemForAnySlot(); }
bool HasGearEquippedInHeroScreen::Evaluate() { return ShownGear() && ShownGear()->HasAnyGearEquipped(); }

// ---- records

void UIManagerCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("comp", comp);
  ar.Main("interfaceId", interfaceId);
}

void CurrentScreenCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("comp", comp);
  ar.Main("screens", screens);
}

void MenuCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("type", type);
  ar("comp", comp);
  ar("intValue", intValue);
}

EnumNames NamesOf(MenuCondition::Types) {
  static constexpr const char* names[] = {"ScreenCount"};
  return MakeNames(names);
}

void QuietMomentCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("seconds", seconds);
}

}  // namespace morvane::tutorial
