#include "views/settings/developer/cheats.h"

#include <algorithm>

#include "engine/scene/scene_object.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/progress.h"
#include "gamestate/transactions/village.h"
#include "rules/dungeon/active_delvehold.h"
#include "rules/dungeon/progress/battles.h"
#include "rules/heroes/roster/hero_manager.h"
#include "rules/heroes/summon/summoning.h"
#include "services/backend/backend.h"
#include "services/platform/developer/savegame_reset.h"
#include "ui/lifecycle.h"
#include "ui/screens/screen_controller.h"
#include "views/settings/developer/console_log_screen.h"

namespace morvane::views {

static const CheatConfig* FindConfig() { return Lifecycle::Instance()->Config().Find<CheatConfig>(); }

PictureRef CheatSetup::GetSprite(std::string_view id) {
  return FindConfig() ? FindConfig()->GetSprite(id) : PictureRef();
}

std::string CheatSetup::ShowLog() {
  if (!FindConfig()) return "There is no CheatConfig!";
  Menu().PushScreen(FindConfig()->consoleLogScreen, {Backend::Instance()->logs.Entries()});
  return "Done!";
}

std::string CheatSetup::ResetSavegame() {
  SavegameReset::Instance()->Request();
  Lifecycle::Instance()->Quit();
  return "Done!";
}

// ---- past the first lessons

// Without paying.
template <class Upgrade>
static bool Raise(const Upgradable& what, int32_t level, const std::string& areaId = {}) {
  const Dungeon& dungeon = what.dungeon;
  if (what.Level() >= level) return true;
  return dungeon.game.db.ApplyTransaction(Upgrade{.locationId = dungeon.location.Id(),
                                                  .dungeonId = dungeon.Id(),
                                                  .areaId = areaId,
                                                  .balance = dungeon.Cash(),
                                                  .level = level,
                                                  .upgradeCount = level - what.Level()});
}

static bool RaiseBuildings(Dungeon& dungeon) {
  constexpr int32_t kLevel = 5;
  const DungeonArea& area = dungeon.areas.front();
  return dungeon.Save() && Raise<DungeonAreaUpgradeTransaction>(area, kLevel, area.Id()) &&
         Raise<DungeonCrystalUpgradeTransaction>(dungeon.fountain, kLevel) &&
         Raise<DungeonWispUpgradeTransaction>(dungeon.wisps, kLevel);
}

static bool WinFirstBattle(Dungeon& dungeon) {
  AdventurePath& path = dungeon.adventure.paths.front();
  if (path.Progress() > 0) return true;
  const BattleRef battle = PrepareAdventureFight(path, 0, true);
  return battle && battle->OnWon();
}

static bool SummonTwoHeroes(GameRules& game) {
  VillageSiegeTransaction siege;
  siege.rewards->AddReward(ItemAmount{InventoryItemType::SummoningScroll, 3});
  const SummoningPoolConfig& pool = *game.config.Get<SummoningConfig>().defaultPoolConfig;
  const auto summon = [&] { return SummonHeroX1(game.heroes, pool, SummonType::Scroll, game.random); };
  return game.db.ApplyTransaction(siege) && summon() && summon();
}

static bool FinishFirstLessons(TransactionDBManager& db) {
  static constexpr const char* kLessons[] = {"first_hero", "first_battle", "first_upgrade", "formation"};
  return std::ranges::all_of(kLessons, [&db](auto id) { return db.ApplyTransaction(TutorialSetIdTransaction{id}); });
}

std::string CheatHelper::SkipFirstAreaTutorial() {
  GameRules& game = Rules();
  Dungeon& first = game.locations.front().dungeons.front();
  if (!RaiseBuildings(first) || !WinFirstBattle(first) || !SummonTwoHeroes(game) || !FinishFirstLessons(game.db)) {
    return "It was refused!";
  }
  Lifecycle::Instance()->SwitchState(SceneMapping::Boot);
  return "Done";
}

void DebugScreenController::Awake() { Object().Destroy(); }

// ---- content

PictureRef CheatConfig::GetSprite(std::string_view id) const {
  const auto entry = std::ranges::find(spriteMapping, id, &SpriteEntry::id);
  return entry == spriteMapping.end() ? PictureRef() : entry->sprite;
}

void CheatConfig::SpriteEntry::Serialize(Archive& ar) {
  ar("id", id);
  ar("sprite", sprite);
}

void CheatConfig::Serialize(Archive& ar) {
  ar("spriteMapping", spriteMapping);
  ar("consoleLogScreen", consoleLogScreen);
}

}  // namespace morvane::views
