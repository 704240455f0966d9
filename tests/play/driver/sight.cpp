#include "sight.h"

#include <algorithm>

#include "engine/scene/part_names.h"
#include "engine/stage/solid.h"
#include "engine/widgets/label.h"
#include "engine/widgets/selectable.h"
#include "ui/camera/clickable_info.h"
#include "ui/camera/simple_camera.h"

namespace morvane::app {

SceneObject* Find(const Engine& engine, std::string_view name, std::string& why) {
  std::vector<SceneObject*> alike;
  if (const UIManager* ids = UIManager::Instance()) {  // areas, cards and slots have ids that are no names of parts
    for (const UiElement* element : ids->GetUIObjects(name)) alike.push_back(&element->Object());
  }
  if (alike.empty() && name.find('#') == name.npos) alike = FindParts(engine.world.Root(), name);
  if (alike.empty()) {
    if (SceneObject* part = FindPart(engine.world.Root(), name)) alike.push_back(part);
  }
  const auto shown = std::ranges::find_if(alike, [](const SceneObject* part) { return part->IsActiveInTree(); });
  if (shown != alike.end()) return *shown;
  why = alike.empty() ? "there is none" : "it is hidden";
  return nullptr;
}

static bool IsInWindow(const Engine& engine, glm::vec2 at) {
  const glm::vec2 size(engine.renderer.Size());
  return at.x >= 0 && at.y >= 0 && at.x < size.x && at.y < size.y;
}

static std::string ReachInterface(const Engine& engine, SceneObject& part, glm::vec2 at) {
  if (!IsInWindow(engine, at)) return "it lies outside of the window";
  const SceneObject* const hit = engine.display.At(at);
  if (!hit) return "nothing there can be touched";
  if (hit->IsInside(part) || part.IsInside(*hit)) return "";
  return PartName(*hit) + " lies over it";
}

static std::string ReachWorld(const Engine& engine, const ClickableInfo& thing, glm::vec2 at) {
  if (!IsInWindow(engine, at)) return "the camera looks elsewhere";
  if (const SceneObject* hit = engine.display.At(at)) return PartName(*hit) + " lies over it";
  const ClickableInfo* const hit = SimpleCamera::Instance()->FindAt(at);
  if (!hit) return "the camera does not see it";
  return hit == &thing ? "" : PartName(hit->Object()) + " stands before it";
}

glm::vec2 Reach(const Engine& engine, SceneObject& thing, std::string& obstacle) {
  glm::vec2 at(0);
  if (const Widget* widget = thing.Get<Widget>()) {
    at = widget->ScreenPosition();
    obstacle = ReachInterface(engine, thing, at);
    return at;
  }
  const ClickableInfo* const clickable = thing.GetBelow<ClickableInfo>();
  const Solid* const solid = thing.GetBelow<Solid>();  // such as the place of a hero
  if ((!clickable && !solid) || !SimpleCamera::Instance()) {
    obstacle = "it cannot be touched";
    return at;
  }
  const Volume volume = clickable ? clickable->GetVolume() : solid->GetVolume();
  at = SimpleCamera::Instance()->GetCamera().GetView().See(volume.place.position).at;
  if (clickable) {
    obstacle = ReachWorld(engine, *clickable, at);
  } else if (const SceneObject* hit = engine.display.At(at)) {
    obstacle = PartName(*hit) + " lies over it";
  }
  return at;
}

static std::string WithoutMarks(const std::string& text) {
  std::string plain;
  bool isMark = false;
  for (const char c : text) {
    if (c == '<') isMark = true;
    if (!isMark) plain += c;
    if (c == '>') isMark = false;
  }
  plain.erase(0, plain.find_first_not_of(' '));
  return plain;
}

std::vector<std::string> TextsOn(SceneObject& thing) {
  std::vector<std::string> texts;
  for (const Label* label : thing.AllBelow<Label>()) {
    std::string text = label->IsRunning() ? WithoutMarks(label->Text()) : "";
    if (!text.empty()) texts.push_back(std::move(text));
  }
  return texts;
}

std::vector<Reachable> FindReachable(const Engine& engine) {
  std::vector<Reachable> all;
  const auto add = [&](SceneObject& thing) {
    std::string obstacle;
    const glm::vec2 at = Reach(engine, thing, obstacle);
    if (obstacle.empty()) all.push_back({&thing, at});
  };
  engine.world.Each<Selectable>([&](Selectable& button) { add(button.Object()); });
  engine.world.Each<ClickableInfo>([&](ClickableInfo& thing) { add(thing.Object()); });
  return all;
}

std::string NameOf(const Engine& engine, const SceneObject& thing) {
  if (const ClickableInfo* inWorld = thing.Get<ClickableInfo>()) return inWorld->element.InterfaceId();
  const std::string name = PartName(thing);
  const std::vector<SceneObject*> alike = FindParts(engine.world.Root(), name);
  const auto place = std::ranges::find(alike, &thing) - alike.begin();
  return place == 0 ? name : name + "#" + std::to_string(place + 1);
}

std::vector<std::string> ListReachable(const Engine& engine) {
  std::vector<std::string> lines;
  for (const Reachable& reachable : FindReachable(engine)) {
    std::string line = NameOf(engine, *reachable.thing);
    for (const std::string& text : TextsOn(*reachable.thing)) line += " \"" + text + "\"";
    lines.push_back(std::move(line));
  }
  return lines;
}

}  // namespace morvane::app
