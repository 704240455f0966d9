#pragma once
// What stands over a running battle: switches and the heroes' cards, and at the top how it goes: the strength and
// health of both sides against a wave, the boss's health against a boss.
#include <vector>

#include "rules/battle/simulation/battle_state.h"
#include "ui/controls/toggle.h"
#include "ui/screens/screen.h"
#include "views/battle/fighters/bars.h"

namespace morvane::views {

// The player may trigger the hero's ability here, when the server allows it.
class BattleHudHeroCard final : public Component {
 public:
  void Show(BattleEntity& entity);
  void Serialize(Archive& ar) override;

 private:
  void Update() override;
  void Trigger();
  bool IsReady() const;

  Part<StatefulButton> button_;
  Part<Image> portrait_, frame_, abilityIcon_;
  Part<LocalizableText> levelText_;
  Part<SceneObject> highlight_, clicked_, dead_;
  Part<Healthbar> healthBar_;
  Part<Group> greyscale_;
  std::vector<Part<SceneObject>> pips_;
  EntityRef entity_;
};

class BattleHudScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnDefaultCloseAction() override;
  Routine AddHeroCards();
  TemplateRef<BattleHudHeroCard> heroCardTemplate_;
  Part<SceneObject> heroCardContainer_;
  Part<ToggleButton> speedUp_, autoBattle_;
  Part<StatefulButton> pauseButton_;
};

// The time that is left, and how urgent it is.
class BattleTimer final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override { Update(); }
  void Update() override;
  Part<LocalizableText> timeText_;
  Part<SceneObject> clock_;  // hidden without a limit
};

class WaveHudUi final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  struct Side {
    Part<DynamicBar> bar;
    Part<LocalizableText> hpText, strength;
    void ShowHealth(const BattleState& state, int32_t team);
    void Serialize(Archive& ar);
  };
  void Awake() override;
  void Update() override;
  Part<LocalizableText> waveText_;
  Side friendly_, enemy_;
};

class BossHudUi final : public Component {
 public:
  void SetEntity(BattleEntity& boss);
  void Serialize(Archive& ar) override;

 private:
  void Update() override;
  Part<LocalizableText> waveText_, bossName_, hpText_;
  Part<Image> bossImage_;
  Part<DynamicBar> healthBar_;
  Part<Widget> shieldBar_, actionPointBar_;
  EntityRef entity_;
};

class BattleHudManager final : public Component {
 public:
  void ShowWaveHud();
  void ShowBossHud(BattleEntity& boss);
  void ClearCurrentHud();
  void Serialize(Archive& ar) override;

 private:
  TemplateRef<WaveHudUi> waveHudUiTemplate_;
  TemplateRef<BossHudUi> bossHudUiTemplate_;
  Ref<SceneObject> activeHud_;
};

enum class BattlePauseResult { Cancel, Continue };

class BattlePauseScreen final : public CloseableScreen<IScreen::Config, BattlePauseResult> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnDefaultCloseAction() override { Close(BattlePauseResult::Continue); }
  Part<StatefulButton> continueButton_, cancelButton_;
};

}  // namespace morvane::views
