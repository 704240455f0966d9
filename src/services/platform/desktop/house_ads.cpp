#include "services/platform/desktop/house_ads.h"

namespace morvane::services {

using enum AdEvent::Kind;

void HouseAds::SetStocked(bool isStocked) {
  isStocked_ = isStocked;
  if (!isStocked && std::exchange(isLoaded_, false)) Tell(LoadFailed, "Expired.");
}

void HouseAds::Load(AdFormat format, const std::string& adUnit) {
  later_.Soon([this, format, adUnit] {
    if (format != AdFormat::Rewarded || !isStocked_) return Event(format, {LoadFailed, adUnit, "No fill."});
    isLoaded_ = true;
    adUnit_ = adUnit;
    Event(format, {Loaded, adUnit});
  });
}

void HouseAds::Show(AdFormat format, const std::string& adUnit) {
  if (!IsReady(format, adUnit)) return Event(format, {DisplayFailed, adUnit, "Not loaded."});
  isLoaded_ = false;
  if (InterludeWanted.Empty()) return Tell(DisplayFailed, "Nothing to play.");
  InterludeWanted();
  Tell(Displayed);
  Tell(RevenuePaid);  // nobody pays for it, and that is what is reported
}

void HouseAds::OnWatchedToTheEnd() { Tell(RewardReceived, "interlude"); }
void HouseAds::OnClosed() { Tell(Hidden); }

void HouseAds::Tell(AdEvent::Kind kind, const std::string& text) const {
  Event(AdFormat::Rewarded, {kind, adUnit_, text, Name()});
}

}  // namespace morvane::services
