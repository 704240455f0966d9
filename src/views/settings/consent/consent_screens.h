#pragma once
// The question before the first game: the player allows everything at once, or chooses one thing after the other.
#include "services/platform/consent/consent.h"
#include "ui/controls/slider_toggle.h"
#include "ui/screens/yes_no_message_box.h"

namespace morvane::views {

// Leads from one screen to the other until he has answered. The manager says `accepted` then.
void AskForConsent(DSGVOManager_v2& consent);

// Answers true for "everything", false for "let me choose".
class DSGVOScreen_v2 final : public CloseableScreen<IScreen::Config, bool> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnDefaultCloseAction() override {}  // there is nowhere to go back to

  Part<StatefulButton> acceptButton_, manageData_;
};

struct ConsentChoices {
  bool back = false;
  bool personalAds = false, analytics = false, overAge16 = false;
};

class DSGVOManageScreen_v2 final : public CloseableScreen<IScreen::Config, ConsentChoices> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnDefaultCloseAction() override { Close({.back = true}); }
  void OnAcceptClicked();
  void ConfirmDeclinePersonal();
  void ConfirmAccept();
  void ShowInfo(TemplateRef<YesNoMessageBox> box, SliderToggleButton& toggle, Consent::FlowState& answered);

  Part<SliderToggleButton> personalAds_, analytics_, overAge16_;
  Part<StatefulButton> accept_, back_, infoPersonalAds_, infoAnalytics_;
  Part<SceneObject> ageHint_;  // says why it cannot be accepted
  TemplateRef<YesNoMessageBox> confirmDeclinePersonalScreen_, infoPersonalScreen_, infoAnalyticsScreen_;
};

}  // namespace morvane::views
