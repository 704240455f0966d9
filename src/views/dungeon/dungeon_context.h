#pragma once
// The main scene. It shows one of three views: the dungeon in which the player is, the map of the world, and the
// village. Screens of this topic open from here, mostly by links (views/common/screen_links.h).
#include <optional>

#include "foundation/base/one.h"
#include "rules/dungeon/active_delvehold.h"
#include "services/platform/support/reviews.h"
#include "ui/camera/simple_camera.h"
#include "ui/effects/effect.h"
#include "ui/screens/yes_no_message_box.h"
#include "ui/sound/sounds.h"
#include "views/common/money/rewards.h"
#include "views/common/return_records.h"
#include "views/dungeon/world/dungeon_instance.h"

namespace morvane::ui {
class BezierRewardFx;
}

namespace morvane::views {

class AdventureScreen;
class DungeonFinishedFx;
class DungeonRewardScreen;
class DungeonStatisticsScreen;
class MapScreen;
class QuestHud;
class QuestScreen;
class UpgradeAreaScreen;
class UpgradeCrystalScreen;
class UpgradeWispScreen;
class VillageContext;
class VillageScreen;
class WorldMapContext;

class DungeonContext final : public Component, public One<DungeonContext> {
 public:
  enum class WorldState : uint8_t { Dungeon, WorldMap, Village };

  Dungeon& CurrentDungeon() const { return *delvehold_->Current(); }
  const DungeonInstance* Scene() const { return scene_.Get(); }  // null while it is loading

  // ---- views. Nothing happens while a dungeon is loading.
  void OpenDungeon();
  void OpenMap();
  void OpenVillage(const LinkRequest& request);
  void SwitchDungeon(const Dungeon& to);

  // ---- screens. In a dungeon that is finished there is nothing to upgrade any more.
  void OpenUpgradeArea(const LinkRequest& request);  // only of an open area
  void OpenUpgradeWisp();
  void OpenUpgradeCrystal();
  void OpenAdventure();
  void OpenStatistics();
  void OpenCrystalRefill();
  void OpenQuest(Quest& quest);

  // Asks the player to rate the game, if somebody prepared that (views/common/reviews.h) and it is time for it.
  void HandleReviews();

  // Goes close to something in the dungeon, above a screen that covers the lower part; and back.
  static constexpr float kCloseToArea = 27, kCloseToFountain = 36;
  void LookAt(const SceneObject& what, float distance);
  void LookBack();

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Start() override;
  void Update() override;
  void OnDestroy() override;

  // ---- the way into a dungeon
  Dungeon& ChooseDungeon() const;
  void Enter(Dungeon& dungeon);
  void OnLoaded(SceneObject* scene);
  bool Arrive();  // whether the player may be asked something
  void ShowNewArea();
  void RememberReturn() const;
  void Pay(const ActiveDelvehold::OfflineIncome* income);

  Routine PlaceQuests();
  Routine ShowReview(std::shared_ptr<ReviewFlow> review);

  bool Leave();  // the view that is shown
  void Show(WorldState state, ScreenLink building = ScreenLink::None);
  void AskToLeave();
  void OnFinished();
  void FlyStar() const;

  AudioClipWithVolumeConfig music_;
  Part<WorldMapContext> worldMap_;
  Part<VillageContext> village_;
  TemplateRef<UpgradeAreaScreen> upgradeAreaScreen_;
  TemplateRef<UpgradeWispScreen> upgradeWispScreen_;
  TemplateRef<UpgradeCrystalScreen> upgradeCrystalScreen_;
  TemplateRef<AdventureScreen> adventureScreen_;
  TemplateRef<VillageScreen> villageScreen_;
  TemplateRef<MapScreen> mapScreen_;
  TemplateRef<DungeonRewardScreen> dungeonRewardScreen_;
  TemplateRef<QuestScreen> questScreen_;
  TemplateRef<QuestHud> questHud_;
  TemplateRef<DungeonStatisticsScreen> statisticsScreen_;
  TemplateRef<YesNoMessageBox> leaveMessageBox_;
  TemplateRef<PayGemForRewardConfirmScreen> payRefillCrystals_;
  TemplateRef<DungeonFinishedFx> dungeonFinishedFx_;
  TemplateRef<BezierRewardFx> starFx_;
  PictureRef star_;

  std::optional<ActiveDelvehold> delvehold_;
  Ref<DungeonInstance> scene_;
  WorldState state_ = WorldState::Dungeon;
  std::optional<CameraIntendInfo> before_;  // while the camera is close to something

  // What other scenes left.
  DungeonReturnConfig return_;
  std::shared_ptr<SummonReturnConfig> summonReturn_;
  std::shared_ptr<ShopReturnConfig> shopReturn_;

  Ref<QuestHud> quests_;
};

}  // namespace morvane::views
