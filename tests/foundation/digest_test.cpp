#include "foundation/storage/digest.h"

#include <gtest/gtest.h>

#include "foundation/build_info.h"
#include "foundation/storage/base64.h"

using namespace morvane::foundation;
using namespace std::string_literals;

namespace {

TEST(Digest, TakesOneSealedBlockAfterTheOther) {
  const std::string log = Seal("one") + Seal("") + Seal("three").substr(0, 10);
  std::string_view rest = log;
  EXPECT_EQ(Unseal(rest), "one");
  EXPECT_EQ(Unseal(rest), "");
  EXPECT_FALSE(Unseal(rest));
  EXPECT_EQ(rest.size(), 10u);
  EXPECT_NE(SecureRandomBytes(8), SecureRandomBytes(8));
}

TEST(Base64, ReadsWhatItWrites) {
  struct {
    std::string bytes, text;
  } cases[] = {{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xFF\xEF\0"s, "/+8A"}};
  for (const auto& c : cases) {
    EXPECT_EQ(ToBase64(c.bytes), c.text);
    EXPECT_EQ(FromBase64(c.text), c.bytes);
  }
  for (const char* wrong : {"Zg=", "Z===", "====", "Z=g=", "Zm9v\n", "Zm-v"}) EXPECT_FALSE(FromBase64(wrong)) << wrong;
}

TEST(BuildInfo, VersionsCompareByTheirNumbers) {
  EXPECT_EQ(ParseVersion("2.0.5.1"), (std::vector<int32_t>{2, 0, 5, 1}));
  EXPECT_LT(ParseVersion("0.24"), ParseVersion("0.24.1"));
  EXPECT_LT(ParseVersion("0.9"), ParseVersion("0.24"));
  EXPECT_GT(ParseVersion(kGameVersion), ParseVersion("0.29"));
  for (const char* wrong : {"", "1.", ".1", "1..2", "1.a", "1a", "-1.0", "1 .2", "99999999999"}) {
    EXPECT_FALSE(ParseVersion(wrong)) << wrong;
  }
}

}  // namespace
