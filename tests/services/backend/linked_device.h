#pragma once
// A device whose new game the stand-in has acknowledged.
#include <gtest/gtest.h>

#include "foundation/base/log.h"
#include "foundation/time/manual_clock.h"
#include "simulation/device.h"

namespace morvane::services {

struct LinkedDevice : testing::Test {
  LinkedDevice() {
    device.Start();
    Pass(40);
    user = server.store.Users().at(0);
  }
  ~LinkedDevice() override { SetLogSink(sinkBefore); }

  void Pass(double seconds) {
    for (; seconds > 0; seconds -= 0.5) {
      clock.Advance(0.5);
      device.Step();
    }
  }

  LogSink sinkBefore = SetLogSink([](LogSeverity, std::string_view) {});
  ManualClock clock;
  server::StandIn server{clock};
  server::SimulatedNetwork network{server, clock};
  PlayersDevice device{"desk", network, clock};
  std::string user;
  std::map<std::string, int32_t> asked;  // how often, by kind
  Connection counting = server.Received.Connect([this](const SocketDatagram& request) { ++asked[request.KindName()]; });
};

}  // namespace morvane::services
