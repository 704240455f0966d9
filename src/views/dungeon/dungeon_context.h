#pragma once
// The main scene. It loads the dungeon in which the player is, and shows one of three views: that dungeon, the map of
// the world, or the village. All else that happens there is a component of its own in `scenes/dungeon_v2.yaml`, which
// hears of arrivals on the event bus (arrival_events.h).
#include <optional>

#include "foundation/base/one.h"
#include "rules/dungeon/active_delvehold.h"
#include "ui/sound/sounds.h"
#include "views/dungeon/arrival.h"
#include "views/dungeon/world/dungeon_instance.h"

namespace morvane::views {

class VillageContext;
class WorldMapContext;

class DungeonContext final : public Component, public One<DungeonContext> {
 public:
  enum class WorldState : uint8_t { Dungeon, WorldMap, Village };

  Dungeon& ShownDungeon() const;                                 // or the one that is about to be loaded
  const DungeonInstance* Scene() const { return scene_.Get(); }  // null while it is loading
  WorldState CurrentWorldState() const { return state_; }

  // Nothing happens while a dungeon is loading.
  void OpenDungeon();
  void OpenMap();
  void OpenVillage(const LinkRequest& request);
  void SwitchDungeon(const Dungeon& to);

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Start() override;
  void Update() override;
  void OnDestroy() override;

  void Enter(Dungeon& dungeon);
  void OnLoaded(SceneObject* scene);
  void Take(const ArrivalStep& step) const;
  void RememberReturn() const;

  bool Leave();  // the view that is shown
  void Show(WorldState state, ScreenLink building = ScreenLink::None);

  AudioClipWithVolumeConfig music_;
  Part<WorldMapContext> worldMap_;
  Part<VillageContext> village_;

  std::optional<ActiveDelvehold> delvehold_;
  Ref<DungeonInstance> scene_;
  WorldState state_ = WorldState::Dungeon;
  ReturnRecords records_;  // until the first dungeon is loaded
};

}  // namespace morvane::views
