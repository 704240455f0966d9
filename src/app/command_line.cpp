#include "app/command_line.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "engine/platform.h"
#include "services/backend/socket/address.h"

namespace morvane::app {
namespace {

struct Option {
  std::string name;
  std::string valueName;  // empty for a switch
  std::string Arguments::*value;
  bool Arguments::*isOn;
  std::string meaning;
};

const Option kOptions[] = {
    {"--data", "DIR", &Arguments::data, {}, "keep progress and settings in this folder"},
    {"--server", "URL", &Arguments::server, {}, "keep progress on this server too (wss://, or ws:// on this machine)"},
    {"--account",
     "NAME",
     &Arguments::account,
     {},
     "sign in to a stand-in games service; center:NAME for its other kind"},
    {"--no-intro", "", {}, &Arguments::noIntro, "start without the intro"},
    {"--picture", "FILE", &Arguments::picture, {}, "start without a window, write a picture of the game (PNG) and end"},
    {"--verbose", "", {}, &Arguments::verbose, "print the whole log, not just warnings and errors"},
    {"--version", "", {}, &Arguments::version, "print the version and end"},
    {"--help", "", {}, &Arguments::help, "print this help and end"},
};

}  // namespace

Arguments ReadArguments(std::span<const char* const> words) {
  Arguments arguments;
  for (auto word = words.begin(); word != words.end(); ++word) {
    const std::string name = *word;
    const Option* const option = std::ranges::find(kOptions, name, &Option::name);
    if (option == std::end(kOptions)) throw std::invalid_argument("Unknown argument: " + name);
    if (option->isOn) {
      arguments.*option->isOn = true;
      continue;
    }
    const std::string_view value = ++word == words.end() ? "" : *word;
    if (value.empty() || value.starts_with("--")) {
      throw std::invalid_argument(name + " must be followed by " + option->valueName);
    }
    arguments.*option->value = value;
  }
  // Or the game would play on without the server, and only its log would say so.
  if (!arguments.server.empty() && !services::Address::Parse(arguments.server)) {
    throw std::invalid_argument("--server needs wss://HOST, or ws:// on this machine: " + arguments.server);
  }
  return arguments;
}

std::string HelpText() {
  constexpr size_t kColumn = 20;
  std::string text = "Morvane, an idle role-playing game.\n\nUsage: morvane [OPTION]...\n\n";
  for (const Option& option : kOptions) {
    std::string line = "  " + option.name + " " + option.valueName;
    line.resize(kColumn, ' ');
    text += line + option.meaning + "\n";
  }
  return text;
}

void GoToContent(std::initializer_list<std::string*> paths) {
  for (std::string* path : paths) {
    if (!path->empty()) *path = std::filesystem::absolute(*path);
  }
  for (std::filesystem::path folder = ProgramFolder(); folder.has_relative_path(); folder = folder.parent_path()) {
    if (std::filesystem::exists(folder / "content/game")) return std::filesystem::current_path(folder);
  }
  throw std::runtime_error("The folder \"content\" is missing. It belongs beside the program.");
}

}  // namespace morvane::app
