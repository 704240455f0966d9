/*
 * Checks when a timer calls its listeners, that one failing call doesn't stop the others, and how
 * a charging timer and a store with one value per type behave. Nothing runs by itself: the test
 * moves the clock and then calls Step(), which serves NextFrame, EveryFrame and due callbacks in
 * this order.
 */
#include "foundation/time/timer.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "foundation/base/context_store.h"
#include "foundation/time/manual_clock.h"

using namespace morvane::foundation;

namespace {

TEST(Timer, CallsWhenItIsTime) {
  ManualClock clock;
  Timer timer(clock);
  std::string heard;
  Connection next = timer.NextFrame.Connect([&] {
    heard += 'n';
    // Connected during the call, so it waits for the next step; a NextFrame listener is called
    // once.
    next = timer.NextFrame.Connect([&] { heard += 'N'; });
  });
  const Connection every = timer.EveryFrame.Connect([&] { heard += 'e'; });
  timer.ScheduleCallback(TimeSpan::FromSeconds(2), [&] { heard += '2'; });
  timer.ScheduleCallback(TimeSpan::FromSeconds(1), [&] {
    heard += '1';
    timer.ScheduleCallback({}, [&] { heard += '3'; });  // not in the same frame
  });
  timer.Step();
  EXPECT_EQ(heard, "ne");
  clock.Advance(2);
  timer.Step();
  // Both callbacks are due in this step and run by their time, not in the order they were
  // scheduled.
  EXPECT_EQ(heard, "neNe12");
  timer.Step();
  timer.Step();
  EXPECT_EQ(heard, "neNe12e3e");
}

TEST(Timer, GoesOnWhenACallFails) {
  ManualClock clock;
  Timer timer(clock);
  int calls = 0;
  const auto fail = [] { throw std::runtime_error("on purpose"); };
  const auto count = [&] { ++calls; };
  const Connection a = timer.NextFrame.Connect(fail), b = timer.NextFrame.Connect(count);
  const Connection c = timer.EveryFrame.Connect(fail), d = timer.EveryFrame.Connect(count);
  timer.ScheduleCallback({}, fail);
  timer.ScheduleCallback({}, count);
  timer.Step();
  EXPECT_EQ(calls, 3);
  timer.ScheduleCallback({}, count);
  timer.Step();
  // The second step adds two: EveryFrame and the new callback. What has failed or run once isn't
  // called again.
  EXPECT_EQ(calls, 5);
}

TEST(ChargingTimer, ReportsAsLongAsItIsAboveItsTime) {
  ChargingTimer timer(2);
  int done = 0;
  const Connection c = timer.Done.Connect([&](ChargingTimer&) { ++done; });
  EXPECT_FALSE(timer.Update(1));
  EXPECT_FALSE(timer.Update(1));
  // Two seconds out of two fill it, but it reports only above its time. After that even an update
  // of 0 reports again, until Reset().
  EXPECT_EQ(timer.GetFill(), 1);
  EXPECT_TRUE(timer.Update(0.1f));
  EXPECT_TRUE(timer.Update(0));
  timer.Reset();
  EXPECT_FALSE(timer.Update(1));
  EXPECT_EQ(done, 2);
}

TEST(ContextConfigStore, KeepsTheLastOfEachType) {
  ContextConfigStore store;
  store.StoreConfig(1);
  store.StoreConfig(2);
  store.StoreConfig(std::string("text"));
  EXPECT_EQ(*store.GetConfig<int>(), 2);
  EXPECT_EQ(*store.GetConfig<std::string>(), "text");
  store.ClearConfig<int>();
  EXPECT_FALSE(store.GetConfig<int>());
}

}  // namespace
