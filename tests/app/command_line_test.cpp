#include "app/command_line.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace morvane::app {
namespace {

TEST(CommandLineTest, SwitchesAndValuesMix) {
  const char* words[] = {"--verbose", "--data", "my save", "--no-intro", "--account", "ann"};
  const Arguments read = ReadArguments(words);
  EXPECT_TRUE(read.verbose && read.noIntro && !read.help);
  EXPECT_EQ(read.data + "|" + read.account, "my save|ann");
}

TEST(CommandLineTest, AWrongArgumentIsNamed) {
  const std::pair<std::vector<const char*>, const char*> cases[] = {{{"--verbose", "--dta", "x"}, "--dta"},
                                                                    {{"save"}, "save"},
                                                                    {{"--data"}, "--data"},
                                                                    {{"--account", "--help"}, "--account"},
                                                                    {{"--server", "localhost:8080"}, "wss://"}};
  for (const auto& c : cases) {
    EXPECT_THAT([&c] { ReadArguments(c.first); },
                testing::ThrowsMessage<std::invalid_argument>(testing::HasSubstr(c.second)));
  }
}

}  // namespace
}  // namespace morvane::app
