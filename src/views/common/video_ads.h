#pragma once
// Rewarded videos: the button that plays one, the box that offers one, and the card that sells a boost for one before a
// battle. While no video is ready none of them offers any. Who has paid to see no videos is rewarded at once.
//
//   Listen(videoAdButton_->OnAdResult, [this] { PayReward(); });
#include <string>

#include "engine/image.h"
#include "foundation/clock.h"
#include "foundation/part.h"
#include "gamestate/inventory.h"
#include "ui/localizable_text.h"
#include "ui/screen.h"

namespace morvane::views {

class VideoAdButton final : public Component {
 public:
  // The player has earned what he was promised.
  Signal<> OnAdResult;

  void SetPlacementId(std::string placement) { placementId_ = std::move(placement); }
  // Whether the owner has something to give.
  void OverrideState(bool canBeUsed) { overrideState_ = canBeUsed; }
  // Off: closing the owner does not count as a refusal.
  void SetDismissTrackingActive(bool active) { tracksDismissal_ = active; }

  // It can be used, or could as soon as there is a video.
  static bool HasNoAds();
  static bool IsVideoReady();

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void OnEnable() override;
  void Update() override;
  void OnDisable() override;
  void Play();
  float GetLatency() const;

  std::string placementId_;
  Part<StatefulButton> adButton_;
  Part<SceneObject> adsIcon_, noAdsIcon_;
  bool overrideState_ = true;
  bool tracksDismissal_ = true;
  bool wasWatched_ = false;
  double shownAt_ = 0;
  std::optional<double> availableAt_;
  Connection clicked_;
};

enum class VideoAdResult : int32_t { Dismissed, Watched };
struct VideoAdConfig {
  std::string overridePlacementId;
  std::string descValue;
  std::string valueText;
};
class VideoAdMessageBox final : public CloseableScreen<VideoAdConfig, VideoAdResult> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  Part<LocalizableText> descText_, valueText_;
  Part<VideoAdButton> videoAdButton_;
  Part<StatefulButton> cancelButton_;
};

// A boost that lasts for a while, such as the shield of the heroes.
class VideoAdSimpleBoostCard final : public Component {
 public:
  Signal<> RewardClaimed;
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;
  void Buy();

  GlobalBoostType globalBoostType_ = GlobalBoostType::Unknown;
  Part<SceneObject> activeContainer_, inActiveContainer_;
  Part<VideoAdButton> button_;
  Part<LocalizableText> durationText_;
  Connection watched_;
};

}  // namespace morvane::views
