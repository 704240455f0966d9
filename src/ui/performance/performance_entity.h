#pragma once
// What is only there at some levels of graphics.
#include <vector>

#include "engine/scene/component.h"
#include "foundation/storage/settings.h"

namespace morvane::ui {

// Its object is shown from a level on, or only at those that are listed.
class PerformanceEntity final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Apply(GraphicsLevel level);

  GraphicsLevel requiredGraphicsLevel_ = GraphicsLevel::None;
  std::vector<GraphicsLevel> enabledWithGraphicsLevel_;
};

// Haze and darkened edges of a camera's picture.
class PostProcessConfigurator final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  struct Config {
    GraphicsLevel graphicsLevel = GraphicsLevel::None;
    float haze = 0, vignette = 0;
    void Serialize(Archive& ar);
  };
  void OnEnable() override;
  std::vector<Config> configList_;
};

}  // namespace morvane::ui
