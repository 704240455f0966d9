#include "services/backend/account/keyring.h"

#include <gtest/gtest.h>

#include <thread>

#include "../../foundation/own_folder.h"

namespace morvane::services {
namespace {

constexpr const char* kServer = "ws://127.0.0.1:7001";

TEST(Keyring, WithoutOneNothingCountsAsStored) {
  setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nonexistent", 1);  // never the developer's own
  Keyring keyring("folder");
  keyring.Reopen();
  EXPECT_FALSE(keyring.Write("name", "secret"));
  EXPECT_FALSE(keyring.IsOpen());
  EXPECT_EQ(keyring.Read("name"), std::nullopt);
}

void Await(const Keyring& keyring) {
  while (keyring.IsBusy()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
}

std::string ReadFor(const char* server, const char* folder = "folder") {
  Keyring keyring(folder, server);
  keyring.Reopen();
  Await(keyring);
  return keyring.IsOpen() ? keyring.Read("user").value_or("none") : "locked";
}

// Runs this test alone in a process that has a real keyring: in a home of its own, on a bus that ends with it.
int RunWithKeyring() {
  const foundation::OwnFolder home;
  const std::string program = std::filesystem::read_symlink("/proc/self/exe");
  const std::string command = "cd '" + home.path.string() + "' && program='" + program + R"('
      export program HAS_KEYRING=1 HOME="$PWD" XDG_DATA_HOME="$PWD" XDG_RUNTIME_DIR="$PWD"
      export ASAN_OPTIONS=detect_leaks=0  # libsecret loses a few bytes
      dbus-run-session -- sh -c '
        printf password | gnome-keyring-daemon --unlock --components=secrets &&
        "$program" --gtest_filter=Keyring.HoldsAPasswordForEachServer' >log 2>&1 || { cat log; exit 1; })";
  return std::system(command.c_str());
}

TEST(Keyring, HoldsAPasswordForEachServer) {
  if (std::system("{ command -v dbus-run-session && command -v gnome-keyring-daemon; } >/dev/null") != 0) {
    GTEST_SKIP() << "there is no dbus-run-session or no gnome-keyring-daemon";
  }
  if (!getenv("HAS_KEYRING")) {
    EXPECT_EQ(RunWithKeyring(), 0);
    return;
  }
  for (int i = 0; i < 100 && ReadFor(kServer) == "locked"; ++i) {  // it is still starting
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
  }
  Keyring keyring("folder", kServer);
  ASSERT_TRUE(keyring.Write("user", "secret"));
  EXPECT_EQ(ReadFor(kServer), "secret");
  EXPECT_EQ(ReadFor(kServer, "other folder"), "none");
  const char* const others[] = {"ws://127.0.0.1:7002", "wss://example.org", ""};
  for (const char* other : others) {
    EXPECT_EQ(ReadFor(other), "none") << other;
    Keyring theirs("folder", other);
    theirs.Erase("user");
    Await(theirs);
    EXPECT_EQ(ReadFor(kServer), "secret") << "erased for " << other;
  }
  keyring.Erase("user");
  Await(keyring);
  EXPECT_EQ(ReadFor(kServer), "none");
}

}  // namespace
}  // namespace morvane::services
