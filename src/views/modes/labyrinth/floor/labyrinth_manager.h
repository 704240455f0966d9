#pragma once
// The floor of a run. Its scene brings the surroundings; nodes and bridges are put into it as the floor's configuration
// says. It shows the step at which the run stands, lifts the fog, and hands taps on to `visits`.
#include <vector>

#include "foundation/base/one.h"
#include "rules/modes/labyrinth/run/labyrinth_run.h"
#include "ui/controls/rows.h"
#include "ui/effects/world_fx.h"
#include "ui/sound/sounds.h"
#include "views/modes/labyrinth/floor/labyrinth_node.h"
#include "views/modes/labyrinth/floor/ways.h"

namespace morvane::views {

class LabyrinthManager final : public Component, public One<LabyrinthManager> {
 public:
  void OnShow(const LabyrinthRun& run);  // which has begun, and outlives the floor
  // After a node was completed without leaving the scene.
  void GoOn();
  void LiftAllFog() { Run(RevealAll()); }

  // The first one; null when there is none.
  LabyrinthNode* GetNode(std::string_view id) const;
  LabyrinthNode* GetNode(LabyrinthNodeType type) const;
  LabyrinthPlayer& Player() const { return *playerCharacter_; }
  // The camera glides there, as far as the player could drag it.
  void LookAt(glm::vec3 position) const;

  static void TrackPath(const std::string& prevNodeTrackingId, const std::string& nextNodeTrackingId);
  void Serialize(Archive& ar) override;

 private:
  struct Bridge {
    const FloorNode *from, *to;
    Ref<LabyrinthBridge> view;
  };
  LabyrinthNode& NodeOf(const FloorNode& node) const { return *GetNode(node.id); }
  void AddNode(const FloorNode& node);
  void AddBridges(const FloorNode& from);
  void ShowWay();
  void OnClicked(const LabyrinthNode& node);

  Routine TakeNextStep();
  void ChooseNext();
  void ClearCurrent();
  Routine OpenChest();

  Routine RevealAround(const FloorNode* current);
  Routine LookAndReveal(LabyrinthNode* node);
  Routine RevealAll();
  void Reveal(LabyrinthNode& node) const;

  Part<LabyrinthPlayer> playerCharacter_;
  TemplateRef<LabyrinthNode> plainNode_;  // for nodes whose type has no kind
  TemplateRef<LabyrinthBridge> bridge_;
  TemplateRef<LabyrinthPath> pathMarker_;
  TemplateRef<WorldFxInstance> fogRevealFx_;
  AudioClipWithVolumeConfig fogRevealSfx_, chestSfx_;

  const LabyrinthRun* run_ = nullptr;
  std::vector<Ref<LabyrinthNode>> nodes_;
  std::vector<Bridge> bridges_;
  Rows<LabyrinthPath> paths_;
  bool takesTaps_ = false;
  bool isIntroDismissed_ = false;  // of the chest
};

}  // namespace morvane::views
