#include "views/settings/consent/consent_screens.h"

#include "ui/controls/button.h"
#include "ui/screens/screen_controller.h"
#include "views/settings/openers.h"

namespace morvane::views {

using FlowState = Consent::FlowState;

static void LetChoose(DSGVOManager_v2& consent) {
  Menu().PushScreen(TheSettingsConfig().consentChoicesScreen, {}, [&consent](ConsentChoices chosen) {
    if (chosen.back) return AskForConsent(consent);
    consent.AcceptDSGVO(chosen.personalAds, chosen.analytics, chosen.overAge16);
  });
}

void AskForConsent(DSGVOManager_v2& consent) {
  Menu().PushScreen(TheSettingsConfig().consentScreen, {},
                    [&consent](bool allowsAll) { allowsAll ? consent.AcceptAllDSGVO() : LetChoose(consent); });
}

// ---- everything at once

void DSGVOScreen_v2::OnShow(bool firstTime) {
  if (!firstTime) return;
  Listen(acceptButton_->Clicked, [this] { Close(true); });
  Listen(manageData_->Clicked, [this] { Close(false); });
}

void DSGVOScreen_v2::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("acceptButton", acceptButton_);
  ar("manageData", manageData_);
}

// ---- one thing after the other

void DSGVOManageScreen_v2::OnShow(bool firstTime) {
  if (!firstTime) return;
  Consent& consent = *DSGVOManager_v2::Instance();
  Listen(overAge16_->Toggled, [this](bool isOver16) {
    accept_->SetState(isOver16);
    ageHint_->SetActive(false);
  });
  personalAds_->SetState(consent.acceptedPersonalAds);
  analytics_->SetState(consent.acceptedAnalytics);
  overAge16_->SetState(consent.acceptedAge);
  Listen(accept_->Clicked, [this] { OnAcceptClicked(); });
  Listen(accept_->DisabledClicked, [this] { ageHint_->SetActive(true); });
  Listen(back_->Clicked, [this] { OnDefaultCloseAction(); });
  Listen(infoPersonalAds_->Clicked, [&] { ShowInfo(infoPersonalScreen_, *personalAds_, consent.moreInfoPersonalAds); });
  Listen(infoAnalytics_->Clicked, [&] { ShowInfo(infoAnalyticsScreen_, *analytics_, consent.moreInfoAnalytics); });
}

void DSGVOManageScreen_v2::OnAcceptClicked() { personalAds_->State() ? ConfirmAccept() : ConfirmDeclinePersonal(); }

// The box asks whether he would allow them after all.
void DSGVOManageScreen_v2::ConfirmDeclinePersonal() {
  Controller().PushScreen(confirmDeclinePersonalScreen_, {}, [this](ScreenResult answer) {
    DSGVOManager_v2::Instance()->areYouSurePersonalAds = answer == ScreenResult::Yes  ? FlowState::Accept
                                                         : answer == ScreenResult::No ? FlowState::Decline
                                                                                      : FlowState::Back;
    if (answer == ScreenResult::Yes) personalAds_->SetState(true);
    if (answer != ScreenResult::Back) ConfirmAccept();
  });
}

void DSGVOManageScreen_v2::ConfirmAccept() {
  Close({.personalAds = personalAds_->State(), .analytics = analytics_->State(), .overAge16 = overAge16_->State()});
}

void DSGVOManageScreen_v2::ShowInfo(TemplateRef<YesNoMessageBox> box, SliderToggleButton& toggle, FlowState& answered) {
  Controller().PushScreen(box, {}, [&toggle, &answered](ScreenResult answer) {
    answered = answer == ScreenResult::Yes ? FlowState::Accept : FlowState::Decline;
    if (answer == ScreenResult::Yes) toggle.SetState(true);
  });
}

void DSGVOManageScreen_v2::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("personalAds", personalAds_);
  ar("analytics", analytics_);
  ar("overAge16", overAge16_);
  ar("accept", accept_);
  ar("back", back_);
  ar("infoPersonalAds", infoPersonalAds_);
  ar("infoAnalytics", infoAnalytics_);
  ar("ageHint", ageHint_);
  ar("confirmDeclinePersonalScreen", confirmDeclinePersonalScreen_);
  ar("infoPersonalScreen", infoPersonalScreen_);
  ar("infoAnalyticsScreen", infoAnalyticsScreen_);
}

}  // namespace morvane::views
