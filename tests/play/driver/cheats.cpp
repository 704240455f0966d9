#include "cheats.h"

#include "rules/dungeon/cheat_state.h"
#include "views/settings/developer/cheats.h"

namespace morvane::app {

std::optional<std::string> RunCheat(std::string_view name) {
  static constexpr std::pair<std::string_view, bool CheatState::*> kSwitches[] = {
      {"allUnlocked", &CheatState::allUnlocked},
      {"skipAndWinBattle", &CheatState::skipAndWinBattle},
      {"botMode", &CheatState::botMode},
  };
  static constexpr std::pair<std::string_view, std::string (*)()> kCommands[] = {
      {"log", CheatSetup::ShowLog},
      {"resetSavegame", CheatSetup::ResetSavegame},
      {"CheatNextKey", CheatHelper::CheatNextKey},
      {"CheatNextMap", CheatHelper::CheatNextMap},
      {"CheatMaxOut", CheatHelper::CheatMaxOut},
      {"SkipEndOfDungeonTutorial", CheatHelper::SkipEndOfDungeonTutorial},
      {"SkipFirstAreaTutorial", CheatHelper::SkipFirstAreaTutorial},
  };
  for (const auto& [known, field] : kSwitches) {
    bool& isOn = CheatState::Instance()->*field;
    if (known == name) return (isOn = !isOn) ? "on" : "off";
  }
  for (const auto& [known, command] : kCommands) {
    if (known == name) return command();
  }
  return {};
}

}  // namespace morvane::app
