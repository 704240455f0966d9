#pragma once
// Videos for rewards: the button that plays one, the box that offers one, and the card that gives a boost for one.
// While no video is ready the button waits, and shows that. Whoever has paid to see none is rewarded at once.
//
//   Listen(videoAdButton_->OnAdResult, [this] { PayReward(); });
#include <optional>
#include <string>

#include "foundation/content/part.h"
#include "gamestate/records/inventory.h"
#include "gamestate/tables/premium_products.h"
#include "ui/controls/localizable_text.h"
#include "ui/screens/screen.h"
#include "views/common/countdown.h"

namespace morvane::views {

class VideoAdButton final : public Component {
 public:
  // The player has earned what he was promised.
  Signal<> OnAdResult;

  static bool HasNoAds();  // the player has paid to see none
  // Whether there is a video, or none is needed.
  static bool IsReady();

  void SetPlacementId(std::string placement) { placementId_ = std::move(placement); }
  void OverrideState(bool canBeUsed) { canBeUsed_ = canBeUsed; }  // the owner has something to give
  // When off, closing the owner is not reported as the refusal of a video.
  void SetDismissTrackingActive(bool active) { tracksDismissal_ = active; }

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void OnEnable() override;
  void Update() override;
  void OnDisable() override;
  void ShowState();
  void Play();
  void OnWatched();
  float GetLatency() const;

  std::string placementId_;
  Part<StatefulButton> adButton_;
  Part<SceneObject> loadingSpinner_, glowObject_;
  Part<SceneObject> adsIcon_, watchVideoAdText_, noAdsIcon_, watchVideoNoAdText_;
  bool canBeUsed_ = true;
  bool tracksDismissal_ = true;
  bool wasWatched_ = false;
  bool isAnnounced_ = false;  // not before its first frame: its owner may give it another placement
  double shownAt_ = 0;        // by the steady clock
  std::optional<double> availableAt_;
};

enum class VideoAdResult : int32_t { Dismissed, Watched };
struct VideoAdConfig {
  std::string overridePlacementId;  // empty: that of the button
  std::string descValue;
  std::string valueText;
};
class VideoAdMessageBox final : public CloseableScreen<VideoAdConfig, VideoAdResult> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void Update() override;
  Part<LocalizableText> descText_, noAdsDescText_, valueText_;
  Part<VideoAdButton> videoAdButton_;
  Part<StatefulButton> cancelButton_;
};

// A boost that lasts for a while, such as the shield of the heroes.
class VideoAdSimpleBoostCard final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;

  GlobalBoostType globalBoostType_ = GlobalBoostType::Unknown;
  Part<SceneObject> activeContainer_, inActiveContainer_;
  Part<VideoAdButton> button_;
  Part<Countdown> durationText_;
};

// Leads to the product that gives a boost for good, such as no more videos. It is gone when the player has that boost.
class PermanentBoostBanner final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;

  PremiumBoostType boost_ = PremiumBoostType::NoAds;
  Part<StatefulButton> button_;
};

}  // namespace morvane::views
