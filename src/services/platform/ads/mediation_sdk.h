#pragma once
// What the game asks of a library that brings advertising from several networks.
#include <functional>
#include <string>
#include <vector>

#include "foundation/base/signal.h"

namespace morvane::services {

enum class AdFormat { Rewarded, Interstitial, Banner };

struct AdEvent {
  enum class Kind { Loaded, LoadFailed, Displayed, DisplayFailed, Clicked, RewardReceived, RevenuePaid, Hidden };
  Kind kind;
  std::string adUnit;
  std::string text = {};  // the error, or the reward
  std::string network = {};
  double revenue = 0;  // in US dollars
};

// Limits what one of the networks may do with the player's data.
struct DataProcessingOptions {
  std::vector<std::string> options;
  int32_t country = 0, state = 0;
};

class MediationSdk {
 public:
  virtual ~MediationSdk() = default;
  virtual std::string Name() const = 0;  // under which its revenue is reported
  virtual void Initialize(const std::string& sdkKey, std::function<void()> done) = 0;
  virtual void SetUserId(const std::string& userId) = 0;
  virtual void SetHasUserConsent(bool has) = 0;
  virtual void SetIsAgeRestrictedUser(bool is) = 0;
  virtual void SetDoNotSell(bool doNotSell) = 0;
  virtual void SetDataProcessingOptions(const DataProcessingOptions& options) = 0;

  virtual void Load(AdFormat format, const std::string& adUnit) = 0;
  virtual bool IsReady(AdFormat format, const std::string& adUnit) const = 0;
  virtual void Show(AdFormat format, const std::string& adUnit) = 0;
  virtual void HideBanner(const std::string& adUnit) = 0;
  virtual void ShowMediationDebugger() = 0;
  Signal<AdFormat, const AdEvent&> Event;  // on the main thread
};

}  // namespace morvane::services
