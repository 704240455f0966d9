#include "views/dungeon/progress/adventure_trail.h"

#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

namespace morvane::views {

static constexpr Rect kDash{-8, -4.5f, 16, 9};
static constexpr float kApart = 23;   // from one dash to the next
static constexpr float kBow = 0.14f;  // how far a stretch bends aside, as a share of its length

void AdventureTrail::Show(std::vector<Ref<Widget>> stations, size_t won) {
  stations_ = std::move(stations);
  won_ = won;
}

void AdventureTrail::Draw(Painter& painter, const Affine& toPixels, const Look& above) {
  for (size_t i = 1; i < stations_.size(); ++i) {
    const glm::vec2 from = stations_[i - 1]->Area().Center(), way = stations_[i]->Area().Center() - from;
    const glm::vec2 aside = glm::vec2(way.y, -way.x) * (way.x > 0 ? kBow : -kBow);
    const float dashes = std::round(glm::length(way) / kApart);
    Look look = above;
    look.tint *= ToVector(i <= won_ ? walked_ : ahead_);
    for (float dash = 1; dash < dashes; ++dash) {
      const float share = dash / dashes;
      const glm::vec2 place = from + way * share + aside * (4 * share * (1 - share));
      const glm::vec2 heading = way + aside * (4 - 8 * share);
      const Affine turned = Affine::Move(place) * Affine::Turn(glm::degrees(std::atan2(heading.y, heading.x)));
      painter.DrawIcon(*dash_.Get(), toPixels * turned, kDash, look);
    }
  }
}

void AdventureTrail::Serialize(Archive& ar) {
  Widget::Serialize(ar);
  ar("dash", dash_);
  ar("walked", walked_);
  ar("ahead", ahead_);
}

}  // namespace morvane::views
