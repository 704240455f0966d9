#pragma once
// Bars that follow the fighters on the screen: health and status effects above their heads and, while the heroes are
// chosen, levels at their feet.
#include <algorithm>
#include <vector>

#include "engine/templates/templates.h"
#include "engine/widgets/image.h"
#include "foundation/base/one.h"
#include "ui/controls/localizable_text.h"
#include "views/battle/fighters/entity_view.h"

namespace morvane::views {

// Two fills: one shows the value, the other follows, so that one sees what was lost or won.
class DynamicBar final : public Component {
 public:
  void Set(double current, double max);
  void SetInstant(double current, double max);
  void FillInstant();
  float Fill() const;  // from 0 to 1
  void Serialize(Archive& ar) override;

 private:
  void Update() override;
  Part<Widget> fill_, delayedFill_;
  double current_ = 0, max_ = 0;
  bool isFilling_ = false;
};

class Healthbar final : public Component {
 public:
  void ShowState(const BattleEntity& entity);  // health, shield, points, stun and taunt
  void SetHp(double health, double maxHealth, bool instant);
  void SetEnemyTeam();
  void AddStatusEffect(StatusEffectId id, PictureRef picture);  // an icon for each time that one is applied
  void RemoveStatusEffect(StatusEffectId id);
  void InstantSetDelayedFill();
  void Serialize(Archive& ar) override;

 private:
  struct StatusEffect {
    StatusEffectId id;
    Ref<SceneObject> icon;
  };
  void SetShield(double shield, double maxHealth);
  Part<Image> healthFill_;
  Part<Widget> shieldPointFill_;
  Part<DynamicBar> healthBar_, actionPointBar_;
  Part<SceneObject> tauntedImage_, stunnedImage_;
  Part<SceneObject> statusEffectContainer_;
  TemplateRef<Image> statusEffectBaseTemplate_;
  Color enemyColor_;
  std::vector<StatusEffect> statusEffects_;
};

void HangOver(const BattleEntityView& view, Widget& bar, float height = 1);  // 1 is above his head, 0 at his feet

// One bar for each view. A view takes its bar along when it goes.
template <class Bar>
class BarsOverViews : public Component {
 public:
  Bar* Find(const BattleEntityView& view) const {
    const auto found = std::ranges::find(bars_, &view, &Entry::view);
    return found == bars_.end() ? nullptr : found->bar.Get();
  }
  void Remove(const BattleEntityView& view) {
    const auto found = std::ranges::find(bars_, &view, &Entry::view);
    if (found == bars_.end()) return;
    if (found->bar) found->bar->Object().Destroy();
    bars_.erase(found);
  }
  void Clear() {
    for (const Entry& entry : bars_) {
      if (entry.bar) entry.bar->Object().Destroy();
    }
    bars_.clear();
  }
  void Serialize(Archive& ar) override { ar("barTemplate", barTemplate_); }

 protected:
  struct Entry {
    BattleEntityView* view;
    Ref<Bar> bar;
  };
  Bar& Add(BattleEntityView& view) {
    Bar& bar = Templates::Instance()->Copy(barTemplate_, Object());
    bars_.push_back({&view, &bar});
    return bar;
  }
  void LateUpdate() override { HangBars(1); }
  void HangBars(float height) {
    for (const Entry& entry : bars_) HangOver(*entry.view, *entry.bar->Object().template Get<Widget>(), height);
  }
  std::vector<Entry> bars_;

 private:
  TemplateRef<Bar> barTemplate_;
};

class HealthBarManager final : public BarsOverViews<Healthbar>, public One<HealthBarManager> {
 public:
  Healthbar& CreateHealthBar(BattleEntityView& view);  // answers the old one when there is one
  void InstantSetDelayedFill();

 private:
  void LateUpdate() override;
};

class LevelBar final : public Component {
 public:
  void Show(const BattleEntity& entity);
  void Serialize(Archive& ar) override;

 private:
  Part<LocalizableText> levelText_;
  Part<Image> factionImage_;
};

class LevelBarManager final : public BarsOverViews<LevelBar>, public One<LevelBarManager> {
 public:
  void CreateBar(BattleEntityView& view);

 private:
  void LateUpdate() override { HangBars(0); }  // higher, they would cover the numbers of free places
};

}  // namespace morvane::views
