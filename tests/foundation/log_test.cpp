#include "foundation/base/log.h"

#include <gtest/gtest.h>

#include <vector>

#include "foundation/text/printable.h"

using namespace morvane::foundation;

namespace {

TEST(Log, WritesWhatIsImportantEnough) {
  std::vector<std::string> lines;
  const LogSink before = SetLogSink([&](LogSeverity, std::string_view line) { lines.emplace_back(line); });
  const Logger log("Screen"), other("Noise");
  Logger::SetMaxLogSeverity(LogSeverity::Info);
  Logger::Mute("Noise");
  log.Debug("hidden");
  log.Info("shown");
  log.Error("failed: 7");
  other.Error("hidden");
  LogPlain(LogSeverity::Info, "as it is");
  Logger::SetMaxLogSeverity(LogSeverity::Debug);
  SetLogSink(before);
  EXPECT_EQ(lines, (std::vector<std::string>{"[INF] [Screen] shown", "[ERR] [Screen] failed: 7", "as it is"}));
}

TEST(Log, TellsATerminalNothingToDo) {
  EXPECT_EQ(Printable("\x1b]52;c;cm0=\a a\tb\n\r\x7F\u009B2J Grüße, 語\xC2"),
            " ]52;c;cm0=  a\tb\n    2J Grüße, 語\xC2");
}

}  // namespace
