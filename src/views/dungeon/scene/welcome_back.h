#pragma once
// Pays what came in while the player was away. When there is something to tell, he is asked first.
#include "views/dungeon/upgrades/offline_income_screen.h"

namespace morvane::views {

class WelcomeBack final : public Component {
 public:
  void Serialize(Archive& ar) override { ar("dungeonRewardScreen", dungeonRewardScreen_); }

 private:
  void Awake() override;
  Routine Ask();
  TemplateRef<DungeonRewardScreen> dungeonRewardScreen_;
};

}  // namespace morvane::views
