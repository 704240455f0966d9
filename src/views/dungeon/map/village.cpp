#include "views/dungeon/map/village.h"

#include "ui/screens/screen_controller.h"
#include "views/common/hud/navigation.h"
#include "views/dungeon/scene/close_up.h"

namespace morvane::views {

// ---- labels

void VillageLabel::Show(const std::string& name, const std::string& highlightContext) {
  text_->SetText(name);
  highlight_->SetContext(highlightContext);
}

void VillageLabel::SetLocked(const std::optional<std::string>& why) {
  locked_->SetActive(why.has_value());
  lockedText_->Object().SetActive(why.has_value());
  if (why) lockedText_->SetText(*why);
}

void VillageLabel::Serialize(Archive& ar) {
  WorldLabel::Serialize(ar);
  ar("text", text_);
  ar("lockedText", lockedText_);
  ar("highlight", highlight_);
  ar("locked", locked_);
  ar("button", button_);
}

// ---- buildings

void VillageClickable::Awake() {
  Listen(clickableInfo_->Clicked, [this] { Tap(); });
  clickableInfo_->element.OverrideInterfaceId(Object().name);
  if (auto* languages = LanguageManager::Instance()) Listen(languages->LanguageChanged, [this] { TakeLabelDown(); });
}

void VillageClickable::Update() {
  if (!label_.Hang(villageLabel_, Object())) return;
  const std::optional<std::string> lock = ScreenLinks::Instance()->WhyLocked(link_);
  building_->grey = lock ? 1 - lockedSaturation_ : 0;
  label_->Show(labelText_.LocalizedText(), highlightContext_);
  label_->SetLocked(lock);
  labelTapped_ = label_->Tapped().Connect([this] {
    if (clickableInfo_->element.TakePress()) Tap();  // for the guide, the name is the building
  });
}

void VillageClickable::TakeLabelDown() {
  labelTapped_.End();
  label_.TakeDown();
}

// An open sheet leaves the other buildings in reach: a tap on one closes it first.
void VillageClickable::Tap() {
  lastTapped_ = this;
  const auto enter = [door = Ref(this)] {
    if (!door || door.Get() != lastTapped_) return;  // while the sheet went, the player has chosen another door
    TurnTo(door->Object());
    Open(door->link_);
  };
  const IScreen* open = Menu().GetCurrentScreen();
  const bool isSheet = open && !open->Object().Get<VillageScreen>();
  isSheet ? Menu().PopScreen(*open, enter) : enter();
}

void VillageClickable::Serialize(Archive& ar) {
  ar("labelText", labelText_);
  ar("clickableInfo", clickableInfo_);
  ar("link", link_);
  ar("highlightContext", highlightContext_);
  CheckHighlightContext(ar, highlightContext_);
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

void VillageScreen::OnShow(bool firstTime) {
  SelectInNavigation(NavState::Village);
  if (!firstTime) LookBack();  // from the building that the player went into
}

}  // namespace morvane::views
