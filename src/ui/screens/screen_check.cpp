#include "ui/screens/screen_check.h"

#include <fmt/core.h>

#include "engine/engine.h"
#include "engine/graphics/utf8.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/selectable.h"
#include "foundation/content/content_node.h"
#include "ui/screens/screen.h"

namespace morvane::ui {

static constexpr float kFinger = 48;

static void CheckTaps(const SceneObject& screen, const Template& which, Problems& problems) {
  for (const Selectable* part : screen.AllBelow<Selectable>()) {
    const glm::vec2 size = part->Area().Size();
    if (!part->Object().IsActiveInTree() || (size.x >= kFinger && size.y >= kFinger)) continue;
    problems.AddAt(
        *which.content, part->Object().name,
        fmt::format("is {:.0f} x {:.0f} points large, too small for a finger: {} are needed", size.x, size.y, kFinger));
  }
}

// A language can only be offered when the font knows its letters.
static void CheckLetters(const Font& font, AssetStore& content) {
  for (const auto& [language, files] : content.Translations()) {
    for (const ContentNode* file : files) {
      for (const ContentNode& line : file->children) {
        for (std::string_view rest = line.word; !rest.empty();) {
          const char32_t letter = NextLetter(rest);
          if (letter < ' ' || font.Has(letter)) continue;
          content.problems.AddAt(line, line.key, "the font has no " + ToUtf8({&letter, 1}));
          break;
        }
      }
    }
  }
}

void CheckScreens(Engine& engine, AssetStore& content) {
  CheckLetters(engine.display.painter.regular, content);
  const std::vector<const Template*> all = content.Templates();
  for (const Template* which : all) {
    if (which->name.starts_with("_") || !engine.templates.Carries(*which, TypeIdOf<IScreen>())) continue;
    SceneObject& layer =
        engine.world.Create(engine.world.ActiveScene(), "check", [](SceneObject& object) { object.Add<Canvas>(); });
    const SceneObject& screen = engine.templates.Copy(*which, layer);
    engine.display.LayOut(engine.world);
    CheckTaps(screen, *which, content.problems);
    layer.Destroy();
    engine.world.EndFrame();
  }
}

}  // namespace morvane::ui
