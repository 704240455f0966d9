#pragma once
// Enemies who pose in front of a picture: those who stand before the gate, the prey of a hunt.
#include <vector>

#include "engine/widgets/image.h"
#include "foundation/content/part.h"
#include "rules/battle/config/encounter.h"

namespace morvane::views {

class Lineup final : public Component {
 public:
  // Different kinds, as many as it has places.
  void Show(HeroConfigList kinds);
  void SetScenery(PictureRef picture) { scenery_->sprite = picture; }
  void Serialize(Archive& ar) override;

 private:
  Part<Image> scenery_;
  std::vector<Part<Image>> figures_;
};

}  // namespace morvane::views
