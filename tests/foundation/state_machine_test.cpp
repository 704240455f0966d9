/*
 * Checks the order in which a state machine begins, updates and ends its states, and how tasks
 * built on states run in sequence or get selected. States and callbacks append to the Log that the
 * machine was created with, so one string shows the whole course. The machine shares ownership of
 * its states, and several tests give theirs away to show that a state stays alive while its own
 * code is running.
 */
#include "foundation/flow/state_machine.h"

#include <gtest/gtest.h>

#include <string>

#include "foundation/flow/tasks.h"

using namespace morvane::foundation;

namespace {

// The context writes down what happens.
struct Log {
  std::string text;
};

// Writes +a when it begins, a for an update and -a when it ends. It succeeds once left has counted
// down to zero; the default of 99 is more than any test here uses up.
struct Named : TaskState<Log> {
  explicit Named(char n, int updates = 99) : name(n), left(updates) {}
  void BeginState() override { context->text += {'+', name}; }
  void EndState() override { context->text += {'-', name}; }
  void OnUpdate() override { context->text += name, --left; }
  bool SuccessCondition() override { return left <= 0; }
  char name;
  int left;
};

TEST(StateMachine, EndsTheOldStateBeforeTheNewOneBegins) {
  Log log;
  FiniteStateMachine<Log> machine(log);
  // Without a state an update does nothing.
  machine.OnUpdate();
  const auto a = std::make_shared<Named>('a');
  machine.SwitchState(a);
  machine.OnUpdate();
  // Switching to the state that is already current ends it and begins it again, hence "-a+a".
  machine.SwitchState(a);
  machine.SwitchState(std::make_shared<Named>('b'));
  machine.SwitchState(nullptr);
  machine.OnUpdate();
  EXPECT_EQ(log.text, "+aa-a+a-a+b-b");
}

TEST(SequenceTask, StaysOnATaskThatFailsAndTellsWhenItIsLeft) {
  Log log;
  FiniteStateMachine<Log> machine(log);
  const auto sequence = std::make_shared<SequenceTask<Log>>();
  sequence->AddTask(std::make_unique<Named>('a', 1));
  sequence->AddTask(std::make_unique<Named>('z'));
  // Goes in front of z, which was added earlier. The throw counts as a failure of the task, not of
  // the test.
  sequence->AddTaskAndDoNext(std::make_unique<LogicTask<Log>>([](Log& l) { throw l.text += 't'; }, true));
  sequence->OnFail = [](Log& l) { l.text += " failed "; };
  sequence->OnCancel = [](Log& l) { l.text += " left"; };
  machine.SwitchState(sequence);
  for (int i = 0; i < 3; ++i) machine.OnUpdate();
  machine.SwitchState(nullptr);
  // The failing task is tried again, so t appears twice, but the failure is told once. z never
  // begins because the sequence doesn't get past t.
  EXPECT_EQ(log.text, "+aa-at failed t left");
}

TEST(SelectorState, TakesTheFirstOfferWhoseTaskIsCheckedAtOnce) {
  Log log;
  FiniteStateMachine<Log> machine(log);
  const auto holds = [](Log&) { return true; };
  // Success and failure conditions both hold, and one update reports both, success first.
  const auto wait = std::make_shared<WaitForCondition<Log>>(holds, holds);
  wait->OnSuccess = [](Log& l) { l.text += "success "; };
  wait->OnFail = [](Log& l) { l.text += "failure"; };
  const auto selector = std::make_shared<SelectorState<Log>>();
  // An offer of nullptr is passed over; the third one is not used because the second has a task.
  selector->AddCondition([](Log&) { return nullptr; });
  selector->AddCondition([&](Log&) { return wait; });
  selector->AddCondition([](Log&) { return std::make_shared<Named>('z'); });
  machine.SwitchState(selector);
  machine.OnUpdate();
  EXPECT_EQ(log.text, "success failure");
  machine.OnUpdate();
  EXPECT_EQ(log.text, "success failure");
  machine.SwitchToLastState();
  EXPECT_EQ(machine.CurrentState(), selector);
}

TEST(StateMachine, AStateMaySwitchItsMachineAtAnyMoment) {
  struct Restless : Named {
    using Named::Named;
    void EndState() override {
      Named::EndState();
      // std::exchange clears the flag before switching, so the state leaps only once.
      if (std::exchange(leaps, false)) machine->SwitchState(std::make_shared<Named>('c'));
    }
    void OnUpdate() override {
      machine->SwitchState(std::make_shared<Named>('b'));
      // The test kept no pointer to this state, so the machine must hold it until OnUpdate
      // returns.
      context->text += '!';  // still alive
    }
    bool leaps = true;
  };
  Log log;
  FiniteStateMachine<Log> machine(log);
  machine.SwitchState(std::make_shared<Restless>('a'));
  machine.OnUpdate();
  machine.OnUpdate();
  // The switch to c comes from within the switch to b. So b is ended without ever having begun,
  // and a state must be able to bear that.
  EXPECT_EQ(log.text, "+a-a-b+c!c");
}

TEST(SequenceTask, BeginsTheNextTaskInTheSameFrame) {
  Log log;
  FiniteStateMachine<Log> machine(log);
  const auto plan = std::make_shared<SequenceTask<Log>>();
  plan->AddTask(std::make_unique<Named>('a', 2));
  plan->AddTask(std::make_unique<SequenceTask<Log>>());  // nothing to do: done with the next check
  plan->AddTask([](Log& context) { context.text += '*'; });
  plan->AddTask(std::make_unique<Named>('b', 1));
  machine.SwitchState(plan);
  // More updates than the plan needs; the spare ones must add nothing, and the plan must stay
  // successful.
  for (int i = 0; i < 9; ++i) machine.OnUpdate();
  EXPECT_EQ(log.text, "+aaa-a*+bb-b");
  EXPECT_TRUE(plan->SuccessCondition());
}

TEST(SequenceTask, EndsItsTaskWhenItIsLeft) {
  Log log;
  FiniteStateMachine<Log> machine(log);
  auto plan = std::make_shared<SequenceTask<Log>>();
  // Leaves the plan from within one of its own tasks; b must not begin after that.
  plan->AddTask([&](Log&) { machine.SwitchState(std::make_shared<Named>('z')); });
  plan->AddTask(std::make_unique<Named>('b'));
  machine.SwitchState(std::move(plan));
  machine.OnUpdate();
  EXPECT_EQ(log.text, "+z");  // the plan did not go on behind its own back
  plan = std::make_shared<SequenceTask<Log>>();
  plan->AddTask(std::make_unique<Named>('b'));
  machine.SwitchState(std::move(plan));
  machine.SwitchState(nullptr);
  // The first task begins with the switch itself, without an update. Leaving the plan ends b
  // although it has most of its updates left.
  EXPECT_EQ(log.text, "+z-z+b-b");
}

}  // namespace
