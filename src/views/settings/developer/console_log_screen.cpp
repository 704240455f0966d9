#include "views/settings/developer/console_log_screen.h"

#include <algorithm>
#include <cctype>
#include <cstdio>

#include "engine/templates/templates.h"

namespace morvane::views {

static constexpr std::string_view kTypes[] = {"Error", "Assert", "Warning", "Log", "Exception"};  // by `LogEntry::ty`

static std::string TimeOfDay(int32_t unixSeconds) {
  const DateTime::Calendar time = FromUnixtime(unixSeconds).ToLocal().GetCalendar();
  char text[16];
  std::snprintf(text, sizeof text, "%02d:%02d:%02d", time.hour % 24, time.minute % 60, time.second % 60);
  return text;
}

void ConsoleLogScreenEntry::Show(const LogEntry& entry) {
  const std::string_view type = kTypes[std::clamp<size_t>(entry.ty, 0, std::size(kTypes) - 1)];
  const bool isError = type != "Warning" && type != "Log";
  timestamp_->SetText(TimeOfDay(entry.ts));
  type_->SetText(type);
  log_->SetText(entry.log);
  if (type != "Log") log_->color = isError ? errorColor_ : warningColor_;
  stacktrace_->SetText(entry.st);
  stacktrace_->Object().SetActive(isError && !entry.st.empty());
}

static bool Contains(std::string_view text, std::string_view part) {
  const auto lower = [](unsigned char c) { return std::tolower(c); };
  return part.empty() || !std::ranges::search(text, part, {}, lower, lower).empty();
}

void ConsoleLogScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  Listen(inputFilter_->EndEdit, [this] { Refresh(); });
  Refresh();
}

void ConsoleLogScreen::Refresh() {
  for (SceneObject* row : std::exchange(entries_, {})) row->Destroy();
  const std::string& filter = inputFilter_->Text();
  for (const LogEntry& entry : config.logs) {
    if (!Contains(entry.log, filter) && !Contains(entry.st, filter)) continue;
    ConsoleLogScreenEntry& row = Templates::Instance()->Copy(row_, *rows_);
    row.Show(entry);
    entries_.push_back(&row.Object());
  }
}

void ConsoleLogScreenEntry::Serialize(Archive& ar) {
  ar("timestamp", timestamp_);
  ar("type", type_);
  ar("log", log_);
  ar("stacktrace", stacktrace_);
  ar("warningColor", warningColor_);
  ar("errorColor", errorColor_);
}

void ConsoleLogScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("rowTemplate", row_);
  ar("rows", rows_);
  ar("inputFilter", inputFilter_);
}

}  // namespace morvane::views
