#pragma once
// The scene of a labyrinth. It loads the floor of the run, begins anew when the run's time is over, and opens the
// screens that belong to no node. The run itself lives in the database: each visit builds everything from there.
#include <optional>

#include "engine/scene/component.h"
#include "foundation/base/one.h"
#include "rules/modes/labyrinth/run/labyrinth_run.h"
#include "ui/camera/simple_camera.h"
#include "ui/effects/world_fx.h"
#include "ui/sound/sounds.h"
#include "views/common/return_records.h"

namespace morvane::views {

class LabyrinthArtifactScreen;
class LabyrinthArtifactSelectionScreen;
class LabyrinthExpeditionResetScreen;
class LabyrinthHeroesManageScreen;
class LabyrinthOverviewScreen;
class LabyrinthPhoenixAshScreen;
class LabyrinthSpyGlassScreen;

class LabyrinthContext final : public Component, public One<LabyrinthContext> {
 public:
  // Null outside of the labyrinth.
  static const LabyrinthRun* FindRun() { return Instance() && Instance()->run_ ? &*Instance()->run_ : nullptr; }
  LabyrinthRun& CurrentRun() { return run_.value(); }

  // ---- the camera
  const SimpleCameraConfig& DefaultCameraConfig() const { return *defaultCameraConfig_; }
  void SetCameraConfig(const SimpleCameraConfig& config);
  void SetDefaultCamera();
  void SetOverviewCamera() { SetCameraConfig(*overviewCameraConfig_); }
  void SwitchCameraConfig();

  // ---- what the bars open, in the place of all other screens
  void OpenLabyrinth();
  void OpenHeroesScreen();
  void OpenArtifactsScreen();
  void OpenOverviewScreen();
  void OpenSpyGlassScreen();
  void OpenPhoenixAshScreen();
  void Leave();

  // ---- what the run opens, on top of them
  void OpenResetScreen(float progress);
  void OpenFinishedScreen();
  // `onSelected` answers whether the choice was stored.
  void OpenArtifactSelectionScreen(std::vector<std::string> offer, std::function<bool(const std::string&)> onSelected);

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Start() override;
  void Update() override;
  void OnLoaded(SceneObject* scene);
  void GiveUp(const std::string& why);
  Routine PlayPhoenixAshFx();

  AssetRef<SimpleCameraConfig> defaultCameraConfig_, overviewCameraConfig_;
  AudioClipWithVolumeConfig music_, phoenixAshHealSfx_;
  TemplateRef<WorldFxInstance> phoenixAshHealFx_;
  TemplateRef<LabyrinthHeroesManageScreen> heroesManage_;
  TemplateRef<LabyrinthArtifactScreen> artifactScreen_;
  TemplateRef<LabyrinthArtifactSelectionScreen> artifactSelectionScreen_;
  TemplateRef<LabyrinthOverviewScreen> overviewScreen_;
  TemplateRef<LabyrinthExpeditionResetScreen> expeditionResetScreen_;
  TemplateRef<ui::IScreen> expeditionFinishedScreen_;
  TemplateRef<LabyrinthSpyGlassScreen> spyGlassScreen_;
  TemplateRef<LabyrinthPhoenixAshScreen> phoenixAshScreen_;

  std::optional<LabyrinthRun> run_;
  const SimpleCameraConfig* currentCameraConfig_ = nullptr;
  std::shared_ptr<SummonReturnConfig> summonReturn_;
  std::shared_ptr<ShopReturnConfig> shopReturn_;
  bool isFloorShown_ = false;
};

inline const LabyrinthRun& TheRun() { return LabyrinthContext::Instance()->CurrentRun(); }

}  // namespace morvane::views
