#include "views/dungeon/world/area_instance.h"

#include "engine/scene/group.h"
#include "foundation/ports.h"
#include "rules/dungeon/dungeon.h"
#include "ui/effects/effect_layer.h"
#include "views/common/screen_links.h"
#include "views/dungeon/scene/close_up.h"

namespace morvane::views {

static constexpr Color kDark{0x78, 0x87, 0xcd, 255};

void AreaInstance::Awake() {
  Listen(clickableInfo_->Clicked, [this] { Tap(); });
  if (auto* languages = LanguageManager::Instance()) Listen(languages->LanguageChanged, [this] { name_.TakeDown(); });
}

void AreaInstance::Show(DungeonArea& area, LiveArea* live) {
  area_ = &area;
  live_ = live;
  clickableInfo_->element.OverrideInterfaceId(Id());
  cameraAnchor_->SetId(Id());
  crystalCameraAnchor_->SetId(Id() + "_crystal");
  open_->SetActive(live != nullptr);
  closed_->SetActive(live == nullptr);
  if (live) return battle_->Show(live->battle);
  Object().Add<Group>().color = kDark;
}

void AreaInstance::ShowFinished() {
  isFinished_ = true;
  butterfly_->SetActive(true);
  pile_.TakeDown();
}

void AreaInstance::Tap() {
  if (live_) return Open(ScreenLink::UpgradeArea, {.id = Id()});
  if (FXLayerManager* effects = FXLayerManager::Instance())
    effects->ShowPopup(area_->Name(), lockedText_.LocalizedText());
}

// ---- each frame

void AreaInstance::Update() {
  if (!area_) return;
  if (!live_) return ShowLock();
  ShowName();
  ShowPile();
}

void AreaInstance::ShowLock() {
  if (!lock_.Hang(lockLabel_, *lockAnchor_)) return;
  lock_->Show(area_->index == area_->dungeon.adventure.GetUnlockedKeys() + 1);
  labelTapped_ = lock_->Tapped().Connect([this] { Tap(); });
}

void AreaInstance::ShowName() {
  if (IsCloseUp()) return name_.TakeDown();  // the open sheet says it, and here it would hang behind the top bar
  if (name_.Hang(nameLabel_, *nameAnchor_)) {
    name_->Show(area_->Name(), *fightAnchor_);
    labelTapped_ = name_->FightTapped().Connect([this] { Tap(); });
  }
  if (!name_) return;
  // A player without a hero cannot fight, and then no idle battle runs either.
  const bool showsFights = live_->battle.IsRunning() && RemoteValue("ui.dungeon.battleHighlight", false);
  name_->ShowMarks(!isFinished_ && area_->CanUpgrade(), showsFights && area_->HasFight());
}

void AreaInstance::ShowPile() {
  if (!isFinished_) pile_.Hang(pileLabel_, *pileAnchor_);
  if (pile_) pile_->Show(live_->crystals);
  const int size = live_->GetPileSize(static_cast<int>(pileList_.size()));
  for (int i = 0; i < static_cast<int>(pileList_.size()); ++i) {
    pileList_[static_cast<size_t>(i)]->SetActive(i == size && live_->crystals > 0);
  }
}

void AreaInstance::OnDisable() {
  name_.TakeDown();
  lock_.TakeDown();
  pile_.TakeDown();
}

void AreaInstance::Serialize(Archive& ar) {
  ar("clickableInfo", clickableInfo_);
  ar("cameraAnchor", cameraAnchor_);
  ar("crystalCameraAnchor", crystalCameraAnchor_);
  ar("open", open_);
  ar("closed", closed_);
  ar("battle", battle_);
  ar("pileList", pileList_);
  ar("wispDock", wispDock_);
  ar("nameAnchor", nameAnchor_);
  ar("lockAnchor", lockAnchor_);
  ar("fightAnchor", fightAnchor_);
  ar("pileAnchor", pileAnchor_);
  ar("butterfly", butterfly_);
  ar("nameLabel", nameLabel_);
  ar("lockLabel", lockLabel_);
  ar("pileLabel", pileLabel_);
  ar("lockedText", lockedText_);
  ar("areaUnlockCommand", areaUnlockCommand_);
}

}  // namespace morvane::views
