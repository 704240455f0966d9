#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/base/log.h"
#include "foundation/content/asset_store.h"
#include "foundation/flow/command.h"
#include "foundation/flow/feature_switch.h"

namespace morvane::foundation {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> trace;
int32_t gold = 0;

struct HasGold final : ICondition {
  int32_t amount = 0;
  NumericComparator comp = NumericComparator::greaterOrEqual;
  bool Evaluate() override {
    trace.push_back("gold " + std::to_string(amount));
    return Eval(comp, gold, amount);
  }
  void Serialize(Archive& ar) override {
    ar.Version(1);
    ar.Main("amount", amount);
    ar("comp", comp);
  }
};
struct Say final : ICommand {
  std::string word;
  AssetRef<FeatureSwitchConfig> about;
  bool IsFinished() const override { return true; }
  void OnEnter(StateMachineContext&) override { trace.push_back("enter " + word); }
  void Update(StateMachineContext&) override { trace.push_back(about ? word + " " + about->name : word); }
  void OnExit(StateMachineContext&) override { trace.push_back("exit " + word); }
  void Serialize(Archive& ar) override {
    ar.Version(1);
    ar.Main("word", word);
    ar.Optional("about", about);
  }
};

struct Tutorial final : Asset {
  ConditionList conditions;
  CommandList commands;
  void Serialize(Archive& ar) override {
    ar("conditions", conditions);
    ar("commands", commands);
  }
  void Check(Problems& problems) const override { commands.Check(problems); }
};

struct ScriptTest : testing::Test {
  std::vector<std::string> log;
  LogSink before = SetLogSink([this](LogSeverity severity, std::string_view line) {
    if (severity >= LogSeverity::Warning) log.emplace_back(line);
  });
  ScriptClasses classes;
  AssetStore store;

  ScriptTest() {
    static const Kind conditions[] = {KindOf<ICondition, HasGold>("HasGold", "11111111-2222-3333-4444-555555555555")};
    static const Kind commands[] = {KindOf<ICommand, Say>("Say", "aaaaaaaa-2222-3333-4444-555555555555")};
    classes.AddConditions(MakeKinds(conditions));
    classes.AddCommands(MakeKinds(commands));
    static const AssetClass assets[] = {AssetClassOf<Tutorial>("Tutorial"),
                                        AssetClassOf<FeatureSwitchConfig>("FeatureSwitchConfig")};
    store.AddClasses(assets);
    trace.clear();
    gold = 0;
  }
  ~ScriptTest() override { SetLogSink(before); }

  const Tutorial& Read(const std::string& fields) {
    store.AddFile("tutorials/welcome.yaml", "class: Tutorial\n" + fields);
    store.Read();
    EXPECT_THAT(store.problems.Lines(), IsEmpty());
    return *store.Find<Tutorial>("welcome");
  }
  Commands Script(const std::string& commands) { return Read("commands:\n" + commands).commands.GetCommandList(); }
};

TEST_F(ScriptTest, ConditionsAreAskedInOrderUpToTheFirstThatFails) {
  const ConditionList& list = Read("conditions: [HasGold: 1, HasGold: 5, HasGold: 9]\n").conditions;
  gold = 3;
  EXPECT_FALSE(list.Evaluate());
  EXPECT_THAT(trace, ElementsAre("gold 1", "gold 5"));
  gold = 9;
  EXPECT_TRUE(list.Evaluate());
  EXPECT_TRUE(ConditionList().Evaluate());
}

TEST_F(ScriptTest, OneOfSeveralListsIsEnough) {
  const ConditionList& list = Read("conditions: [OrCondition: [[HasGold: 9], [HasGold: 2, HasGold: 3]]]\n").conditions;
  gold = 2;
  EXPECT_FALSE(list.Evaluate());
  gold = 3;
  EXPECT_TRUE(list.Evaluate());
  EXPECT_FALSE(OrCondition().Evaluate());
}

TEST_F(ScriptTest, AnUnknownConditionIsNeverFulfilledAndLoggedOnce) {
  const ConditionList& list = Read("conditions: [CanFly]\n").conditions;
  for (int i = 0; i < 100; ++i) EXPECT_FALSE(list.Evaluate());
  EXPECT_EQ(log.size(), 1u);
}

TEST_F(ScriptTest, RunsWhatFinishesAtOnceInOneUpdate) {
  store.AddFile("game/beta.yaml", "class: FeatureSwitchConfig\n");
  StateMachine machine(Script("- Say: a\n- Say: {word: b, about: beta}\n"));
  EXPECT_THAT(trace, ElementsAre("enter a"));
  machine.Update();
  EXPECT_THAT(trace, ElementsAre("enter a", "a", "exit a", "enter b", "b beta", "exit b"));
  EXPECT_TRUE(machine.IsFinished());
  EXPECT_TRUE(StateMachine({}).IsFinished());
}

TEST_F(ScriptTest, JumpsBackWhileTheConditionHolds) {
  StateMachine machine(Script(R"(
- LabelCmd: again
- Say: a
- JumpCmd: {name: again, conditions: [HasGold: {amount: 1, comp: less}]}
- WaitForConditionCmd: [HasGold: 2]
- Say: b
)"));
  machine.Update();  // without gold it goes round until its commands are used up, and on in the next frame
  EXPECT_THAT(log, ElementsAre("[ERR] [Statemachine] A script runs in a circle without waiting"));
  gold = 1;
  machine.Update();
  EXPECT_EQ(machine.CommandIndex(), 3);
  machine.Update();
  EXPECT_EQ(machine.CommandIndex(), 3);
  gold = 2;
  machine.Update();
  EXPECT_TRUE(machine.IsFinished());
}

TEST_F(ScriptTest, AJumpForwardIsLoggedAndStepsOn) {
  StateMachine machine(Script("- JumpCmd: end\n- Say: a\n- LabelCmd: end\n"));
  machine.Update();
  EXPECT_TRUE(machine.IsFinished());
  EXPECT_THAT(log, ElementsAre("[ERR] [Statemachine] Unknown jump label: end"));
  EXPECT_EQ(trace.size(), 3u);
}

TEST_F(ScriptTest, StepsOverUnknownCommands) {
  Commands commands = Script("- Say: a\n- Dance: wildly\n- Say: b\n- Dance\n");
  ASSERT_EQ(commands.size(), 4u);
  EXPECT_FALSE(commands[1]);
  StateMachine machine(std::move(commands));
  machine.Update();
  EXPECT_TRUE(machine.IsFinished());
  EXPECT_THAT(trace, ElementsAre("enter a", "a", "exit a", "enter b", "b", "exit b"));
}

TEST_F(ScriptTest, ChecksLabels) {
  store.AddFile(
      "tutorials/wrong.yaml",
      "class: Tutorial\ncommands:\n- JumpCmd: b\n- LabelCmd: a\n- LabelCmd: a\n- JumpCmd: c\n- LabelCmd: b\n");
  store.Read();
  store.Check();
  EXPECT_THAT(store.problems.Lines(),
              ElementsAre("tutorials/wrong.yaml:2: commands: Duplicate Label in CommandList: a",
                          "tutorials/wrong.yaml:2: commands: JumpCmd references a label further down: b",
                          "tutorials/wrong.yaml:2: commands: JumpCmd references unknown label: c"));
}

// ---- the stored form

std::string Hex(std::string_view bytes) {
  std::string hex;
  for (const char c : bytes) hex.append({"0123456789abcdef"[(c >> 4) & 15], "0123456789abcdef"[c & 15]});
  return hex;
}

TEST_F(ScriptTest, StoresAJumpByteForByte) {
  JumpCmd jump;
  jump.internalId = "i";
  jump.name = "up";
  HasGold condition;
  condition.amount = 2;
  jump.conditions.Add(condition);
  const StoredScript stored = Pack<ICommand>(jump, classes.Commands(), "Command");
  const std::string blob = ToBase64("\x01\x24" + std::string(3, 0) + "11111111-2222-3333-4444-555555555555" + "\x01" +
                                    std::string(3, 0) + "\x02" + std::string(3, 0) + "\x03" + std::string(3, 0));
  EXPECT_EQ(Hex(*FromBase64(stored.data)), "0124000000" + Hex("F57230E4-9959-4713-916D-01580697CFAA") +
                                               "03000000"
                                               "0101000000" +
                                               Hex("i") + "0102000000" + Hex("up") +
                                               "01000000"
                                               "01000000"
                                               "01000000"
                                               "01" +
                                               Hex({"\x48\0\0\0", 4}) + Hex(blob) + "00000000");
}

TEST_F(ScriptTest, ReadsOlderJumps) {
  const auto decode = [&](const std::string& record) {
    const std::string head = "\x01\x24" + std::string(3, 0) + "F57230E4-9959-4713-916D-01580697CFAA";
    return Unpack<ICommand>({ToBase64(head + record), {}}, classes.Commands(), "Command");
  };
  const std::string name = "\x01\x02" + std::string(3, 0) + "up";
  const auto one = decode("\x01" + std::string(3, 0) + name);
  ASSERT_TRUE(one);
  EXPECT_EQ(static_cast<JumpCmd&>(*one).name, "up");
  const auto two = decode("\x02" + std::string(3, 0) + name + "\x01" + std::string(7, 0));
  ASSERT_TRUE(two);
  EXPECT_TRUE(static_cast<JumpCmd&>(*two).conditions.Empty());
  EXPECT_FALSE(decode("\x09" + std::string(3, 0) + name));
  EXPECT_THAT(log, ElementsAre("[ERR] [Statemachine] JumpCmd: Unknown data blob version: 9"));
}

TEST_F(ScriptTest, FeatureSwitches) {
  FeatureSwitchConfig config;
  FeatureSwitchCondition condition;
  condition.featureSwitch = &config;
  ConditionList list;
  list.Add(condition);
  EXPECT_TRUE(list.Evaluate());
  config.forceDisable = true;
  EXPECT_FALSE(list.Evaluate());
  condition.comp = BooleanComparator::isFalse;
  EXPECT_TRUE(condition.Evaluate());
}

TEST(Comparators, UnknownOnesNeverHold) {
  EXPECT_FALSE(Eval(static_cast<NumericComparator>(9), 1, 1));
  EXPECT_FALSE(Eval(static_cast<BooleanComparator>(9), true));
  EXPECT_TRUE(Eval(NumericComparator::lessOrEqual, 1.5, 1.5));
}

}  // namespace
}  // namespace morvane::foundation
