#pragma once
// Where the player pays for a new hero: a card for each pool.
#include "rules/heroes/summon/summoning_config.h"
#include "ui/controls/button.h"
#include "ui/controls/rows.h"
#include "ui/effects/effect.h"
#include "ui/screens/screen.h"

namespace morvane::views {

// One pool. Each way to pay has a button of its own; those that the pool does not offer are hidden.
class SummonHeroCardV2 final : public Component {
 public:
  void OnShow(const SummoningPoolConfig& pool);
  void Serialize(Archive& ar) override;

 private:
  struct PaidButton {
    SummonType type;
    StatefulButton* button;
  };
  std::array<PaidButton, 3> Buttons() const;
  void Update() override;
  void ShowInfo() const;
  void SayWhatIsMissing(SummonType type) const;
  void Summon(SummonType type);

  Part<StatefulButton> summonScrollBtn_, summonGemBtn_, summonHeroDustBtn_;
  Part<StatefulButton> infoButton_;
  const SummoningPoolConfig* summoningPoolConfig_ = nullptr;
  bool buttonLock_ = false;  // a hero is on his way
};

class SummonHeroScreenV2 final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  Part<SceneObject> defaultPoolTm_, heroDustPoolTm_;
  Rows<SummonHeroCardV2> activeHeroSummonCards_;
};

// What a pool may bring, for a moment or until a tap.
class SummoningChancePopup final : public FullScreenFX {
 public:
  void SetChances(float common, float rare, float epic);
  void Serialize(Archive& ar) override;

 private:
  void OnPooledInit() override;
  void OnPooledRelease() override { StopListening(); }
  Part<LocalizableText> commonChanceText_, rareChanceText_, epicChanceText_;
  Part<SimpleButton> clickcatcher_;
};

}  // namespace morvane::views
