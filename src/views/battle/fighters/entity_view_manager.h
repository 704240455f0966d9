#pragma once
// The fighters of one battle as they are seen. Every battle has a manager of its own: the battle scene, and each area
// of a dungeon. It stands in the middle of its battlefield, and all views below it.
//
//   BattleEntityView& view = views.GetView(entity);
//   for (const BattleMessage& message : report.messages) Present(message, simulation.State(), views);
#include <functional>
#include <vector>

#include "views/battle/fighters/entity_view.h"

namespace morvane::views {

class EntityViewManager final : public Component {
 public:
  BattleEntityView& GetView(BattleEntity& entity);      // makes it when it is first asked for
  BattleEntityView* TryGetView(EntityId entity) const;  // null when there is none
  void RemoveView(EntityId entity);
  void Clear();
  std::vector<BattleEntityView*> AllViews() const;
  template <class Visit>
  void Each(const Visit& visit) const {
    for (size_t i = 0; i < views_.size(); ++i) {
      if (BattleEntityView* view = views_[i].Get()) visit(*view);
    }
  }

  float AnimationSpeed() const { return animationSpeed_; }
  void SetAnimationSpeed(float speed);
  void Serialize(Archive& ar) override;

 private:
  void Update() override;
  TemplateRef<BattleEntityView> viewTemplate_;
  std::vector<Ref<BattleEntityView>> views_;  // a new one takes the place that was left last
  std::vector<size_t> gaps_;
  float animationSpeed_ = 1;
  std::array<float, 2> elbowRoom_{};  // how wide and deep a fighter's own place is; 0: they stand as the rules say
  std::array<float, 2> floorMiddle_{};
  float floorRadius_ = 0;  // 0: they may step anywhere
  float floorWidth_ = 0;
  std::vector<Elbows> elbows_;
};

}  // namespace morvane::views
