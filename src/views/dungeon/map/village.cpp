#include "views/dungeon/map/village.h"

#include "views/common/hud/navigation.h"

namespace morvane::views {

// ---- labels

void VillageLabel::Show(const std::string& name, const std::string& highlightContext) {
  text_->SetText(name);
  highlight_->SetContext(highlightContext);
}

void VillageLabel::ShowLock(bool isLocked, const Dungeon* key) {
  locked_->SetActive(isLocked);
  lockedText_->Object().SetActive(key);
  if (key) lockedText_->SetText(key->number);
}

void VillageLabel::Serialize(Archive& ar) {
  WorldLabel::Serialize(ar);
  ar("text", text_);
  ar("lockedText", lockedText_);
  ar("highlight", highlight_);
  ar("locked", locked_);
}

// ---- buildings

void VillageClickable::Awake() {
  Listen(clickableInfo_->Clicked, [this] { Tap(); });
  clickableInfo_->element.OverrideInterfaceId(Object().name);
  if (auto* languages = LanguageManager::Instance()) Listen(languages->LanguageChanged, [this] { label_.TakeDown(); });
}

void VillageClickable::Update() {
  if (!label_.Hang(villageLabel_, Object())) return;
  const Dungeon* key = CanOpen(link_) ? FindKey() : nullptr;
  const bool isLocked = key || !CanOpen(link_);
  building_->grey = isLocked ? 1 - lockedSaturation_ : 0;
  label_->Show(labelText_.LocalizedText(), highlightContext_);
  label_->ShowLock(isLocked, key);
}

// The dungeon that has to be open first, while it is not.
const Dungeon* VillageClickable::FindKey() const {
  Dungeons& game = *Dungeons::Instance();
  const bool wasThere = link_ == ScreenLink::Labyrinth && game.db.Live().labyrinth.AnyStarted();
  const Dungeon* dungeon = wasThere ? nullptr : game.Find(requiredLocation_, requiredDungeon_);
  return dungeon && !dungeon->IsUnlocked() ? dungeon : nullptr;
}

void VillageClickable::Tap() {
  if (SimpleCamera* camera = SimpleCamera::Instance()) camera->SetTargetPosition(Object().WorldPlace().position);
  Open(link_);
}

void VillageClickable::Serialize(Archive& ar) {
  ar("labelText", labelText_);
  ar("clickableInfo", clickableInfo_);
  ar("link", link_);
  ar("requiredLocation", requiredLocation_);
  ar("requiredDungeon", requiredDungeon_);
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

void VillageScreen::OnShow(bool) { SelectInNavigation(NavState::Village); }

}  // namespace morvane::views
