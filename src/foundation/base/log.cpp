#include "foundation/base/log.h"

#include <array>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <set>
#include <utility>

#include "foundation/text/printable.h"

namespace morvane::foundation {
namespace {

constexpr std::array<std::string_view, 4> kCodes = {"DBG", "INF", "WRN", "ERR"};

void WriteToConsole(LogSeverity severity, std::string_view line) {
  std::fprintf(severity >= LogSeverity::Warning ? stderr : stdout, "%s\n", Printable(line).c_str());
}

std::atomic<LogSeverity> lowestSeverity = LogSeverity::Debug;

struct Output {
  std::recursive_mutex mutex;  // a sink may log itself
  LogSink sink = WriteToConsole;
  std::set<std::string, std::less<>> muted;
};
Output& TheOutput() {
  static Output output;
  return output;
}

}  // namespace

void Logger::Log(LogSeverity severity, std::string_view text) const {
  const auto code = static_cast<size_t>(severity);
  if (severity < lowestSeverity || code >= kCodes.size()) return;
  {
    Output& output = TheOutput();
    const std::lock_guard lock(output.mutex);
    if (output.muted.contains(tag_)) return;
  }
  std::string line;
  line.reserve(tag_.size() + text.size() + 9);
  line.append("[").append(kCodes[code]).append("] [").append(tag_).append("] ").append(text);
  LogPlain(severity, line);
}

void Logger::SetMaxLogSeverity(LogSeverity severity) { lowestSeverity = severity; }

void Logger::Mute(std::string_view tag) {
  const std::lock_guard lock(TheOutput().mutex);
  TheOutput().muted.emplace(tag);
}

void LogPlain(LogSeverity severity, std::string_view line) {
  Output& output = TheOutput();
  const std::lock_guard lock(output.mutex);
  if (output.sink) output.sink(severity, line);
}

LogSink SetLogSink(LogSink sink) {
  const std::lock_guard lock(TheOutput().mutex);
  return std::exchange(TheOutput().sink, std::move(sink));
}

}  // namespace morvane::foundation
