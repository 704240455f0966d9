#pragma once
// The dashed way across the adventure map. It winds through the stations, wherever the designer has put them.
#include <vector>

#include "engine/scene/ref.h"
#include "engine/widgets/widget.h"

namespace morvane::views {

class AdventureTrail final : public Widget {
 public:
  // The way counts as walked up to the first station that is not won yet.
  void Show(std::vector<Ref<Widget>> stations, size_t won);
  void Serialize(Archive& ar) override;

 private:
  void Draw(Painter& painter, const Affine& toPixels, const Look& look) override;

  PictureRef dash_;
  Color walked_, ahead_;
  std::vector<Ref<Widget>> stations_;
  size_t won_ = 0;
};

}  // namespace morvane::views
