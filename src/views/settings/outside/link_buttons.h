#pragma once
// Buttons that lead out of the game. Each class is put on a button of the kit.
#include "engine/scene/component.h"
#include "foundation/storage/archive.h"

namespace morvane::views {

// The studio's pages; their addresses stand in the `SettingsConfig`.
enum class StudioPage : int32_t { Community, Chat, Help, Terms, Privacy };
EnumNames NamesOf(StudioPage);
std::string LinkTo(StudioPage page);  // empty when the studio has no such page, or has not set its address

// Hidden when there is no such page.
class LinkButton final : public Component {
 public:
  void Serialize(Archive& ar) override { ar("page", page_); }

 private:
  void Awake() override;
  StudioPage page_ = StudioPage::Help;
};

// Opens one article or section of the help. Hidden from those who are not expected to read it.
class HelpPageButton final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  std::string id_;
  bool isSection_ = false;
};

}  // namespace morvane::views
