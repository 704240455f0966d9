#include "views/account/conflict_screen.h"

#include "ui/controls/button.h"
#include "ui/screens/screen_controller.h"

namespace morvane::views {

void ConflictScreen::OnShow(bool firstTime) {
  guard_.Start(*this);
  localProductionId_->SetText(config.localAccountId);
  localProduction_->SetText(config.local.dungeonCount, config.local.areaCount);
  remoteProductionId_->SetText(config.remoteAccountId);
  remoteProduction_->SetText(Written(config.remoteAccountLogin), std::to_string(config.remote.dungeonCount),
                             std::to_string(config.remote.areaCount));
  if (!firstTime) return;
  Listen(localButton_->Clicked, [this] { Choose(ConflictAnswer::UseLocal); });
  Listen(remoteButton_->Clicked, [this] { Choose(ConflictAnswer::UseRemote); });
  Listen(logoutButton_->Clicked, [this] { Choose(ConflictAnswer::Logout); });
}

void ConflictScreen::Choose(ConflictAnswer answer) {
  if (isAsking_ || guard_.Holds(*this)) return;
  if (answer == ConflictAnswer::Logout) return Close(answer);
  isAsking_ = true;
  const auto question = answer == ConflictAnswer::UseRemote ? cloudToLocalConfirm_ : localToCloudConfirm_;
  Controller().PushScreen(question, {}, [this, answer](bool confirmed) {
    isAsking_ = false;
    if (confirmed) Close(answer);
  });
}

std::string ConflictScreen::Written(DateTime time) const {
  const auto twoDigits = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  const DateTime::Calendar at = time.ToLocal().GetCalendar();
  return dateFormat_.Filled({std::to_string(at.year), twoDigits(at.month), twoDigits(at.day),
                             twoDigits(at.hour) + ":" + twoDigits(at.minute)});
}

void ConflictScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("localProduction", localProduction_);
  ar("localProductionId", localProductionId_);
  ar("remoteProduction", remoteProduction_);
  ar("remoteProductionId", remoteProductionId_);
  ar("localButton", localButton_);
  ar("remoteButton", remoteButton_);
  ar("logoutButton", logoutButton_);
  ar("cloudToLocalConfirm", cloudToLocalConfirm_);
  ar("localToCloudConfirm", localToCloudConfirm_);
  ar("dateFormat", dateFormat_);
}

}  // namespace morvane::views
