#include "ui/controls/text_fit.h"

#include "engine/scene/scene_object.h"
#include "engine/widgets/canvas.h"

namespace morvane::ui {

static constexpr float kSlack = 4;          // points: letters do not fill their lines
static constexpr float kMostShrunk = 0.8f;  // a long word makes its text smaller

// What is anchored or scrolls may lie anywhere.
const SceneObject* FindBurstHolder(const Widget& what) {
  const Rect& area = what.Area();
  for (const Widget* part = &what; !part->layout.at.isSet;) {
    const SceneObject* above = part->Object().Parent();
    part = above ? above->Get<Widget>() : nullptr;
    if (!part || above->Get<Canvas>()) break;
    const Rect& room = part->Area();
    if (area.x < room.x - kSlack || area.Right() > room.Right() + kSlack) return above;
    if (part->layout.kind == Layout::Kind::Scroll) break;
    if (area.y < room.y - kSlack || area.Bottom() > room.Bottom() + kSlack) return above;
  }
  return nullptr;
}

std::optional<std::string> FindMisfit(Label& words) {
  const Rect& area = words.Area();
  if (words.Text().empty() || !words.Object().IsActiveInTree() || area.IsEmpty()) return {};
  const glm::vec2 room = area.Size() - 2.f * words.layout.pad;
  const std::string text = '"' + words.Text() + '"';
  if (words.Lines().LongestWord() * kMostShrunk > room.x) return text + " has a word that is too long for its place";
  if (words.Lines().HeightFor(room.x) > area.height + 2 * kSlack) return text + " has more lines than fit";
  if (const SceneObject* holder = FindBurstHolder(words)) return text + " sticks out of " + holder->name;
  return {};
}

}  // namespace morvane::ui
