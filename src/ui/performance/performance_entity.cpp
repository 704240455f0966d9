#include "ui/performance/performance_entity.h"

#include <algorithm>

#include "engine/scene/scene_object.h"
#include "engine/stage/camera.h"
#include "foundation/base/event_bus.h"
#include "foundation/base/log.h"
#include "ui/performance/performance_manager.h"

namespace morvane::ui {

void PerformanceEntity::Awake() {
  if (const auto* manager = PerformanceManager::Instance()) Apply(manager->CurrentGraphicsLevel());
  if (GlobalEventBus* bus = GlobalEventBus::Instance()) {
    Keep(bus->Listen<GraphicsChangedEvent>([this](const auto& event) { Apply(event.graphicsLevel); }));
  }
}

void PerformanceEntity::Apply(GraphicsLevel level) {
  const auto& only = enabledWithGraphicsLevel_;
  const bool isListed = only.empty() || std::find(only.begin(), only.end(), level) != only.end();
  Object().SetActive(level >= requiredGraphicsLevel_ && isListed);
}

void PerformanceEntity::Serialize(Archive& ar) {
  ar("requiredGraphicsLevel", requiredGraphicsLevel_);
  ar("enabledWithGraphicsLevel", enabledWithGraphicsLevel_);
}

void PostProcessConfigurator::OnEnable() {
  const LocalSettingsManager* settings = LocalSettingsManager::Instance();
  Camera* camera = Object().Get<Camera>();
  if (!settings || !camera || configList_.empty()) return;
  const auto fits = [settings](const Config& c) { return c.graphicsLevel == settings->GetGraphicsLevel(); };
  auto config = std::find_if(configList_.begin(), configList_.end(), fits);
  if (config == configList_.end()) {
    LogPlain(LogSeverity::Warning, "No post processing config for GraphicLevel configured!");
    --config;
  }
  camera->haze = config->haze;
  camera->vignette = config->vignette;
}

void PostProcessConfigurator::Config::Serialize(Archive& ar) {
  ar("graphicsLevel", graphicsLevel);
  ar("haze", haze);
  ar("vignette", vignette);
}

void PostProcessConfigurator::Serialize(Archive& ar) { ar("configList", configList_); }

}  // namespace morvane::ui
