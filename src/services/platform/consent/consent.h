#pragma once
// What the player allows to be done with his data. He is asked once, before the game starts.
#include "foundation/base/one.h"
#include "foundation/storage/archive.h"
#include "foundation/storage/files.h"

namespace morvane::services {

struct Consent {
  enum class FlowState : int32_t { None, Accept, Decline, Back };

  bool acceptedPersonalAds = false;
  bool acceptedAnalytics = false;
  bool acceptedAge = false;         // he is over 16
  bool acceptedFirstPopup = false;  // all at once, on the first screen
  bool accepted = false;            // he has answered, and the game may start
  // How he answered the three boxes. Nothing depends on it.
  FlowState areYouSurePersonalAds = FlowState::None;
  FlowState moreInfoPersonalAds = FlowState::None;
  FlowState moreInfoAnalytics = FlowState::None;

  void Serialize(Archive& ar);
};

// Only accepting saves. An answer that cannot be saved holds as long as the game runs, and is saved when it is left.
class DSGVOManager_v2 final : public Consent, public One<DSGVOManager_v2> {
 public:
  explicit DSGVOManager_v2(Files& files) : files_(files) { ReadOrResetState(); }

  void AcceptAllDSGVO();
  void AcceptDSGVO(bool personalAds, bool analytics, bool overAge16);  // throws for somebody younger
  void SaveWhatWaits();
  // For pictures and tests. Not saved: nobody has really agreed.
  void AssumeAll();

 private:
  void ReadOrResetState();
  void SaveState();

  Files& files_;
  bool waits_ = false;  // to be saved
};

}  // namespace morvane::services
