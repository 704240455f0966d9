#include "views/modes/village/hunt/hunt_screen.h"

#include "views/common/hud/navigation.h"

namespace morvane::views {

HuntMode HuntOf(const VillageSiegeHuntModeConfig& mode) { return HuntMode(Rules(), mode, *HuntMemory::Instance()); }

void ShowPrey(Lineup& lineup, const VillageSiegeHuntModeConfig& mode) {
  lineup.SetScenery(mode.picture);
  lineup.Show(mode.huntEncounters->GetBalance(0).GetHeroFilter().Get());
}

// ---- the days

void WeekDayTimingPreview::Show(const WeekDayTiming& days) const {
  mon->SetActive(days.mon);
  tue->SetActive(days.tue);
  wed->SetActive(days.wed);
  thu->SetActive(days.thu);
  fri->SetActive(days.fri);
  sat->SetActive(days.sat);
  sun->SetActive(days.sun);
}

void WeekDayTimingPreview::Serialize(Archive& ar) {
  ar("mon", mon);
  ar("tue", tue);
  ar("wed", wed);
  ar("thu", thu);
  ar("fri", fri);
  ar("sat", sat);
  ar("sun", sun);
}

// ---- one hunt

void VillageSiegeHuntModePreviewUi::OnShow(const VillageSiegeHuntModeConfig& mode) {
  mode_.emplace(HuntOf(mode));
  ShowPrey(*prey_, mode);
  titleText_->SetText(mode.title.LocalizedText());
  descriptionText_->SetText(mode.description.LocalizedText());
  weekDayTimingPreview_.Show(mode.weekDayTiming);
  enterBtn_->element.OverrideInterfaceId(mode.id);
  Listen(enterBtn_->Clicked, [this] { Open(ScreenLink::HuntSelection, {.id = mode_->config.id}); });
  ShowState();
  Update();
}

void VillageSiegeHuntModePreviewUi::ShowState() {
  currentlyActive_ = mode_->IsActive();
  whileOpen_->SetActive(currentlyActive_);
  disabledBanner_->SetActive(!currentlyActive_);
}

void VillageSiegeHuntModePreviewUi::Update() {
  if (mode_->IsActive() != currentlyActive_) ShowState();
  if (!currentlyActive_) return;
  const std::optional<TimeSpan> left = mode_->EndsIn();
  modeDurationText_->Object().SetActive(left.has_value());
  if (left) modeDurationText_->Show(*left);
}

void VillageSiegeHuntModePreviewUi::Serialize(Archive& ar) {
  ar("prey", prey_);
  ar("titleText", titleText_);
  ar("descriptionText", descriptionText_);
  ar("weekDayTimingPreview", weekDayTimingPreview_);
  ar("modeDurationText", modeDurationText_);
  ar("enterBtn", enterBtn_);
  ar("whileOpen", whileOpen_);
  ar("disabledBanner", disabledBanner_);
}

// ---- all of them

void VillageSiegeHuntScreen::OnShow(bool firstTime) {
  SelectInNavigation(NavState::Village);
  if (!firstTime) return;
  for (const auto& mode : Rules().Section<VillageSiegeHuntConfig>().huntModes) {
    Templates::Instance()->Copy(previewTemplate_, *previewContainer_).OnShow(*mode);
  }
}

void VillageSiegeHuntScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("previewTemplate", previewTemplate_);
  ar("previewContainer", previewContainer_);
}

}  // namespace morvane::views
