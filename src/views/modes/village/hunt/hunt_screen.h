#pragma once
// The list of the hunts: which are open today, and on which days the others are.
#include <optional>

#include "rules/modes/village/hunt/hunt.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/rows.h"
#include "ui/screens/screen.h"
#include "views/common/countdown.h"
#include "views/modes/village/lineup.h"

namespace morvane::views {

HuntMode HuntOf(const VillageSiegeHuntModeConfig& mode);
void ShowPrey(Lineup& lineup, const VillageSiegeHuntModeConfig& mode);

// A mark for each day of the week on which a hunt is open.
struct WeekDayTimingPreview {
  Part<SceneObject> mon, tue, wed, thu, fri, sat, sun;
  void Show(const WeekDayTiming& days) const;
  void Serialize(Archive& ar);
};

class VillageSiegeHuntModePreviewUi final : public Component {
 public:
  void OnShow(const VillageSiegeHuntModeConfig& mode);
  void Serialize(Archive& ar) override;

 private:
  void Update() override;
  void ShowState();

  Part<Lineup> prey_;
  Part<LocalizableText> titleText_, descriptionText_;
  WeekDayTimingPreview weekDayTimingPreview_;
  Part<Countdown> modeDurationText_;
  Part<StatefulButton> enterBtn_;
  Part<SceneObject> whileOpen_, disabledBanner_;
  std::optional<HuntMode> mode_;
  bool currentlyActive_ = false;
};

class VillageSiegeHuntScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  TemplateRef<VillageSiegeHuntModePreviewUi> previewTemplate_;
  Part<SceneObject> previewContainer_;
};

}  // namespace morvane::views
