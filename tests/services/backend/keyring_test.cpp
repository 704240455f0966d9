// With a real keyring it is tried by hand: docs/server.md.
#include "services/backend/account/keyring.h"

#include <gtest/gtest.h>

namespace morvane::services {

TEST(Keyring, WithoutOneNothingCountsAsStored) {
  setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nonexistent", 1);  // never the developer's own
  Keyring keyring("folder");
  keyring.Reopen();
  EXPECT_FALSE(keyring.Write("name", "secret"));
  EXPECT_FALSE(keyring.IsOpen());
  EXPECT_EQ(keyring.Read("name"), std::nullopt);
}

}  // namespace morvane::services
