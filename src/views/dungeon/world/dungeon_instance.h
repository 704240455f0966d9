#pragma once
// What stands in one dungeon: its areas, in the order of its configuration, the fountain and the wisps.
#include <string_view>
#include <vector>

#include "rules/dungeon/active_delvehold.h"
#include "ui/camera/simple_camera.h"
#include "views/dungeon/world/area_instance.h"
#include "views/dungeon/world/fountain_view.h"
#include "views/dungeon/world/wisp_view.h"

namespace morvane::views {

class DungeonInstance final : public Component {
 public:
  void Show(ActiveDelvehold& delvehold);  // once its crystals move

  const SimpleCameraConfig& CameraConfig() const { return *cameraConfig_; }
  const AreaInstance* GetArea(std::string_view areaId) const;  // null when there is none
  const SceneObject& GetTutorialWisp() const { return wisps_->GetTutorialWisp(); }
  const CrystalInstance& Fountain() const { return *crystalInstance_; }

  void Serialize(Archive& ar) override;

 private:
  void ShowFinished();

  AssetRef<SimpleCameraConfig> cameraConfig_;
  std::vector<Part<AreaInstance>> areaList_;
  Part<CrystalInstance> crystalInstance_;
  Part<WispViewManager> wisps_;
  Connection finished_;
};

}  // namespace morvane::views
