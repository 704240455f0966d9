#include "views/dungeon/map/world_map.h"

#include <algorithm>

#include "foundation/text/number_format.h"
#include "rules/dungeon/cheat_state.h"
#include "rules/dungeon/dungeon_config_service.h"
#include "ui/effects/effect_layer.h"
#include "ui/guidance/tutorials.h"
#include "views/common/hud/navigation.h"
#include "views/dungeon/dungeon_context.h"

namespace morvane::views {

static DungeonLocation& Here() { return DungeonContext::Instance()->ShownDungeon().location; }
static int32_t MissingPieces(const Dungeon& dungeon) {
  return dungeon.config.requiredMapPieces - dungeon.location.GetUnlockedMapPieces();
}

// ---- labels

void WorldMapUi::Show(const Dungeon& dungeon, bool isHere) {
  const bool isOpen = dungeon.HasMapPieces();
  const bool isDone =
      isOpen && (DungeonConfigService::DungeonFinishedBonusEnabled() ? dungeon.IsFinished() : dungeon.quests.AllDone());
  dungeonLabel_->SetText(std::to_string(dungeon.number), dungeon.Name());
  youAreHere_->SetActive(isHere);
  lockedContainer_->SetActive(!isOpen);
  finishedContainer_->SetActive(isDone);
  unlockedContainer_->SetActive(isOpen && !isDone);
  requiredMapPiecesText_->SetText(dungeon.config.requiredMapPieces);
  dungeonIncomeText_->SetText(ToFormattedString(dungeon.GetOfflineRewardPerMinute(), true, true));
}

void WorldMapUi::Serialize(Archive& ar) {
  WorldLabel::Serialize(ar);
  ar("dungeonLabel", dungeonLabel_);
  ar("requiredMapPiecesText", requiredMapPiecesText_);
  ar("dungeonIncomeText", dungeonIncomeText_);
  ar("youAreHere", youAreHere_);
  ar("unlockedContainer", unlockedContainer_);
  ar("lockedContainer", lockedContainer_);
  ar("finishedContainer", finishedContainer_);
}

// ---- islands

void WorldMapDungeonInstance::Awake() {
  Listen(clickable_->Clicked, [this] { Tapped(); });
  clickable_->element.OverrideInterfaceId(Object().name);
  anchor_->SetId(Object().name);
}

Dungeon* WorldMapDungeonInstance::Find() const { return Rules().Find(locationId_, Object().name); }

void WorldMapDungeonInstance::Show(const Dungeon* dungeon) {
  const bool isKnown = dungeon && !dungeon->IsComingSoon();
  const bool isOpen = isKnown && dungeon->HasMapPieces();
  unlocked_->SetActive(isOpen);
  locked_->SetActive(!isOpen);
  finished_->SetActive(isOpen && dungeon->IsFinished());
  if (!isKnown) return;
  label_.Hang(worldMapUi_, Object());
  if (label_) label_->Show(*dungeon, dungeon == &DungeonContext::Instance()->ShownDungeon());
}

void WorldMapDungeonInstance::Serialize(Archive& ar) {
  ar("locationId", locationId_);
  ar("clickable", clickable_);
  ar("anchor", anchor_);
  ar("unlocked", unlocked_);
  ar("locked", locked_);
  ar("finished", finished_);
  ar("worldMapUi", worldMapUi_);
}

// ---- the map

void WorldMapContext::Awake() {
  for (const Part<WorldMapDungeonInstance>& island : dungeonList_) {
    Listen(island->Tapped, [this, &island] { Tap(island->Find()); });
  }
}

void WorldMapContext::OnEnable() {
  for (const Part<WorldMapDungeonInstance>& island : dungeonList_) island->Show(island->Find());
  if (!CanStartTutorial()) UnlockNextDungeon();
}

// When the player has enough pieces of the map for one more.
void WorldMapContext::UnlockNextDungeon() {
  Dungeon* next = Here().GetLastReachedDungeon();
  if (!next || next->IsUnlocked() || !next->TriggerUnlock()) return;
  FXLayerManager::Instance()->PlayFx(unlockFullScreenTextFx_).SetText(next->Name());
  if (Tutorials* tutorials = Tutorials::Instance()) {
    tutorials->PushCommands(unlockCommand_.GetCommandList(), "DungeonUnlock");
  }
}

void WorldMapContext::Tap(const Dungeon* dungeon) {
  FXLayerManager& effects = *FXLayerManager::Instance();
  if (!dungeon || dungeon->IsComingSoon()) return effects.ShowPopup(dungeonComingSoonText_.LocalizedText(), "");
  if (dungeon->HasMapPieces() || CheatState::IsOn(&CheatState::allUnlocked)) {
    return DungeonContext::Instance()->SwitchDungeon(*dungeon);
  }
  effects.ShowPopup(dungeonLockedHeaderText_.Filled({dungeon->Name()}),
                    dungeonLockedText_.Filled({std::to_string(MissingPieces(*dungeon))}));
}

void WorldMapContext::Serialize(Archive& ar) {
  ar("cameraConfig", cameraConfig_);
  ar("dungeonList", dungeonList_);
  ar("dungeonLockedHeaderText", dungeonLockedHeaderText_);
  ar("dungeonLockedText", dungeonLockedText_);
  ar("dungeonComingSoonText", dungeonComingSoonText_);
  ar("unlockCommand", unlockCommand_);
  ar("unlockFullScreenTextFx", unlockFullScreenTextFx_);
}

// ---- the screen above it

void MapScreen::OnShow(bool firstTime) {
  SelectInNavigation(NavState::Map);
  if (!firstTime) return;
  mapPiecesText_->SetText(Here().GetUnlockedMapPieces());
  dungeonBoostPanel_->SetActive(DungeonConfigService::DungeonFinishedBonusEnabled());
  dungeonBoostText_->SetText(ToFormattedString((Here().GetFinishedBoost() - 1) * 100));
}

void MapScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("mapPiecesText", mapPiecesText_);
  ar("dungeonBoostText", dungeonBoostText_);
  ar("dungeonBoostPanel", dungeonBoostPanel_);
}

}  // namespace morvane::views
