#include "services/platform/consent/consent.h"

#include <stdexcept>

#include "foundation/base/log.h"
#include "foundation/storage/binary_archive.h"
#include "foundation/storage/hashed_file.h"

namespace morvane::services {

static constexpr const char* kTag = "DSGVOManager_v2";
static constexpr const char* kFileName = "dsgvo";

void DSGVOManager_v2::AssumeAll() {
  accepted = acceptedPersonalAds = acceptedAnalytics = acceptedAge = acceptedFirstPopup = true;
  waits_ = false;
}

void DSGVOManager_v2::AcceptAllDSGVO() {
  AssumeAll();
  SaveState();
}

void DSGVOManager_v2::AcceptDSGVO(bool personalAds, bool analytics, bool overAge16) {
  if (!overAge16) throw std::logic_error("Cannot accept when age is not over 16!");
  acceptedPersonalAds = personalAds;
  acceptedAnalytics = analytics;
  acceptedFirstPopup = false;
  accepted = acceptedAge = true;
  SaveState();
}

void DSGVOManager_v2::ReadOrResetState() {
  const std::optional<std::string> bytes = LoadSecure(files_, kFileName);
  if (!bytes) return SaveState();
  Consent stored;
  if (FromBytes(*bytes, stored)) static_cast<Consent&>(*this) = stored;
}

void DSGVOManager_v2::SaveState() {
  waits_ = !SaveSecure(files_, kFileName, ToBytes<Consent>(*this));
  if (waits_) Logger(kTag).Error("Could not save the consent.");
}

void DSGVOManager_v2::SaveWhatWaits() {
  if (waits_) SaveState();
}

void Consent::Serialize(Archive& ar) {
  if (!ar.Version(1, kTag)) return;
  ar("acceptedPersonalAds", acceptedPersonalAds);
  ar("acceptedAnalytics", acceptedAnalytics);
  ar("acceptedAge", acceptedAge);
  ar("acceptedFirstPopup", acceptedFirstPopup);
  ar("accepted", accepted);
  ar("areYouSurePersonalAds", areYouSurePersonalAds);
  ar("moreInfoPersonalAds", moreInfoPersonalAds);
  ar("moreInfoAnalytics", moreInfoAnalytics);
}

}  // namespace morvane::services
