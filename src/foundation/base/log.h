#pragma once
// The log. Each class that logs has a `Logger` with its name as tag; a line reads "[ERR] [Tag] text".
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

enum class LogSeverity : int32_t { Debug, Info, Warning, Error };

class Logger {
 public:
  // The tag must outlive the logger; it is a literal.
  explicit constexpr Logger(std::string_view tag) : tag_(tag) {}

  void Debug(std::string_view text) const { Log(LogSeverity::Debug, text); }
  void Info(std::string_view text) const { Log(LogSeverity::Info, text); }
  void Warn(std::string_view text) const { Log(LogSeverity::Warning, text); }
  void Error(std::string_view text) const { Log(LogSeverity::Error, text); }
  void Log(LogSeverity severity, std::string_view text) const;

  // The lowest severity that is written.
  static void SetMaxLogSeverity(LogSeverity severity);
  static void Mute(std::string_view tag);

 private:
  std::string_view tag_;
};

// A line without tag and severity code, as it is.
void LogPlain(LogSeverity severity, std::string_view line);

// Where the lines go: the console, unless tests or the log collector put their own here. Called from any thread, one
// line at a time. Answers the sink that was there before.
using LogSink = std::function<void(LogSeverity, std::string_view line)>;
LogSink SetLogSink(LogSink sink);

}  // namespace morvane::foundation
