#pragma once
// The platform's services on a desktop, without a game around them. A test plugs its own libraries in with `Start`.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"
#include "listening_device.h"
#include "services/classes.h"
#include "services/platform/desktop/desktop.h"
#include "services/platform/platform_services.h"

namespace morvane::services {

using testing::ElementsAre;
using testing::IsEmpty;

struct PlatformTest : testing::Test {
  // With the authored libraries, or with those of this text.
  void Author(std::string_view text = {}) {
    content.AddClasses(ServiceAssets());
    if (text.empty()) content.AddFolder("content");
    if (!text.empty()) content.AddFile("game/platform.yaml", text);
    content.Read();
  }
  // Anew, on the same files.
  PlatformServices& Start(Device device = {}, const std::string& account = {}) {
    platform.reset();
    desktop.emplace(timer, clock, Desktop::Settings{.account = account});
    return platform.emplace(desktop->Complete(device), content, files, clock, timer, random, bus);
  }
  void Pass(double seconds) {
    clock.Advance(seconds);
    timer.Step();
  }

  ManualClock clock;
  Timer timer{clock};
  Random random{1};
  GlobalEventBus bus;
  MemoryFiles files;
  AssetStore content;
  std::optional<Desktop> desktop;
  std::optional<PlatformServices> platform;
};

}  // namespace morvane::services
