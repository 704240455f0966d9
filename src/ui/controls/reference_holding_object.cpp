#include "ui/controls/reference_holding_object.h"

#include "foundation/base/log.h"

namespace morvane::ui {

SceneObject& ReferenceHoldingObject::operator[](std::string_view name) const {
  if (SceneObject* part = Object().FindBelow(name)) return *part;
  LogPlain(LogSeverity::Error, "Missing key: " + std::string(name));
  return Object();
}

void GenericReferencedScreen::OnShow(bool firstTime) {
  if (config.show) config.show(firstTime, *references_);
}

void GenericReferencedScreen::OnHide(bool lastTime) {
  if (config.hide) config.hide(lastTime, *references_);
}

void GenericReferencedScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("references", references_);
}

}  // namespace morvane::ui
