#pragma once
// A desktop has no advertising networks. The one video there is, is an interlude of our own theatre, which loads, fails
// and reports as any other would.
#include "services/platform/ads/mediation_sdk.h"
#include "services/platform/delayed_calls.h"

namespace morvane::services {

class HouseAds final : public MediationSdk {
 public:
  explicit HouseAds(DelayedCalls& later) : later_(later) {}

  // ---- for the view that plays the interlude; without one it cannot be shown
  Signal<> InterludeWanted;
  void OnWatchedToTheEnd();
  void OnClosed();

  // Without it every load fails, as with a network that has nothing to show.
  void SetStocked(bool isStocked);

  std::string Name() const override { return "house"; }
  void Initialize(const std::string&, std::function<void()> done) override { done(); }
  void Load(AdFormat format, const std::string& adUnit) override;
  bool IsReady(AdFormat format, const std::string&) const override { return format == AdFormat::Rewarded && isLoaded_; }
  void Show(AdFormat format, const std::string& adUnit) override;

  // It is the same for everybody, so it needs to know nothing about the player.
  void SetUserId(const std::string&) override {}
  void SetHasUserConsent(bool) override {}
  void SetIsAgeRestrictedUser(bool) override {}
  void SetDoNotSell(bool) override {}
  void SetDataProcessingOptions(const DataProcessingOptions&) override {}
  void HideBanner(const std::string&) override {}
  void ShowMediationDebugger() override {}

 private:
  void Tell(AdEvent::Kind kind, const std::string& text = {}) const;

  DelayedCalls& later_;
  std::string adUnit_;  // of the one that was loaded
  bool isStocked_ = true;
  bool isLoaded_ = false;
};

}  // namespace morvane::services
