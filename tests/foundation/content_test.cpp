// Every written form of content into a handful of classes, and the mistakes that people make.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <unordered_map>

#include "foundation/content/asset_store.h"
#include "foundation/content/content_reader.h"
#include "foundation/flow/condition.h"
#include "foundation/time/timing.h"

namespace morvane::foundation {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

enum class Rarity : int32_t { Common, Rare, Epic };
EnumNames NamesOf(Rarity) {
  static const char* const names[] = {"Common", "Rare", "Epic"};
  return MakeNames(names);
}

// In a list, a pair does for the two fields: 25: 2 gives level 25 and value 2. Levels must rise
// from pair to pair, so {20: 1, 10: 2} is a mistake.
struct LevelValue {
  int32_t level = 0;
  double value = 0;
  void Serialize(Archive& ar) {
    ar("level", level);
    ar("value", value);
  }
};

// A type with a written form of its own: the kind stands before the name.
struct Curve {
  std::string kind;
  double baseValue = 0;
  std::vector<LevelValue> multipliers;
  void Serialize(Archive& ar) {
    // The kind word is the one before the field's name, as Expo in Expo cost. Without one the
    // pointer is null and kind keeps what it has.
    if (const std::string* word = ar.KindWord()) kind = *word;
    // Main names the field that a bare value goes to: Const cost: 4 sets baseValue to 4, as
    // {baseValue: 4} would.
    ar.Main("baseValue", baseValue);
    ar("multipliers", multipliers);
  }
};

// Having no Main field, a Stat must be written with field names; strength: 5 is a mistake. A field
// left out keeps its default, so {growth: 1.5} leaves baseValue at 10.
struct Stat {
  double baseValue = 10;
  double growth = 1;
  void Serialize(Archive& ar) {
    ar("baseValue", baseValue);
    ar("growth", growth);
  }
};

struct Action : Asset {
  std::string desc;
  void Serialize(Archive& ar) override { ar("desc", desc); }
};
struct Move final : Action {
  double speed = 1;
  void Serialize(Archive& ar) override {
    Action::Serialize(ar);
    ar.Main("speed", speed);
  }
};
struct Effect;
struct Attack final : Action {
  double range = 1;
  std::vector<AssetRef<Effect>> effects;
  void Serialize(Archive& ar) override {
    Action::Serialize(ar);
    ar("range", range);
    ar("effects", effects);
  }
};
// Strength is pure, so an Effect cannot be made; content has to name a kind such as Stun or Slow.
struct Effect : Asset {
  virtual int Strength() const = 0;
};
struct Stun final : Effect {
  int32_t seconds = 1;
  int Strength() const override { return seconds; }
  void Serialize(Archive& ar) override { ar.Main("seconds", seconds); }
};
struct Slow final : Effect {
  int Strength() const override { return -1; }
};

struct Hero final : Asset {
  std::string id;
  std::string title;
  Rarity rarity = Rarity::Common;
  int32_t health = 10;
  bool isBoss = false;
  Stat strength;
  MVTimeSpan rest;
  int32_t restSeconds = 0;
  Color color;
  Curve cost;
  std::vector<std::string> tags;
  std::vector<LevelValue> growth;
  AssetRef<Action> move;
  AssetRef<Attack> attack;
  AssetRef<Hero> better;
  PictureRef sprite;
  void Serialize(Archive& ar) override {
    // Without a written id the asset's own name is taken. An id is not handed down either: rat
    // starts from _enemy with id nobody and still gets the id rat.
    ar.Id("id", id);
    ar("title", title);
    // Pictures named inside the text count as used: a sprite tag for cash in the title keeps
    // cash.svg out of the reports of CheckUse.
    ar.Words(title);
    ar("rarity", rarity);
    ar("health", health);
    ar("isBoss", isBoss);
    ar("strength", strength);
    ar("rest", rest);
    ar("restSeconds", restSeconds);
    ar("color", color);
    ar("cost", cost);
    ar("tags", tags);
    ar("growth", growth);
    // An optional reference may be left out and is then empty, whereas a plain one, such as boss
    // in Encounter, is reported as missing.
    ar.Optional("move", move);
    ar.Optional("attack", attack);
    ar.Optional("better", better);
    ar("sprite", sprite);
  }
  void Check(Problems& problems) const override {
    if (health <= 0) problems.Add("health", "must be above 0");
  }
};

struct Fighter {
  AssetRef<Hero> hero;
  int32_t level = 1;
  void Serialize(Archive& ar) {
    // A bare name in a list of fighters is the hero, so rat stands for {hero: rat} with level 1.
    ar.Main("hero", hero);
    ar("level", level);
  }
};
struct State {
  std::string name;
  double seconds = 1;
  std::vector<std::string> tracks;
  void Serialize(Archive& ar) {
    // When states are written by name, the key becomes the Id field: idle: {seconds: 2} gives a
    // State called idle.
    ar.Id("name", name);
    ar("seconds", seconds);
    // Fields that are not named above become tracks by their keys instead of being reported as
    // unknown: of seconds and arm.turn, only arm.turn lands here.
    for (const ContentNode* track : ar.OtherFields()) tracks.push_back(track->key);
  }
};
struct Drops final : Asset {
  // As a pair, an entry takes rarity from the key and chance from the kind word and the value:
  // Expo Rare: {baseValue: 4} is Rare with an Expo curve of base value 4.
  struct Entry {
    Rarity rarity = Rarity::Common;
    Curve chance;
    void Serialize(Archive& ar) {
      ar("rarity", rarity);
      ar("chance", chance);
    }
  };
  std::vector<Entry> entries;
  std::vector<Curve> curves;
  void Serialize(Archive& ar) override {
    ar.Main("entries", entries);
    ar("curves", curves);
  }
};
struct Growth final : Asset {
  std::vector<LevelValue> values;
  // Main lets the pairs stand for the whole asset, so a Level can write growth: {5: 6} in place of
  // a name.
  void Serialize(Archive& ar) override { ar.Main("values", values); }
};
// growth keeps a reference to the Growth asset, while own holds values itself; given the name of a
// Growth, as in own: steps, it gets that asset's values.
struct Level final : Asset {
  AssetRef<Growth> growth;
  std::vector<LevelValue> own;
  void Serialize(Archive& ar) override {
    ar("growth", growth);
    ar("own", own);
  }
};
struct Encounter final : Asset {
  AssetRef<Hero> boss;
  std::vector<Fighter> wave;
  std::vector<AssetRef<Hero>> reserve;
  std::vector<State> states;
  void Serialize(Archive& ar) override {
    ar("boss", boss);
    ar("wave", wave);
    ar("reserve", reserve);
    ar("states", states);
  }
};

AssetClasses TestClasses() {
  // The second type is the base under which a class fits: Move may stand where an Action is asked
  // for, but Stun may not.
  static const AssetClass classes[] = {
      AssetClassOf<Action>("Action"),       AssetClassOf<Move, Action>("Move"), AssetClassOf<Attack, Action>("Attack"),
      AssetClassOf<Effect>("Effect"),       AssetClassOf<Stun, Effect>("Stun"), AssetClassOf<Slow, Effect>("Slow"),
      AssetClassOf<Encounter>("Encounter"), AssetClassOf<Hero>("Hero"),         AssetClassOf<Drops>("Drops"),
      AssetClassOf<Growth>("Growth"),       AssetClassOf<Level>("Level"),
  };
  return classes;
}

struct ContentTest : testing::Test {
  AssetStore store;
  ContentTest() {
    store.AddClasses(TestClasses());
    // From here on a class name that the store does not know is a mistake. ContentOfSomeClasses
    // leaves this call out and gets no reports for such names.
    store.KnowsAllClasses();
  }
  const Hero& ReadHero(const std::string& fields) {
    store.AddFile("heroes/drummer.yaml", "class: Hero\n" + fields);
    store.Read();
    const Hero* hero = store.Find<Hero>("drummer");
    if (!hero) throw std::logic_error("no hero");
    return *hero;
  }
  std::vector<std::string> Mistakes() { return store.problems.Lines(); }
};

TEST_F(ContentTest, ReadsEveryWrittenForm) {
  store.AddFile("pictures/heroes/drummer_face.svg");
  store.AddFile("ui/colors.yaml", "class: Colors\ngain: 7fd884\nshade: 00000080\n");
  store.AddFile("heroes/walk.yaml", "class: Move\nspeed: 4\n");
  const Hero& hero = ReadHero(R"(
title: "A roll: of ##1##"   # a remark
rarity: Epic
health: 90
isBoss: true
strength: {growth: 1.5}
rest: 2h 30m
restSeconds: 1m 5s
color: gain
Expo cost: {baseValue: 3, multipliers: {10: 1.5, 25: 2}}
tags: [PlayerHero, Front]
growth: {1: 0.5, 20: 4}
move: walk
attack:
  range: 6
  effects:
  - Stun: 3
  - Slow
better: drummer
sprite: drummer_face
)");
  EXPECT_THAT(Mistakes(), IsEmpty());
  EXPECT_EQ(hero.id, "drummer");
  EXPECT_EQ(hero.title, "A roll: of ##1##");
  EXPECT_EQ(hero.rarity, Rarity::Epic);
  EXPECT_EQ(hero.health, 90);
  EXPECT_TRUE(hero.isBoss);
  EXPECT_EQ(hero.strength.baseValue, 10);
  EXPECT_EQ(hero.strength.growth, 1.5);
  EXPECT_EQ(hero.rest.hours, 2);
  // A time also fits a whole number and is then counted in seconds: 1m 5s is 60 + 5.
  EXPECT_EQ(hero.restSeconds, 65);
  EXPECT_EQ(hero.color, (Color{0x7f, 0xd8, 0x84, 255}));
  EXPECT_EQ(hero.cost.kind, "Expo");
  EXPECT_EQ(hero.cost.multipliers.at(1).level, 25);
  EXPECT_EQ(hero.cost.multipliers.at(1).value, 2);
  EXPECT_THAT(hero.tags, ElementsAre("PlayerHero", "Front"));
  EXPECT_EQ(hero.growth.at(0).value, 0.5);
  EXPECT_EQ(hero.move.Get(), store.Find<Move>("walk"));
  EXPECT_EQ(hero.attack->range, 6);
  // An asset written in place is named after its owner and field, and in a list also by its place
  // counted from 1, hence effects#2 for Slow.
  EXPECT_EQ(hero.attack->name, "drummer.attack");
  ASSERT_EQ(hero.attack->effects.size(), 2u);
  EXPECT_EQ(hero.attack->effects[0]->Strength(), 3);
  EXPECT_EQ(hero.attack->effects[1]->Strength(), -1);
  EXPECT_EQ(hero.attack->effects[1]->name, "drummer.attack.effects#2");
  EXPECT_EQ(hero.better.Get(), &hero);
  EXPECT_EQ(hero.sprite->path, "pictures/heroes/drummer_face.svg");
}

TEST_F(ContentTest, ReportsPicturesAndSoundsThatNobodyUses) {
  for (const char* file : {"pictures/face.svg", "pictures/cash.svg", "pictures/old.svg", "sounds/roar.ogg"}) {
    store.AddFile(file);
  }
  ReadHero("sprite: face\ntitle: \"<sprite=cash> 5\"\n");
  ASSERT_THAT(Mistakes(), IsEmpty());
  store.CheckUse();
  // face is used by the sprite field and cash by the title, so old and roar remain. The problem
  // concerns the file as a whole, so its line is 0.
  EXPECT_THAT(Mistakes(), ElementsAre("pictures/old.svg:0: nobody uses it", "sounds/roar.ogg:0: nobody uses it"));
}

TEST_F(ContentTest, ListsOfAssetsHaveNoGaps) {
  store.AddFile("heroes/fight.yaml", "class: Encounter\nboss: drummer\nreserve: [drummer, drumer]\n");
  ReadHero("");
  EXPECT_EQ(Mistakes().size(), 1u);
  // drumer is reported once and left out of the list, so that code walking the list meets no empty
  // reference.
  EXPECT_EQ(store.Find<Encounter>("fight")->reserve.size(), 1u);
}

// Values are laid over each other: the base first, then what stands at the top of the file, then
// the asset's own fields. Single fields are merged, so strength keeps baseValue 5 beside growth 3,
// while lists and pairs are replaced whole: rat's growth has one entry, not three.
TEST_F(ContentTest, StartsFromOthers) {
  store.AddFile("heroes/walk.yaml", "class: Move\nspeed: 4\n");
  store.AddFile("enemies/_enemy.yaml", R"(
class: Hero
id: nobody
health: 60
strength: {baseValue: 5, growth: 2}
growth: {10: 1, 20: 2}
Const cost: 4
tags: [Enemy, Small]
move: walk
)");
  store.AddFile("enemies/cellar.yaml", R"(
base: _enemy
title: Beast
assets:
  rat: {title: Rat, strength: {growth: 3}, growth: {5: 5}, cost: 6}
  bat: {base: rat, id: night_bat, tags: [Flying], move: none}
  cat: {walk move: 7}
)");
  store.Read();
  EXPECT_THAT(Mistakes(), IsEmpty());
  const Hero& rat = *store.Find<Hero>("rat");
  EXPECT_EQ(rat.id, "rat");
  EXPECT_EQ(rat.title, "Rat");
  EXPECT_EQ(rat.health, 60);
  EXPECT_EQ(rat.strength.baseValue, 5);
  EXPECT_EQ(rat.strength.growth, 3);
  EXPECT_EQ(rat.growth.size(), 1u);
  EXPECT_EQ(rat.cost.kind, "Const");
  // The kind comes from Const cost in _enemy; writing only cost: 6 changes the value and leaves
  // the kind.
  EXPECT_EQ(rat.cost.baseValue, 6);
  const Hero& bat = *store.Find<Hero>("bat");
  EXPECT_EQ(bat.id, "night_bat");
  EXPECT_EQ(bat.title, "Beast");  // what stands above holds for all of the file
  EXPECT_EQ(bat.strength.growth, 3);
  EXPECT_THAT(bat.tags, ElementsAre("Flying"));
  EXPECT_FALSE(bat.move);
  // walk move: 7 makes a Move of the hero's own that starts from walk, with the 7 going to the
  // Main field speed.
  const auto* gait = dynamic_cast<const Move*>(store.Find<Hero>("cat")->move.Get());
  ASSERT_TRUE(gait);
  EXPECT_EQ(gait->speed, 7);
}

TEST_F(ContentTest, ListsTakeNamesFoldersAndNamedThings) {
  store.AddFile("enemies/_enemy.yaml", "class: Hero\n");
  store.AddFile("enemies/cellar.yaml", "base: _enemy\nassets: {rat: {health: 5}, bat: {health: 6}}\n");
  store.AddFile("heroes/drummer.yaml", "class: Hero\n");
  store.AddFile("dungeons/cellar_fight.yaml", R"(
class: Encounter
boss: rat
wave: [rat, {hero: bat, level: 3}]
reserve: enemies/
states:
  idle: {seconds: 2, arm.turn: [0, 1]}
  walk: {}
)");
  store.Read();
  EXPECT_THAT(Mistakes(), IsEmpty());
  const Encounter& fight = *store.Find<Encounter>("cellar_fight");
  const Hero* rat = store.Find<Hero>("rat");
  const Hero* bat = store.Find<Hero>("bat");
  ASSERT_EQ(fight.wave.size(), 2u);
  EXPECT_EQ(fight.wave[0].hero.Get(), rat);
  EXPECT_EQ(fight.wave[1].level, 3);
  // A folder stands for the heroes in it, in the order of their names; _enemy is left out because
  // a leading underscore marks a template.
  EXPECT_THAT(fight.reserve, ElementsAre(AssetRef<Hero>(bat), AssetRef<Hero>(rat)));
  ASSERT_EQ(fight.states.size(), 2u);
  EXPECT_EQ(fight.states[0].name, "idle");
  EXPECT_EQ(fight.states[0].seconds, 2);
  EXPECT_THAT(fight.states[0].tracks, ElementsAre("arm.turn"));
  EXPECT_EQ(fight.states[1].name, "walk");
  EXPECT_EQ(store.All<Hero>().size(), 3u);
}

TEST_F(ContentTest, PairsMayHoldKindsOrStandInAnAsset) {
  store.AddFile("game/drops.yaml", R"(
class: Drops
entries: {Expo Rare: {baseValue: 4}, Const Epic: 5}
curves: [Const: 3, Linear: {baseValue: 2}]
)");
  store.AddFile("game/steps.yaml", "class: Growth\nvalues: {1: 2, 3: 4}\n");
  store.AddFile("game/levels.yaml", R"(
class: Level
assets:
  one: {growth: steps, own: steps}
  two: {growth: {5: 6}, own: {7: 8}}
)");
  store.Read();
  EXPECT_THAT(Mistakes(), IsEmpty());
  const Drops& drops = *store.Find<Drops>("drops");
  ASSERT_EQ(drops.entries.size(), 2u);
  EXPECT_EQ(drops.entries[0].rarity, Rarity::Rare);
  EXPECT_EQ(drops.entries[0].chance.kind, "Expo");
  EXPECT_EQ(drops.entries[0].chance.baseValue, 4);
  EXPECT_EQ(drops.entries[1].chance.kind, "Const");
  EXPECT_EQ(drops.entries[1].chance.baseValue, 5);
  ASSERT_EQ(drops.curves.size(), 2u);
  EXPECT_EQ(drops.curves[0].kind, "Const");
  EXPECT_EQ(drops.curves[0].baseValue, 3);
  EXPECT_EQ(drops.curves[1].baseValue, 2);
  const Level& one = *store.Find<Level>("one");
  EXPECT_EQ(one.growth.Get(), store.Find<Growth>("steps"));
  EXPECT_EQ(one.own.at(1).value, 4);
  const Level& two = *store.Find<Level>("two");
  EXPECT_EQ(two.growth->values.at(0).level, 5);
  EXPECT_EQ(two.own.at(0).value, 8);
}

TEST_F(ContentTest, ReportsMistakesWithFileLineAndField) {
  struct Case {
    std::string fields;
    std::string mistake;  // after "heroes/drummer.yaml:"
  };
  store.AddFile("ui/colors.yaml", "class: Colors\ngain: 7fd884\n");
  store.AddFile("pictures/drum.svg");
  store.AddFile("heroes/walk.yaml", "class: Move\nspeed: 4\n");
  store.AddFile("heroes/_gait.yaml", "class: Move\n");
  const Case cases[] = {
      {"helth: 5", "2: helth: is not a field here; did you mean health?"},
      {"title: Drummer\nstrength:\n  groth: 5", "4: groth: is not a field here; did you mean growth?"},
      {"health: many", "2: health: a whole number is expected, not 'many'"},
      {"health: 1.5", "2: health: a whole number is expected, not '1.5'"},
      {"health: 99999999999", "2: health: a whole number is expected, not '99999999999'"},
      {"health: [1]", "2: health: a whole number is expected, not a list"},
      {"isBoss: yes", "2: isBoss: true or false is expected, not 'yes'"},
      {"rarity: Rrae", "2: rarity: 'Rrae' is none of these: Common, Rare, Epic; did you mean Rare?"},
      {"rest: soon", "2: rest: a time as in 2h 30m is expected"},
      {"color: gian", "2: color: 'gian' is no colour; did you mean gain?"},
      {"sprite: durm", "2: sprite: there is no picture durm; did you mean drum?"},
      {"move: wlak", "2: move: there is no wlak; did you mean walk?"},
      {"move: drummer", "2: move: drummer is a Hero and does not fit here"},
      {"move: _gait", "2: move: _gait is only there to start from"},
      {"Mvoe move: 3", "2: move: there is no Mvoe; did you mean Move?"},
      {"Stun move: 3", "2: move: Stun does not fit here"},
      {"attack: {effects: [Stunn: 2]}", "2: effects: there is no Stunn; did you mean Stun?"},
      {"attack: {effects: {Stun: 2}}", "2: Stun: a list is expected: begin each line with a dash"},
      {"attack: {effects: [{seconds: 2}]}", "2: effects: say which kind: Slow, Stun"},
      {"attack: {rnge: 2}", "2: rnge: is not a field here; did you mean range?"},
      {"strength: 5", "2: strength: '5' stands alone where fields are expected: baseValue, growth"},
      {"tags: Front", "2: tags: a list is expected, not 'Front'"},
      {"growth: {20: 1, 10: 2}", "2: 10: levels must rise"},
      {"health: 5\nhealth: 6", "3: health: stands here twice"},
      {"title:", "2: title: nothing follows the colon"},
      {"title: Hits one\n  enemy", "3: runs on from the line above: mend its indent, or put the text in quotes"},
      {"title: Für #1 drummers", "2: a # after a space begins a comment: put the text in quotes"},
      {"title: *drum", "2: * has a meaning of its own here: put the text in quotes"},
      {"title: &drum a", "2: & has a meaning of its own here: put the text in quotes"},
      {"title: !drum", "2: ! has a meaning of its own here: put the text in quotes"},
      {"health: 0", "2: health: must be above 0"},
      {"base: drummer", "2: base: starts from itself in a circle"},
  };
  for (const Case& one : cases) {
    // Each case gets a store of its own, since exactly one line is expected: a mistake must not
    // draw others after it or be mixed with those of an earlier case.
    AssetStore other;
    other.AddClasses(TestClasses());
    other.KnowsAllClasses();
    other.AddFile("ui/colors.yaml", "class: Colors\ngain: 7fd884\n");
    other.AddFile("pictures/drum.svg");
    other.AddFile("heroes/walk.yaml", "class: Move\nspeed: 4\n");
    other.AddFile("heroes/_gait.yaml", "class: Move\n");
    other.AddFile("heroes/drummer.yaml", "class: Hero\n" + one.fields + "\n");
    other.Read();
    other.Check();
    EXPECT_THAT(other.problems.Lines(), ElementsAre("heroes/drummer.yaml:" + one.mistake)) << one.fields;
  }
}

// Reports come in byte order of the paths, where the capital G stands before a. The reference to e
// in enemies/h.yaml draws no report of its own, as e itself is already reported.
TEST_F(ContentTest, ReportsFilesThatCannotStand) {
  store.AddFile("heroes/drummer.yaml", "class: Hero\n");
  store.AddFile("heroes/a.yaml", "class: Heero\n");
  store.AddFile("heroes/b.yaml", "title: x\n");
  store.AddFile("heroes/c.yaml", "base: drumer\n");
  store.AddFile("heroes/d.yaml", "class: Effect\n");
  store.AddFile("heroes/e.yaml", "class: Hero\ntitle: [\n");
  store.AddFile("heroes/f.yaml", "");
  store.AddFile("heroes/G.yaml", "class: Hero\n");
  store.AddFile("enemies/d.yaml", "class: Hero\nbetter: e\n");
  store.AddFile("enemies/h.yaml", "class: Encounter\nwave: [e]\n");
  store.Read();
  EXPECT_THAT(Mistakes(),
              ElementsAre("enemies/d.yaml:1: d is also in heroes/d.yaml", "enemies/h.yaml:1: boss: is missing",
                          "heroes/G.yaml:0: a name holds small letters, digits and _ only",
                          "heroes/a.yaml:1: class: there is no class Heero; did you mean Hero?",
                          "heroes/b.yaml:1: neither class nor base is given",
                          "heroes/c.yaml:1: base: there is no drumer; did you mean drummer?",
                          "heroes/d.yaml:1: class: Effect says too little: name one of its kinds",
                          "heroes/e.yaml:3: did not find expected node content", "heroes/f.yaml:1: the file is empty"));
}

// A library's tests read what they know and leave the rest alone.
TEST(ContentOfSomeClasses, OthersStayUnread) {
  AssetStore store;
  store.AddClasses(TestClasses());
  // The unknown Burn, the picture without a file and the hero of an unknown class all pass in
  // silence; the sprite still keeps its name, while better stays empty.
  store.AddFile("heroes/drummer.yaml", "class: Hero\nsprite: drum\nattack: {effects: [Burn: 3]}\nbetter: figure\n");
  store.AddFile("heroes/figure.yaml", "class: BattleFigure\nanything: 5\n");
  store.Read();
  EXPECT_THAT(store.problems.Lines(), IsEmpty());
  EXPECT_FALSE(store.Find<Hero>("drummer")->better);
  EXPECT_EQ(store.Find<Hero>("drummer")->sprite->name, "drum");
  EXPECT_TRUE(store.FindTemplate("figure"));
}

// ---- parts of a template, with a stand-in for the engine

struct Label {};
struct Panel final {
  ConditionList condition;
  Part<Label> costText;
  Part<Label> note;
  Part<Label> title;
  // Inside the group the search goes below its name, so this costText is upgrade/costText and not
  // the one above.
  struct Group {
    Part<Label> costText;
    void Serialize(Archive& ar) { ar("costText", costText); }
  } upgrade;
  std::vector<Part<Label>> rows;
  int32_t lines = 1;
  void Serialize(Archive& ar) {
    ar("costText", costText);
    ar("condition", condition);
    ar.Optional("note", note);
    ar("title", title);
    ar("upgrade", upgrade);
    ar("rows", rows);
    ar("lines", lines);
  }
};

// Parts by path: "upgrade/costText".
struct TestParts final : PartFinder {
  // A map keeps its entries in place when others are added, so links to them hold, and it is
  // sorted, which EnterGroup relies on.
  std::map<std::string, Label, std::less<>> parts;
  // The links share this one, so letting go of it ends every part at once.
  std::shared_ptr<int> life = std::make_shared<int>();
  std::string group;
  PartLink Link(const std::string& path) {
    const auto found = parts.find(path);
    return found == parts.end() ? PartLink{} : PartLink{&found->second, life};
  }
  // mistake is filled for any type but Label, while the link is looked up all the same; a name
  // that is not there gives an empty link and no mistake.
  PartLink Find(std::string_view name, const ContentNode*, TypeId type, std::string& mistake) override {
    if (type != TypeIdOf<Label>()) mistake = "is a Label";
    return Link(group + std::string(name));
  }
  // Parts come in the order of their paths as text: rows/1 before rows/2, but rows/10 would stand
  // between them.
  std::vector<PartLink> FindInside(std::string_view name, TypeId, std::string&) override {
    std::vector<PartLink> inside;
    for (auto& [path, part] : parts) {
      if (path.starts_with(std::string(name) + "/")) inside.push_back({&part, life});
    }
    return inside;
  }
  bool EnterGroup(std::string_view name) override {
    const std::string inside = std::string(name) + "/";
    // lower_bound gives the first path not before upgrade/; if even that one does not begin with
    // it, the group has no parts and is not entered.
    if (parts.lower_bound(inside) == parts.end() || !parts.lower_bound(inside)->first.starts_with(inside)) return false;
    group = inside;
    return true;
  }
  void LeaveGroup() override { group.clear(); }
  std::vector<std::string_view> Names() const override {
    std::vector<std::string_view> names;
    for (const auto& part : parts) names.push_back(part.first);
    return names;
  }
};

struct PartTest : testing::Test {
  AssetStore store;
  TestParts parts;
  Panel panel;
  // The content has to parse, for node is used as it is. Reader and store share one list of
  // problems, so tests see both.
  void Read(const std::string& fields) {
    const std::optional<ContentNode> node = ParseContent("ui/panel.yaml", fields, store.problems);
    ContentReader reader(store, *node, "panel", &parts, &store.problems);
    reader.Read(panel);
    reader.Finish();
  }
};

TEST_F(PartTest, FieldsFindTheirParts) {
  panel.condition.Add(PlatformCondition());
  for (const char* name : {"costText", "headline", "upgrade/costText", "rows/1", "rows/2"}) parts.parts[name];
  Read("class: Panel\ntitle: headline\nlines: 3\n");
  EXPECT_THAT(store.problems.Lines(), IsEmpty());
  // costText is not written and finds the part of its own name, while title is sent to headline.
  EXPECT_EQ(panel.costText.Get(), &parts.parts["costText"]);
  EXPECT_EQ(panel.title.Get(), &parts.parts["headline"]);
  EXPECT_EQ(panel.upgrade.costText.Get(), &parts.parts["upgrade/costText"]);
  EXPECT_FALSE(panel.note);
  EXPECT_FALSE(panel.condition.Empty());  // not written: as the class made it
  ASSERT_EQ(panel.rows.size(), 2u);
  EXPECT_EQ(panel.rows[1].Get(), &parts.parts["rows/2"]);
  EXPECT_EQ(panel.lines, 3);
  parts.life.reset();
  // Once life is gone a part tests as empty, and using it throws instead of reaching a dead
  // object.
  EXPECT_FALSE(panel.costText);
  EXPECT_THROW(*panel.costText, std::logic_error);
}

TEST_F(PartTest, ReportsPartsThatNobodyGives) {
  for (const char* name : {"notes", "costTxt"}) parts.parts[name];
  Read("class: Panel\ntitle: nots\n");
  EXPECT_THAT(store.problems.Lines(),
              ElementsAre("ui/panel.yaml:1: costText: no part has this name; did you mean costTxt?",
                          "ui/panel.yaml:1: note: no part has this name; did you mean notes?",
                          "ui/panel.yaml:2: title: no part is called nots; did you mean notes?"));
}

}  // namespace
}  // namespace morvane::foundation
