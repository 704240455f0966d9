#pragma once
// The summoning scene: a portal opens in the colour of what it brings, and heroes step out of it one by one.
#include "engine/animation/animator.h"
#include "ui/controls/button.h"
#include "ui/screens/tap_guard.h"
#include "ui/sound/sounds.h"
#include "views/common/return_records.h"
#include "views/heroes/roster/hero_widgets.h"

namespace morvane::views {

class SummonContext final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Start() override;
  void Update() override;

  void Skip();
  void TeasePortalOpen();
  void Continue();
  void SpawnHero(const HeroRef& hero);
  void Celebrate(Rarity rarity);
  void Land(const std::string& event);
  void SpawnAnother();
  void Done();
  void UpdateButtons();
  void OfferAnother();
  bool IsLast() const { return currentHeroIdx_ >= config_->heroes.size(); }
  void ClosePortals();

  AudioClipWithVolumeConfig music_, landingSfx_;
  std::vector<AudioClipWithVolumeConfig> musicSnippets_;  // one for each look of a reveal, from Rare on
  SoundEvent startupSfx_, portalOpenSfx_;
  Part<Animator> startDirector_, flashDirector_, arrivalDirector_, actionBarAnimator_;
  Part<SceneObject> anchor_, actionContainer_, skipWrapper_;
  Part<HeroHeader> heroHeader_;
  Part<HeroInfo> heroInfo_;
  Part<SimpleButton> skipBtn_;
  Part<StatefulButton> nextBtn_, claimBtn_, spawnAnotherScrollsBtn_, spawnAnotherGemsBtn_, spawnAnotherHeroDustBtn_;
  Part<SceneObject> portalGreen_, portalBlue_, portalPurple_;
  std::vector<Part<SceneObject>> celebrations_;  // one for each look of a reveal, from Rare on

  std::shared_ptr<SummonContextConfig> config_;
  bool portalOpen_ = false;
  size_t currentHeroIdx_ = 0;
  Ref<SceneObject> currentHeroInstance_;
  float summonDelay_ = 0;  // taps count again after a second
  TapGuard guard_;         // a tap that should skip must not pay for another hero, whose button has just come there
  bool isDone_ = false;
};

}  // namespace morvane::views
