/*
 * Pins down who hears a call when listeners connect, disconnect or destroy things in the middle of
 * it. Listeners append a character to a string, so its order shows who was called and when. Signal
 * and EventBus differ on one point: a listener added during a call waits for the next one in a
 * Signal, but still hears the current event on the bus.
 */
#include "foundation/base/signal.h"

#include <gtest/gtest.h>

#include "foundation/base/event_bus.h"

using namespace morvane::foundation;

namespace {

struct Listener {
  int calls = 0;
  void Hear() { ++calls; }
};

TEST(Signal, CallsEverybodyWhoIsConnected) {
  Signal<int> signal;
  std::string heard;
  Connection a, b, c;
  a = signal.Connect([&](int) {
    heard += 'a';
    a.End();  // nobody misses the call because of that
    b.End();
    c = signal.Connect([&](int) { heard += 'c'; });  // waits for the next call
  });
  b = signal.Connect([&](int) { heard += 'b'; });
  const Connection d = signal.Connect([&](int n) { heard += std::to_string(n); });
  // The first call gives "a1", as b is ended before its turn; the second gives "2c".
  signal(1);
  signal(2);
  EXPECT_EQ(heard, "a12c");
}

TEST(Signal, OutlivesWhatItsListenersDo) {
  auto signal = std::make_unique<Signal<>>();
  int calls = 0;
  // Destroys the signal during its own call. The second listener must still be reached, and its
  // connection reads as ended afterwards.
  const Connection a = signal->Connect([&] { signal.reset(); });
  const Connection b = signal->Connect([&] { ++calls; });
  (*signal)();
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(b);
}

TEST(Signal, CountsAMethodOnce) {
  Signal<> signal;
  Listener one, other;
  const Connection a = signal.ConnectOnce<&Listener::Hear>(&one);
  // The same method on the same object is refused with an empty connection, while another object
  // counts separately.
  const Connection b = signal.ConnectOnce<&Listener::Hear>(&one);
  const Connection c = signal.ConnectOnce<&Listener::Hear>(&other);
  signal();
  EXPECT_EQ(one.calls + other.calls, 2);
  EXPECT_FALSE(b);
}

struct Event {};
struct SpecialEvent : Event {};

TEST(EventBus, ReachesTheListenersOfExactlyThatClass) {
  EventBus bus;
  std::string heard;
  Connection second;
  Connection late;
  Connection first = bus.Listen<SpecialEvent>([&](const SpecialEvent&) {
    heard += '1';
    first.End();
    late = bus.Listen<SpecialEvent>([&](const SpecialEvent&) { heard += '3'; });  // still hears this one
  });
  second = bus.Listen<SpecialEvent>([&](const SpecialEvent&) { heard += '2'; });
  const Connection base = bus.Listen<Event>([&](const Event&) { heard += 'x'; });
  bus.Notify(SpecialEvent());
  bus.Notify(SpecialEvent());
  // The first event gives "123" and the second "23", as the first listener has ended itself. The
  // listener for the base class stays silent.
  EXPECT_EQ(heard, "12323");
}

}  // namespace
