#include "ui/screens/screen_check.h"

#include <fmt/core.h>

#include "engine/engine.h"
#include "engine/graphics/utf8.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/label.h"
#include "engine/widgets/selectable.h"
#include "foundation/content/content_node.h"
#include "foundation/text/language.h"
#include "ui/controls/contrast.h"
#include "ui/controls/text_fit.h"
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

// ---- in sight

static bool Scrolls(const SceneObject& part) {
  for (const SceneObject* above = part.Parent(); above; above = above->Parent()) {
    const Widget* widget = above->Get<Widget>();
    if (widget && widget->layout.kind == Layout::Kind::Scroll) return true;
  }
  return false;
}

// The stage has the same shape in every window. What scrolls may lie above or below it.
static void CheckInSight(const SceneObject& screen, const Rect& stage, const Template& which, Problems& problems) {
  constexpr float kSlack = 1;
  for (const Selectable* part : screen.AllBelow<Selectable>()) {
    if (!part->Object().IsActiveInTree()) continue;
    const Rect& area = part->Area();
    const bool isBeside = area.x < stage.x - kSlack || area.Right() > stage.Right() + kSlack;
    const bool isBeyond = area.y < stage.y - kSlack || area.Bottom() > stage.Bottom() + kSlack;
    if (isBeside || (isBeyond && !Scrolls(part->Object()))) {
      problems.AddAt(*which.content, part->Object().name, "reaches beyond the edge of the stage");
    }
  }
}

// ---- words that can be read

static constexpr Color kOutline{0x1b, 0x20, 0x36};

// Its colour in the middle; none where it lets through what lies behind.
static std::optional<Color> ColorOf(const Image& image, Pictures& pictures) {
  if (image.layout.opacity < 1) return {};
  if (!image.sprite) return image.color == Color() ? std::nullopt : std::optional(image.color);
  const Drawing& drawing = pictures.Get(*image.sprite.Get());
  const Pixels small = ReadPicture(drawing.Show(Drawing::kAllPieces, {0, 0, drawing.size.x, drawing.size.y}, {9, 9}));
  const uint32_t argb = small.IsEmpty() ? 0 : small.At(4, 4);
  if (argb >> 24 < 0xe0) return {};
  const auto tinted = [argb](int shift, uint8_t by) { return static_cast<uint8_t>((argb >> shift & 0xff) * by / 255); };
  return Color{tinted(16, image.color.r), tinted(8, image.color.g), tinted(0, image.color.b)};
}

// It has one colour wherever words may stand on it.
static bool IsEven(const Image& image, Pictures& pictures) {
  return !image.layout.at.isSet && (!image.sprite || pictures.Get(*image.sprite.Get()).isPanel);
}

// The board on which words stand: one that holds them, or one that fills a stack below them. Light words without a
// board of their own may come to stand on any card.
static std::optional<Color> BackgroundOf(const Label& words, Pictures& pictures) {
  if (words.outline > 0) return kOutline;
  const bool isLight = Contrast(words.color, kOutline) > Contrast(words.color, Color()) / 2;
  for (const SceneObject* part = &words.Object(); part->Parent(); part = part->Parent()) {
    const SceneObject& holder = *part->Parent();
    const Widget* widget = holder.Get<Widget>();
    std::optional<Color> board;
    if (const Image* image = holder.Get<Image>()) board = ColorOf(*image, pictures);
    for (const auto& sibling : holder.Children()) {
      if (sibling.get() == part || !widget || widget->layout.kind != Layout::Kind::Stack) break;
      const Image* image = sibling->Get<Image>();
      if (!image || !sibling->IsActive() || (isLight && !IsEven(*image, pictures))) continue;
      if (const std::optional<Color> color = ColorOf(*image, pictures)) board = color;
    }
    if (board) return board;
    if (holder.Get<Selectable>()) break;  // a button gives its words the colours that go with its looks
  }
  return isLight ? std::optional(kCardColor) : std::nullopt;
}

static void CheckContrast(const SceneObject& part, Pictures& pictures, const Template& which, Problems& problems) {
  for (const Label* words : part.AllBelow<Label>()) {
    const std::optional<Color> background = BackgroundOf(*words, pictures);
    const float contrast = background ? Contrast(words->color, *background) : kLeastContrast;
    if (contrast >= kLeastContrast) continue;
    problems.AddAt(*which.content, words->Object().name,
                   fmt::format("is hard to read: its contrast is {:.1f}, and {} is needed", contrast, kLeastContrast));
  }
}

// A language can only be offered when the font knows its letters.
static void CheckLetters(Font& font, SupportedLanguages language, AssetStore& content) {
  Problems unheard;
  for (const ContentNode& line : ReadTranslations(content, language, unheard)) {
    for (std::string_view rest = line.word; !rest.empty();) {
      const char32_t letter = NextLetter(rest);
      if (letter < ' ' || font.Has(letter)) continue;
      content.problems.AddAt(line, line.key, "the font has no " + ToUtf8({&letter, 1}));
      break;
    }
  }
}

static void CheckFit(const SceneObject& screen, const Template& which, Problems& problems) {
  for (Label* words : screen.AllBelow<Label>()) {
    if (const std::optional<std::string> misfit = FindMisfit(*words)) {
      problems.AddAt(*which.content, words->Object().name, *misfit);
    }
  }
}

// Longer words push things about, so the screen is laid out in each language.
static void CheckScreen(Engine& engine, const Template& which, Problems& problems) {
  SceneObject& layer =
      engine.world.Create(engine.world.ActiveScene(), "check", [](SceneObject& object) { object.Add<Canvas>(); });
  const SceneObject& screen = engine.templates.Copy(which, layer);
  const auto check = [&] {
    engine.display.LayOut(engine.world);
    CheckTaps(screen, which, problems);
    CheckInSight(screen, layer.Get<Canvas>()->Area(), which, problems);
    CheckFit(screen, which, problems);
  };
  check();
  if (LanguageManager* languages = LanguageManager::Instance()) {
    const SupportedLanguages chosen = languages->Language();
    for (const SupportedLanguages language : languages->SupportedLanguageList()) {
      if (language == chosen) continue;
      languages->SetLanguage(language);
      check();
    }
    languages->SetLanguage(chosen);
  }
  layer.Destroy();
  engine.world.EndFrame();
}

void CheckScreens(Engine& engine, AssetStore& content) {
  for (int language = 0; language < NamesOf(SupportedLanguages::EN).count; ++language) {
    CheckLetters(engine.display.painter.regular, static_cast<SupportedLanguages>(language), content);
  }
  const std::vector<const Template*> all = content.Templates();
  for (const Template* which : all) {
    if (which->name.starts_with("_")) continue;
    engine.world.Create(engine.world.ActiveScene(), "check", [&](SceneObject& part) {
      engine.templates.Fill(*which, part);
      CheckContrast(part, engine.display.painter.pictures, *which, content.problems);
      part.Destroy();  // before anything awakes: a part may need its screen or scene for that
    });
    engine.world.EndFrame();
    if (engine.templates.Carries(*which, TypeIdOf<IScreen>())) CheckScreen(engine, *which, content.problems);
  }
}

}  // namespace morvane::ui
