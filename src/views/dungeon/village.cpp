#include "views/dungeon/village.h"

#include "views/common/navigation.h"

namespace morvane::views {

// ---- labels

void VillageLabel::Show(const std::string& name, const std::string& highlightContext, bool isLocked) {
  text_->SetText(name);
  highlight_->SetContext(highlightContext);
  locked_->SetActive(isLocked);
}

void VillageLabel::Serialize(Archive& ar) {
  WorldLabel::Serialize(ar);
  ar("text", text_);
  ar("highlight", highlight_);
  ar("locked", locked_);
}

// ---- buildings

void VillageClickable::Awake() {
  tapped_ = clickableInfo_->Clicked.Connect([this] { Tap(); });
  clickableInfo_->element.OverrideInterfaceId(Object().name);
  if (auto* languages = LanguageManager::Instance()) {
    languageChanged_ = languages->LanguageChanged.Connect([this] { label_.TakeDown(); });
  }
}

void VillageClickable::Update() {
  if (!label_.Hang(villageLabel_, Object())) return;
  const bool isLocked = !CanOpen(link_);
  building_->grey = isLocked ? 1 - lockedSaturation_ : 0;
  label_->Show(labelText_.LocalizedText(), highlightContext_, isLocked);
}

void VillageClickable::Tap() {
  if (SimpleCamera* camera = SimpleCamera::Instance()) camera->SetTargetPosition(Object().WorldPlace().position);
  Open(link_);
}

void VillageClickable::Serialize(Archive& ar) {
  ar("labelText", labelText_);
  ar("clickableInfo", clickableInfo_);
  ar("link", link_);
  ar("highlightContext", highlightContext_);
  ar("building", building_);
  ar("lockedSaturation", lockedSaturation_);
  ar("villageLabel", villageLabel_);
}

// ---- the village

std::optional<glm::vec3> VillageContext::PlaceOf(ScreenLink building) const {
  std::optional<glm::vec3> place;
  for (const Part<VillageClickable>& each : buildings_) {
    if (building != ScreenLink::None && each->Link() == building) place = each->Object().WorldPlace().position;
  }
  return place;
}

void VillageContext::Serialize(Archive& ar) {
  ar("cameraConfig", cameraConfig_);
  ar("buildings", buildings_);
}

void VillageScreen::OnShow(bool) { SelectInNavigation(NavState::Village); }

}  // namespace morvane::views
