#pragma once
// Aids for developers. Nothing in the game leads to them: the play driver does, with its step `cheat`. The switches are
// in `CheatState`.
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "foundation/storage/archive.h"

namespace morvane::views {

class ConsoleLogScreen;

// A section of the main configuration, which may be missing.
struct CheatConfig final : Asset {
  struct SpriteEntry {
    std::string id;
    PictureRef sprite;
    void Serialize(Archive& ar);
  };
  std::vector<SpriteEntry> spriteMapping;  // icons for a developer's menu
  TemplateRef<ConsoleLogScreen> consoleLogScreen;

  PictureRef GetSprite(std::string_view id) const;  // none when there is none
  void Serialize(Archive& ar) override;
};

// Each command answers what became of it.
struct CheatSetup {
  static PictureRef GetSprite(std::string_view id);
  static std::string ShowLog();
  static std::string ResetSavegame();  // and quits
};

struct CheatHelper {
  static std::string CheatNextKey() { return kNotHere; }
  static std::string CheatNextMap() { return kNotHere; }
  static std::string CheatMaxOut() { return kNotHere; }
  static std::string SkipEndOfDungeonTutorial() { return "Done"; }
  // Grants what a new player would have after the first lessons, and starts anew.
  static std::string SkipFirstAreaTutorial();

 private:
  static constexpr const char* kNotHere = "You need to be in DungeonContext!";
};

// Marks what is only there for developers: no player ever sees it.
class DebugScreenController final : public Component {
 private:
  void Awake() override;
};

}  // namespace morvane::views
