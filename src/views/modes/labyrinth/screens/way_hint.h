#pragma once
// Below what stands at a node: that choosing it is final, or why the player can only look at it.
#include "engine/scene/scene_object.h"
#include "foundation/content/part.h"

namespace morvane::views {

// Whether a node can be reached from where the player stands.
enum class NodeWay : uint8_t { Here, Fork, Later, Closed };  // a fork is one of several that he can choose now
inline bool CanEnter(NodeWay way) { return way == NodeWay::Here || way == NodeWay::Fork; }

class LabyrinthWayHint final : public Component {
 public:
  void Show(NodeWay way) {
    fork_->SetActive(way == NodeWay::Fork);
    later_->SetActive(way == NodeWay::Later);
    closed_->SetActive(way == NodeWay::Closed);
  }
  void Serialize(Archive& ar) override {
    ar("fork", fork_);
    ar("later", later_);
    ar("closed", closed_);
  }

 private:
  Part<SceneObject> fork_, later_, closed_;
};

}  // namespace morvane::views
