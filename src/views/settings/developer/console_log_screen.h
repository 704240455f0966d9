#pragma once
// The last lines of the log inside the game, for developers, with a filter.
#include "services/backend/socket/datagrams.h"
#include "ui/controls/text_input.h"
#include "ui/screens/screen.h"

namespace morvane::views {

class ConsoleLogScreenEntry final : public Component {
 public:
  void Show(const LogEntry& entry);
  void Serialize(Archive& ar) override;

 private:
  Part<Label> timestamp_, type_, log_, stacktrace_;
  Color warningColor_, errorColor_;
};

struct ConsoleLogConfig {
  std::vector<LogEntry> logs;
};

class ConsoleLogScreen final : public CloseableScreen<ConsoleLogConfig> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void Refresh();

  TemplateRef<ConsoleLogScreenEntry> row_;
  Part<SceneObject> rows_;
  Part<TextInput> inputFilter_;
  std::vector<SceneObject*> entries_;
};

}  // namespace morvane::views
