// Templates as designers write them, copied into a scene.
#include "engine/templates/templates.h"

#include <gmock/gmock.h>

#include "engine/animation/animator.h"
#include "engine/classes.h"
#include "engine/scene/part_names.h"
#include "engine/scene/world.h"
#include "engine/templates/scenes.h"
#include "engine/widgets/widget.h"

namespace morvane::engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Feeds short YAML texts to an AssetStore, lets Templates copy them into the active scene of a
// World, and checks the wired fields, the names of parts and the reported problems. The component
// classes declared first serve as targets: their Serialize methods name the fields, and a Part
// field is filled with the part of the same name. Files have to be added before store.Read(),
// which Open calls for the tests that use it.
struct Words : Widget {
  std::string text;
  bool bold = false;
  void Serialize(Archive& ar) override {
    Widget::Serialize(ar);
    // Main marks the field that takes a bare value: "text levelText: Level 1" puts "Level 1" here.
    ar.Main("text", text);
    ar("bold", bold);
  }
};
struct Button : Widget {
  Part<Words> contentText;
  Part<SceneObject> content;
  void Serialize(Archive& ar) override {
    Widget::Serialize(ar);
    ar.Optional("contentText", contentText);
    ar.Optional("content", content);
  }
};
struct Screen : Component {
  bool hidesNavBar = false;
  Part<Button> closeButton;
  void Serialize(Archive& ar) override {
    ar("hidesNavBar", hidesNavBar);
    // Optional does not excuse a name used twice: bad.yaml adds a column closeButton to the button
    // it has from sheet, and that is reported.
    ar.Optional("closeButton", closeButton);
  }
};
// Not a component, only fields that belong together. `cash` is looked for in the part called
// costs.
struct Costs {
  Part<Words> cash;
  void Serialize(Archive& ar) { ar("cash", cash); }
};
// No template here names this class. The field `card` puts it on the part it is matched with, and
// levelText is then looked for below that part; if it is missing, the mistake is told at the
// part's own line.
struct Card : Component {
  Part<Words> levelText;
  void Serialize(Archive& ar) override { ar("levelText", levelText); }
};
struct UpgradeScreen : Screen {
  Part<Words> title;
  Part<Words> upgradeButton;  // the words on it
  Part<Card> card;
  Costs costs;
  std::vector<Part<Words>> lines;
  bool wasWhole = false;
  void Serialize(Archive& ar) override {
    // Without this call hidesNavBar and closeButton would not be read for an UpgradeScreen.
    Screen::Serialize(ar);
    ar("title", title);
    ar("upgradeButton", upgradeButton);
    ar("card", card);
    ar("costs", costs);
    ar("lines", lines);
  }
  // Notes whether the parts were wired by the time Awake ran, which a look at the fields
  // afterwards could not tell. It reaches through card and closeButton, so both must be set by
  // then.
  void Awake() override { wasWhole = title && card->levelText && closeButton->contentText; }
};

ComponentClasses Classes() {
  // The second type of an entry is the class that the first one extends. The array is static so
  // that it is still there after the call.
  static const ComponentClass classes[] = {
      ComponentClassOf<Words, Widget>("Words"),
      ComponentClassOf<Button, Widget>("Button"),
      ComponentClassOf<Screen>("Screen"),
      ComponentClassOf<Card>("Card"),
      ComponentClassOf<UpgradeScreen, Screen>("UpgradeScreen"),
  };
  return classes;
}

struct TemplatesTest : testing::Test {
  TemplatesTest() {
    store.KnowsAllClasses();
    templates.AddClasses(Classes());
    templates.AddClasses(EngineComponents());
    store.AddFile("kit/column.yaml", "class: Box");
    store.AddFile("kit/text.yaml", "class: Words\ntext: none yet");
    store.AddFile("kit/value.yaml", "base: text\nbold: true");
    // `main: text` sends a bare value on to the part called text, so "button closeButton: Close"
    // replaces OK with Close. `contentText: text` wires a field to a part of another name, while
    // `content` finds its part by its own name. The text is bold because it is made from value,
    // not from text.
    store.AddFile("kit/button.yaml", R"(class: Button
main: text
contentText: text
parts:
- column content: [value text: OK])");
    store.AddFile("kit/sheet.yaml", R"(class: Screen
hidesNavBar: true
parts:
- column box:
  - text title
  - button closeButton: Close
  - column content)");
    store.AddFile("upgrade.yaml", R"(class: UpgradeScreen
base: sheet
title: Upgrade
content:
- button upgradeButton: Buy
- column card:
  - text levelText: Level 1
- column costs: [text cash: "10"]
- column lines:
  - text: one
  - text: two
- text hint: {text: later, hidden: true})");
  }
  // Reads what has been added so far, demands that nothing in it is reported, and copies
  // "upgrade". A test with more files adds them before it calls this.
  UpgradeScreen& Open() {
    store.Read();
    EXPECT_THAT(store.problems.Lines(), IsEmpty());
    return Templates::Instance()->Copy(TemplateRef<UpgradeScreen>(store.FindTemplate("upgrade")), world.ActiveScene());
  }

  // The order counts: templates is made from store, and world, declared last, is destroyed first,
  // while the other two still stand.
  AssetStore store;
  Templates templates{store};
  World world;
};

TEST_F(TemplatesTest, NamesDoTheWiring) {
  UpgradeScreen& screen = Open();
  EXPECT_TRUE(screen.wasWhole);
  EXPECT_TRUE(screen.hidesNavBar);
  EXPECT_EQ(screen.title->text, "Upgrade");
  EXPECT_EQ(screen.closeButton->contentText->text, "Close");
  EXPECT_TRUE(screen.closeButton->contentText->bold);
  EXPECT_EQ(screen.closeButton->content.Get(), screen.closeButton->contentText->Object().Parent());
  EXPECT_EQ(screen.upgradeButton->text, "Buy");        // the main part of a button
  EXPECT_EQ(screen.card->levelText->text, "Level 1");  // a class that is put on a part
  EXPECT_EQ(screen.costs.cash->text, "10");            // a group of fields
  ASSERT_EQ(screen.lines.size(), 2u);
  EXPECT_EQ(screen.lines[1]->text, "two");
  EXPECT_FALSE(screen.Object().FindBelow("hint")->IsActive());
  EXPECT_EQ(screen.Object().Components().size(), 2u);  // it took the place of the plain screen, and has one in it
}

TEST_F(TemplatesTest, AClassTakesThePlaceOfItsSimplerFormOnly) {
  // Asks for the simpler Screen on a base that already has an UpgradeScreen. The richer one must
  // stay, or the typed copy below would have nothing to return, and a count of one shows that no
  // second screen was put beside it.
  store.AddFile("again.yaml", "class: Screen\nbase: upgrade\ntitle: Again");
  Open();
  UpgradeScreen& screen = templates.Copy(TemplateRef<UpgradeScreen>(store.FindTemplate("again")), world.ActiveScene());
  EXPECT_EQ(screen.title->text, "Again");
  EXPECT_EQ(screen.Object().AllBelow<Screen>().size(), 1u);
}

TEST_F(TemplatesTest, CopiesAreAlikeAndApart) {
  UpgradeScreen& first = Open();
  // Changes one copy only; if this reached the template, the second copy would say "changed" too.
  first.title->text = "changed";
  UpgradeScreen& second =
      templates.Copy(TemplateRef<UpgradeScreen>(store.FindTemplate("upgrade")), world.ActiveScene());
  EXPECT_EQ(second.title->text, "Upgrade");
  EXPECT_NE(second.card.Get(), first.card.Get());
  EXPECT_EQ(second.card->levelText->text, "Level 1");
  EXPECT_THAT(store.problems.Lines(), IsEmpty());
}

TEST_F(TemplatesTest, PlacesAndAnimators) {
  store.AddClasses(EngineAssets());
  store.AddFile("moves.yaml", "class: Animator\nstates: {idle: {x: [1]}}");
  // Two numbers in `at` are x and z with y left at 0, three are x, y and z. A single scale counts
  // for the three axes.
  store.AddFile("scene.yaml", R"(class: Box
parts:
- Box lamp: {at: [-4, 2], scale: 1.5, turn: 90, animator: moves}
- Box bird: {at: [1, 5, 2]})");
  store.Read();
  SceneObject& scene = templates.Copy(*store.FindTemplate("scene"), world.ActiveScene());
  EXPECT_THAT(store.problems.Lines(), IsEmpty());
  const SceneObject& lamp = *scene.FindBelow("lamp");
  EXPECT_EQ(lamp.place.position, glm::vec3(-4, 0, 2));
  EXPECT_EQ(lamp.place.scale, glm::vec3(1.5f));
  EXPECT_NEAR(lamp.place.Forward().x, 1, 1e-5);
  EXPECT_EQ(scene.FindBelow("bird")->place.position, glm::vec3(1, 5, 2));
  // A step of no length is enough for the animator to apply its first value. It lands in
  // motion.offset and leaves place.position as the template set it.
  world.Step(0);
  EXPECT_EQ(lamp.motion.offset.x, 1);
}

TEST_F(TemplatesTest, EveryPartIsKnownByTheFileThatWasOpened) {
  UpgradeScreen& first = Open();
  const TemplateRef<UpgradeScreen> which(store.FindTemplate("upgrade"));
  // The second screen stands inside the first, yet its names start anew at "upgrade". Equal names
  // are told apart by a number from #2 on, and sheet gives no name because it is only the base.
  UpgradeScreen& second = templates.Copy(which, first.card->Object());
  SceneObject& root = world.Root();
  EXPECT_EQ(PartName(first.Object()), "upgrade");
  EXPECT_EQ(PartName(second.closeButton->Object()), "upgrade.closeButton");
  EXPECT_EQ(FindPart(root, "upgrade"), &first.Object());
  EXPECT_EQ(FindPart(root, "upgrade#2"), &second.Object());
  EXPECT_EQ(FindPart(root, "upgrade.closeButton#2"), &second.closeButton->Object());
  EXPECT_EQ(FindPart(root, "upgrade.closeButton#3"), nullptr);
  EXPECT_EQ(FindPart(root, "sheet.closeButton"), nullptr);
  // The second screen goes with the first, since it stands inside it, and neither is found any
  // more although no frame has ended.
  first.Object().Destroy();
  EXPECT_EQ(FindPart(root, "upgrade"), nullptr);
}

TEST_F(TemplatesTest, ScenesAreReplacedByNameAndAddedByAddress) {
  store.AddFile("scenes/second.yaml", "class: Box\nid: battle");
  Open();
  Scenes scenes(world, templates, store);
  // Load and Add only take note of a wish. It is carried out at the end of such a frame, so the
  // checks before it still see the old state.
  const auto frame = [&] {
    world.Step(0.1f);
    world.EndFrame();
    scenes.EndFrame();
  };
  scenes.Load("battle");
  EXPECT_EQ(world.ActiveScene().name, "scene");
  frame();
  EXPECT_EQ(world.ActiveScene().name, "battle");
  EXPECT_THROW(scenes.Load("nowhere"), std::logic_error);

  std::vector<SceneObject*> added;
  Box& owner = *world.ActiveScene().Get<Box>();
  scenes.Add(store.FindTemplate("upgrade"), owner, [&](SceneObject* scene) { added.push_back(scene); });
  // Even without a template the callback comes, with nullptr, and no sooner than the others.
  scenes.Add(nullptr, owner, [&](SceneObject* scene) { added.push_back(scene); });
  EXPECT_THAT(added, IsEmpty());
  frame();
  ASSERT_EQ(added.size(), 2u);
  EXPECT_TRUE(added[0]->Get<UpgradeScreen>()->wasWhole);
  EXPECT_EQ(added[1], nullptr);

  // The owner is a part of the scene that the next Load replaces, so this callback must be
  // dropped, not called late.
  scenes.Add(nullptr, owner, [](SceneObject*) { FAIL() << "its owner is gone"; });
  scenes.Load("battle");
  frame();
  EXPECT_THAT(store.problems.Lines(), IsEmpty());
}

TEST_F(TemplatesTest, EachMistakeIsToldAtItsLine) {
  store.AddFile("bad.yaml", R"(class: UpgradeScreen
base: sheet
titel: Upgrade
content:
- buton upgradeButton: Buy
- Wrods: x
- text card
- column costs
- column closeButton)");
  // Copying a template that holds itself would never come to an end, so it has to be reported
  // instead.
  store.AddFile("round.yaml", "class: Box\nparts: [round]");
  store.Read();
  templates.Check(world);
  EXPECT_THAT(store.problems.Lines(),
              ElementsAre("bad.yaml:1: cash: no part has this name",
                          "bad.yaml:1: closeButton: several parts are called closeButton",
                          "bad.yaml:1: upgradeButton: no part has this name",
                          "bad.yaml:3: titel: is not a field here; did you mean title?",
                          "bad.yaml:5: there is no template buton; did you mean button?",
                          "bad.yaml:6: there is no class Wrods; did you mean Words?",
                          "bad.yaml:7: levelText: no part has this name", "round.yaml:1: round stands in itself"));
  EXPECT_THAT(world.ActiveScene().Children(), IsEmpty());
}

}  // namespace
}  // namespace morvane::engine
