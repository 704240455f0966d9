/*
 * Checks which links IsSafeLink lets through, and runs a shell script in place of a real opener to
 * see how a link reaches it. The script's exit code comes back through Step, which tells the
 * listeners of Failed, so the test has to keep stepping until then.
 */
#include "foundation/browser.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "own_folder.h"

namespace morvane::foundation {
namespace {

TEST(BrowserTest, OnlyWebPagesAreOpened) {
  for (const char* link : {"https://example.org/a?b=c", "http://example.org"}) EXPECT_TRUE(IsSafeLink(link)) << link;
  for (const char* link : {"", "file:///etc/passwd", "--help", "javascript:x", "mailto:help@example.org", "https://a b",
                           "https://a\n", "HTTPS"}) {
    EXPECT_FALSE(IsSafeLink(link)) << link;
  }
}

// The opener says "no browser" only when it is given exactly this one argument.
TEST(BrowserTest, ALinkArrivesAsItIsAndAFailureIsTold) {
  const std::string link = "https://example.org/$(x);`y`&*";
  const OwnFolder folder;
  const auto opener = folder / "opener";
  std::ofstream(opener) << "#!/bin/sh\n[ $# = 1 ] && [ \"$1\" = '" << link << "' ] && exit 3\nexit 0\n";
  std::filesystem::permissions(opener, std::filesystem::perms::owner_all);

  Browser browser(opener);
  std::vector<std::string> failed;
  const Connection listener = browser.Failed.Connect([&](const std::string& which) { failed.push_back(which); });
  browser.Open("https://example.org/opens");
  browser.Open(link);
  // Waits about 20 seconds at most, 2000 times 10 ms, and ends as soon as a failure is told.
  for (int i = 0; i < 2000 && failed.empty(); ++i) {
    usleep(10'000);
    browser.Step();
  }
  EXPECT_THAT(failed, testing::ElementsAre(link));
}

}  // namespace
}  // namespace morvane::foundation
