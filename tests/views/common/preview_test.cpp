// Whom the player would fight.
#include "ui/controls/button.h"
#include "ui/screens/screen_controller.h"
#include "view_test.h"
#include "views/common/cards/encounter_preview.h"

namespace morvane::views {
namespace {

struct PreviewTest : ViewTest {
  EncounterFormation Wave(std::initializer_list<const char*> types, int32_t level) {
    EncounterFormation wave;
    for (const char* type : types)
      wave.push_back({.config = content.Find<HeroConfig>(type), .level = level, .rarity = Rarity::Common});
    return wave;
  }
  void Open(Waves waves) {
    Menu().PushScreen(Which<BattleInfoScreen>("battle_info"),
                      {.encounterName = "Area 2 - Stage 4", .waves = std::move(waves)},
                      [this](BattleInfoResult result) { results.push_back(result); });
    Play(0.6f);
  }
  bool CanPress(const char* button) { return Part(button).Get<StatefulButton>()->State(); }
  std::vector<BattleInfoResult> results;
};

TEST_F(PreviewTest, LeafsThroughTheWaves) {
  Begin();
  Open({Wave({"rat", "bat", "rat"}, 12), Wave({"rat", "rat", "bat", "rat", "bat"}, 12), Wave({"rat_king"}, 15)});
  EXPECT_FALSE(CanPress("battle_info.prev"));
  Shot("battle_info");
  Tap("battle_info.next");
  Play(0.05f);
  Shot("battle_info_turning");
  Play(1);
  EXPECT_TRUE(CanPress("battle_info.prev"));
  Shot("battle_info_second");
  Tap("battle_info.next");
  EXPECT_FALSE(CanPress("battle_info.next"));
  Tap("battle_info.next");
  Tap("battle_info.fightBtn");
  Tap("battle_info.fightBtn");
  EXPECT_EQ(results, std::vector{BattleInfoResult::Attack});
}

TEST_F(PreviewTest, OneWaveNeedsNoPages) {
  Begin();
  Open({Wave({"rat"}, 3)});
  EXPECT_FALSE(Part("battle_info.next").IsActive());
  PressBack();
  Play(0.5f);
  EXPECT_EQ(results, std::vector{BattleInfoResult::Close});
}

}  // namespace
}  // namespace morvane::views
