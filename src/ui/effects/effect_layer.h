#pragma once
// The layer above all screens, and the only way to start an effect there.
#include <functional>
#include <string>

#include "engine/scene/component.h"
#include "foundation/base/one.h"
#include "ui/effects/effect.h"

namespace morvane::ui {

class BezierRewardFx;

class FXLayerManager final : public Component, public One<FXLayerManager> {
 public:
  template <class Effect>
  Effect& PlayFx(TemplateRef<Effect> which) {
    return PooledObjectManager::Instance()->GetTypedObject(which, Object());
  }
  // Not more than one in 50 milliseconds.
  void PlayButtonFx(TemplateRef<ButtonFX> which, glm::vec2 screenPosition);
  // Icons that fly from one place on the screen to another. Without an icon they show what their template says.
  void PlayBezierFx(TemplateRef<BezierRewardFx> which, glm::vec2 from, glm::vec2 to,
                    std::function<void()> arrived = nullptr, PictureRef icon = {});

  // Notices that need no answer. One that comes within a second of the last one is dropped.
  void ShowPopup(const std::string& header, const std::string& message) { ShowPopup(popup_, header, message); }
  void ShowPopup(TemplateRef<MessageBoxScreenFx> which, const std::string& header, const std::string& message);
  template <class Effect>
  Effect* ShowPopup(TemplateRef<Effect> which) {  // null when it is dropped
    return which && MayShowPopup() ? &PlayFx(which) : nullptr;
  }

  void Serialize(Archive& ar) override { ar("popup", popup_); }

 private:
  void Awake() override;
  bool MayShowPopup();

  TemplateRef<MessageBoxScreenFx> popup_;
  double lastButtonFx_ = 0, lastPopup_ = 0;
};

}  // namespace morvane::ui
