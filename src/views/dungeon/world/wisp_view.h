#pragma once
// The wisps as they are seen, flying between the areas and the fountain.
#include <vector>

#include "engine/scene/component.h"
#include "foundation/base/random.h"
#include "rules/dungeon/economy/live_dungeon.h"
#include "ui/effects/world_fx.h"
#include "views/dungeon/world/labels.h"

namespace morvane::views {

class DungeonInstance;

class WispView final : public Component {
 public:
  void Follow(const Wisp& wisp, const DungeonInstance& dungeon);
  int Id() const { return id_; }
  void Serialize(Archive& ar) override;

 private:
  void OnDisable() override { load_.TakeDown(); }
  void Begin(const Wisp& wisp, const DungeonInstance& dungeon);
  void FlyTo(const SceneObject& target);

  TemplateRef<WorldFxInstance> crystalEmitter_;
  TemplateRef<ValueLabel> loadLabel_;

  int id_ = 0;
  int step_ = -1;
  glm::vec3 start_{0}, end_{0}, rise_{0};
  Hanging<ValueLabel> load_;
};

// Has one for each wisp of the dungeon.
class WispViewManager final : public Component {
 public:
  void Show(LiveDungeon& live, const DungeonInstance& dungeon) { live_ = &live, dungeon_ = &dungeon; }
  const SceneObject& GetTutorialWisp();  // the first one
  void Serialize(Archive& ar) override;

 private:
  void Update() override;
  WispView& ViewOf(const Wisp& wisp);

  TemplateRef<WispView> wispView_, wispAdView_;
  std::vector<Ref<WispView>> views_;
  LiveDungeon* live_ = nullptr;
  const DungeonInstance* dungeon_ = nullptr;
};

}  // namespace morvane::views
