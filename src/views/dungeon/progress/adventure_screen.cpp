#include "views/dungeon/progress/adventure_screen.h"

#include "engine/templates/templates.h"
#include "engine/widgets/scroll_view.h"
#include "rules/dungeon/game_rules.h"
#include "ui/effects/effect_layer.h"
#include "ui/screens/screen_controller.h"
#include "views/battle/launcher.h"
#include "views/common/money/rewards.h"
#include "views/dungeon/dungeon_context.h"
#include "views/dungeon/openers.h"

namespace morvane::views {

using LockReason = AdventurePath::LockReason;
using Treasure = AdventurePath::TreasureCollectResults;

// ---- a point

void AdventureMapPoint::Awake() {
  Listen(button_->Clicked, [this] { Clicked(); });
  Listen(chestButton_->Clicked, [this] { ChestClicked(); });
}

void AdventureMapPoint::Show(const AdventurePath& path, int32_t point) {
  const AdventurePath::Point& what = path.config.battleConfig.at(static_cast<size_t>(point));
  const LockReason reason = path.IsLocked(point);
  const bool isWon = point < path.Progress();
  const bool isOpen = path.IsUnlocked() && reason == LockReason::OK;
  const bool lacksStars = !isWon && reason == LockReason::RequiresMoreStars;
  button_->SetEnabledSprite(isWon ? wonSprite_ : isOpen ? openSprite_ : lockedSprite_);
  headerText_->SetText(path.GetPointName(point));
  keyIcon_->SetActive(!isWon && what.hasKey);
  mapIcon_->SetActive(!isWon && !what.hasKey && what.hasMapPiece);
  battleIcon_->Object().SetActive(!isWon && !what.hasKey && !what.hasMapPiece);
  battleIcon_->grey = isOpen ? 0 : 1;
  checkmarkIcon_->SetActive(isWon);
  lockIcon_->SetActive(!isWon && !isOpen && !lacksStars);
  requiredPanel_->SetActive(lacksStars);
  lockRequiredText_->SetText(what.starRequirement);
  ShowChest(path, point);
}

void AdventureMapPoint::ShowChest(const AdventurePath& path, int32_t point) {
  const Treasure state = path.CanClaimChest(point);
  chestButton_->Object().SetActive(state != Treasure::ERR_PointHasNoTreasure);
  chestButton_->SetEnabledSprite(state == Treasure::ERR_AlreadyClaimed ? openChestSprite_ : chestSprite_);
  chestBadge_->SetActive(state == Treasure::OK);
  chestLock_->SetActive(state == Treasure::ERR_NotUnlocked);
  chestCheckmark_->SetActive(state == Treasure::ERR_AlreadyClaimed);
}

void AdventureMapPoint::Serialize(Archive& ar) {
  ar("button", button_);
  ar("chestButton", chestButton_);
  ar("selected", selected_);
  ar("keyIcon", keyIcon_);
  ar("mapIcon", mapIcon_);
  ar("battleIcon", battleIcon_);
  ar("lockIcon", lockIcon_);
  ar("checkmarkIcon", checkmarkIcon_);
  ar("requiredPanel", requiredPanel_);
  ar("chestBadge", chestBadge_);
  ar("chestLock", chestLock_);
  ar("chestCheckmark", chestCheckmark_);
  ar("headerText", headerText_);
  ar("lockRequiredText", lockRequiredText_);
  ar("openSprite", openSprite_);
  ar("lockedSprite", lockedSprite_);
  ar("wonSprite", wonSprite_);
  ar("chestSprite", chestSprite_);
  ar("openChestSprite", openChestSprite_);
}

// ---- the map

void AdventureMap::Show(Adventure& adventure) {
  clicks_.clear();
  std::vector<Ref<Widget>> stations;
  size_t won = 0;
  for (size_t i = 0; i < paths_.size(); ++i) {
    const bool isThere = i < adventure.paths.size();
    paths_[i]->Object().SetActive(isThere);
    if (!isThere) continue;
    AdventurePath& path = adventure.paths[i];
    const auto& points = paths_[i]->points;
    for (int32_t j = 0; j < static_cast<int32_t>(points.size()); ++j) {
      AdventureMapPoint& view = *points[static_cast<size_t>(j)];
      view.Object().SetActive(j < path.config.GetBattleCount());
      if (!view.Object().IsActive()) continue;
      view.Show(path, j);
      stations.emplace_back(view.Object().Get<Widget>());
      won += j < path.Progress();
      clicks_.push_back(view.Clicked.Connect([this, &path, j] { Clicked(path, j); }));
      clicks_.push_back(view.ChestClicked.Connect([this, &path, j] { ChestClicked(path, j); }));
    }
  }
  trail_->Show(std::move(stations), won);
}

void AdventureMap::Serialize(Archive& ar) {
  ar("paths", paths_);
  ar("trail", trail_);
}

AdventureMapPoint* AdventureMap::Find(Adventure::Place place) const {
  if (!place || static_cast<size_t>(place.path->index) >= paths_.size()) return nullptr;
  const auto& points = paths_[static_cast<size_t>(place.path->index)]->points;
  return static_cast<size_t>(place.point) < points.size() ? points[static_cast<size_t>(place.point)].Get() : nullptr;
}

// ---- the screen

void OpenAdventure() {
  Menu().PopAllScreens();
  Menu().PushScreen(DungeonScreens().adventureScreen);
}

Adventure& AdventureScreen::Shown() const { return DungeonContext::Instance()->ShownDungeon().adventure; }

void AdventureScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  Listen(mainActionButton_->Clicked, [this] { TapMainButton(); });
  Listen(mainActionButton_->DisabledClicked, [this] { TapMainButton(); });
  adventureMap_ = &Templates::Instance()->Copy(Shown().config.adventureMapReference, *map_);
  Listen(adventureMap_->Clicked, [this](AdventurePath& path, int32_t point) { Tap(path, point); });
  Listen(adventureMap_->ChestClicked, [this](AdventurePath& path, int32_t point) { TapChest(path, point); });
  Refresh();
  ShowNext();
  Run(ScrollToNext());
}

void AdventureScreen::Refresh() {
  Adventure& adventure = Shown();
  const int32_t stars = adventure.GetStarCount(), maxStars = adventure.GetMaxStarCount();
  adventureMap_->Show(adventure);
  dungeonProgress_->SetText(std::to_string(adventure.dungeon.number), adventure.dungeon.Name());
  starProgressBar_->SetTargetValue(maxStars > 0 ? static_cast<float>(stars) / static_cast<float>(maxStars) : 1);
  starProgressBarText_->SetText(stars, maxStars);
  collectedKeys_->SetText(adventure.GetUnlockedKeys(), adventure.config.GetTotalKeys());
  collectedMapPieces_->SetText(adventure.GetUnlockedMapPieces(), adventure.config.GetTotalMapPieces());
  collectedTreasures_->SetText(adventure.GetUnlockedTreasures(), adventure.GetTotalTreasures());
}

// The button says what stands between the player and his next battle.
void AdventureScreen::ShowNext() {
  Adventure& adventure = Shown();
  const Adventure::Place next = adventure.FindNextPoint();
  if (AdventureMapPoint* point = adventureMap_->Find(next)) point->SetSelected(true);
  const bool isFinished = adventure.IsFinished();
  const bool lacksStars =
      next && next.path->IsUnlocked() && next.path->IsLocked(next.point) == LockReason::RequiresMoreStars;
  mainActionButton_->SetState(!isFinished && !lacksStars);
  finishedText_->SetActive(isFinished);
  battleText_->SetActive(!isFinished && !lacksStars);
  moreStarsText_->Object().SetActive(lacksStars);
  if (lacksStars) moreStarsText_->SetText(next.path->NextPoint()->starRequirement - adventure.GetStarCount());
}

Routine AdventureScreen::ScrollToNext() {
  co_await EndOfFrame();
  const AdventureMapPoint* next = adventureMap_->Find(Shown().FindNextPoint());
  ScrollView* view = map_->GetAbove<ScrollView>();
  if (next && view) view->Center(*next->Object().Get<Widget>());
}

static void Say(const std::string& header, const LocalizableTextProperty& words, int32_t number = 0) {
  FXLayerManager::Instance()->ShowPopup(header, words.Filled({std::to_string(number)}));
}

void AdventureScreen::TapMainButton() {
  const Adventure::Place next = Shown().FindNextPoint();
  if (next) return Tap(*next.path, next.point);
  Say("", allBattlesCleared_);
}

void AdventureScreen::Tap(AdventurePath& path, int32_t point) {
  const std::string name = path.GetPointName(point);
  if (Shown().IsFinished()) return Say("", allBattlesCleared_);
  switch (path.IsLocked(point)) {
    case LockReason::RequiresMoreStars: {
      const int32_t needed = path.config.battleConfig[static_cast<size_t>(point)].starRequirement;
      return Say(name, battleLocked_, needed - Shown().GetStarCount());
    }
    case LockReason::CompletePrevious: return Say(name, battleLockedPreviousBattle_);
    case LockReason::AlreadyCleared: return Say(name, battleCleared_);
    case LockReason::OK: break;
  }
  if (!path.IsUnlocked()) return Say(name, battleLockedPreviousBattle_);
  BattleInfoConfig preview{.encounterName = name, .waves = path.GetBattleWaves(point)};
  Controller().PushScreen(battleInfoScreen_, std::move(preview), [&path, point](BattleInfoResult result) {
    if (result == BattleInfoResult::Attack) StartAdventureFight(path, point);
  });
}

void AdventureScreen::TapChest(AdventurePath& path, int32_t point) {
  const AdventurePath::Treasure treasure = path.TriggerTreasureCollect(point);
  switch (treasure.result) {
    case Treasure::OK: ShowRewardScreen(*treasure.rewards); return Refresh();
    case Treasure::ERR_AlreadyClaimed: return Say("", treasureClaimed_);
    case Treasure::ERR_NotUnlocked: return Say("", treasureLocked_);
    case Treasure::ERR_PointHasNoTreasure:
    case Treasure::ERR_Refused: return;
  }
}

void AdventureScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("mainActionButton", mainActionButton_);
  ar("moreStarsText", moreStarsText_);
  ar("battleText", battleText_);
  ar("finishedText", finishedText_);
  ar("starProgressBar", starProgressBar_);
  ar("starProgressBarText", starProgressBarText_);
  ar("dungeonProgress", dungeonProgress_);
  ar("collectedKeys", collectedKeys_);
  ar("collectedMapPieces", collectedMapPieces_);
  ar("collectedTreasures", collectedTreasures_);
  ar("map", map_);
  ar("battleInfoScreen", battleInfoScreen_);
  ar("allBattlesCleared", allBattlesCleared_);
  ar("battleCleared", battleCleared_);
  ar("battleLocked", battleLocked_);
  ar("battleLockedPreviousBattle", battleLockedPreviousBattle_);
  ar("treasureClaimed", treasureClaimed_);
  ar("treasureLocked", treasureLocked_);
}

}  // namespace morvane::views
