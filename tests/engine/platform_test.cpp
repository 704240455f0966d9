#include "engine/platform.h"

#include <gtest/gtest.h>

namespace morvane::engine {
namespace {

TEST(PlatformTest, OnlyPagesAndLettersAreOpened) {
  for (const char* link : {"https://example.org/a?b=c", "http://example.org", "mailto:help@example.org"}) {
    EXPECT_TRUE(IsSafeLink(link)) << link;
  }
  for (const char* link : {"", "file:///etc/passwd", "--help", "javascript:x", "https://a b", "https://a\n", "HTTPS"}) {
    EXPECT_FALSE(IsSafeLink(link)) << link;
  }
}

}  // namespace
}  // namespace morvane::engine
