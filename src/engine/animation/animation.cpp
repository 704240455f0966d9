#include "engine/animation/animation.h"

#include <algorithm>

#include "foundation/content/content_node.h"
#include "foundation/content/problems.h"

namespace morvane::engine {

using Property = AnimationTrack::Property;

static const char* const kProperties[] = {"x", "y", "scale", "scaleX", "scaleY", "turn", "opacity", "tint"};

static glm::vec4 RestOf(Property property) {
  if (property == Property::Tint) return glm::vec4(1);
  return {property == Property::X || property == Property::Y || property == Property::Turn ? 0 : 1, 0, 0, 0};
}

void AnimationState::Event::Serialize(Archive& ar) {
  ar("at", at);
  ar("name", name);
}

void AnimationState::Serialize(Archive& ar) {
  ar.Id("name", name);
  ar("seconds", seconds);
  ar("loop", loop);
  ar("while", whileOn);
  ar("lasts", lasts);
  ar("then", then);
  ar("easing", easing);
  ar("events", events);
  for (const ContentNode* field : ar.OtherFields()) AddTrack(*field, ar);
}

void AnimationState::AddTrack(const ContentNode& field, Archive& ar) {
  const std::string_view name = field.Name();
  const size_t dot = name.rfind('.');
  const std::string_view property = name.substr(dot + 1);  // all of it without a dot
  const auto known = std::find(std::begin(kProperties), std::end(kProperties), property);
  if (known == std::end(kProperties)) return ar.Mistake(std::string(name) + " is neither a field nor a track");

  AnimationTrack track;
  track.property = static_cast<Property>(known - std::begin(kProperties));
  if (dot != std::string_view::npos) track.part = name.substr(0, dot);
  if (track.property == Property::Tint) {
    std::vector<Color> colors;
    ar(field.key.c_str(), colors);
    for (const Color& c : colors) track.keys.push_back({0, glm::vec4(c.r, c.g, c.b, c.a) / 255.f});
  } else {
    for (const ContentNode& value : field.children) {
      const auto number = ParseNumber<float>(value.word);
      const auto at = field.IsList() ? 0 : ParseNumber<float>(value.Name());
      if (!number || !at) return ar.Mistake(std::string(name) + ": numbers are expected");
      track.keys.push_back({*at, {*number, 0, 0, 0}});
    }
  }
  if (track.keys.empty()) return ar.Mistake(std::string(name) + ": a list of values is expected, as in [0, 1]");
  if (!field.IsFields()) {
    const float steps = static_cast<float>(std::max<size_t>(track.keys.size() - 1, 1));
    for (size_t i = 0; i < track.keys.size(); ++i) track.keys[i].at = seconds * static_cast<float>(i) / steps;
  }
  tracks.push_back(std::move(track));
}

bool AnimationState::EndsAtRest() const {
  return std::all_of(tracks.begin(), tracks.end(),
                     [](const AnimationTrack& t) { return t.keys.back().value == RestOf(t.property); });
}

const AnimationState* Animation::Find(std::string_view state) const {
  const auto found =
      std::find_if(states.begin(), states.end(), [state](const AnimationState& s) { return s.name == state; });
  return found == states.end() ? nullptr : &*found;
}

void Animation::Serialize(Archive& ar) { ar("states", states); }

void Animation::Check(Problems& problems) const {
  if (states.empty()) problems.Add("states", "an animator needs one at least");
  for (const AnimationState& state : states) {
    if (state.seconds <= 0) problems.Add("states", state.name + " takes no time");
    if (!state.then.empty() && !Find(state.then))
      problems.Add("states", "after " + state.name + " there is no " + state.then);
    if (!state.then.empty() && state.loop)
      problems.Add("states", state.name + " goes round for ever, so " + state.then + " never comes");
    for (const AnimationState::Event& event : state.events) {
      if (event.at < 0 || event.at > state.seconds)
        problems.Add("states", event.name + " lies outside of " + state.name);
    }
  }
}

}  // namespace morvane::engine
