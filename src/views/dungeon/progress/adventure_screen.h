#pragma once
// The adventure map of the dungeon: paths with battles and chests, one board for each path.
#include <string>
#include <vector>

#include "engine/widgets/image.h"
#include "rules/dungeon/progress/adventure.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/progress_bar.h"
#include "ui/screens/screen.h"
#include "views/common/cards/encounter_preview.h"
#include "views/dungeon/progress/adventure_trail.h"

namespace morvane::views {

// A battle on the map, with the chest that it guards.
class AdventureMapPoint final : public Component {
 public:
  Signal<> Clicked, ChestClicked;

  void Show(const AdventurePath& path, int32_t point);
  void SetSelected(bool isNext) { selected_->SetActive(isNext); }
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void ShowChest(const AdventurePath& path, int32_t point);

  Part<StatefulButton> button_, chestButton_;
  Part<SceneObject> selected_, keyIcon_, mapIcon_, lockIcon_, checkmarkIcon_, requiredPanel_;
  Part<Image> battleIcon_;
  Part<SceneObject> chestBadge_, chestLock_, chestCheckmark_;
  Part<LocalizableText> headerText_, lockRequiredText_;
  PictureRef openSprite_, lockedSprite_, wonSprite_;
  PictureRef chestSprite_, openChestSprite_;
};

class AdventureMapPath final : public Component {
 public:
  std::vector<Part<AdventureMapPoint>> points;
  void Serialize(Archive& ar) override { ar("points", points); }
};

class AdventureMap final : public Component {
 public:
  Signal<AdventurePath&, int32_t> Clicked, ChestClicked;

  void Show(Adventure& adventure);                        // also when something has changed
  AdventureMapPoint* Find(Adventure::Place place) const;  // null when the map does not show it
  void Serialize(Archive& ar) override;

 private:
  std::vector<Part<AdventureMapPath>> paths_;
  Part<AdventureTrail> trail_;
  std::vector<Connection> clicks_;
};

class AdventureScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void Refresh();
  void ShowNext();
  Routine ScrollToNext();
  void Tap(AdventurePath& path, int32_t point);
  void TapChest(AdventurePath& path, int32_t point);
  void TapMainButton();
  Adventure& Shown() const;

  Part<StatefulButton> mainActionButton_;
  Part<LocalizableText> moreStarsText_;
  Part<SceneObject> battleText_, finishedText_;
  Part<ResponsiveProgressBar> starProgressBar_;
  Part<LocalizableText> starProgressBarText_, dungeonProgress_;
  Part<LocalizableText> collectedKeys_, collectedMapPieces_, collectedTreasures_;
  Part<SceneObject> map_;  // where it is put
  TemplateRef<BattleInfoScreen> battleInfoScreen_;
  LocalizableTextProperty allBattlesCleared_, battleCleared_, battleLocked_, battleLockedPreviousBattle_;
  LocalizableTextProperty treasureClaimed_, treasureLocked_;

  AdventureMap* adventureMap_ = nullptr;
};

}  // namespace morvane::views
