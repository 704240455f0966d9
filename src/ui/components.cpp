#include "ui/components.h"

#include "ui/button.h"
#include "ui/camera_bounds.h"
#include "ui/clickable_info.h"
#include "ui/effect_layer.h"
#include "ui/floating_ui.h"
#include "ui/loading_screen.h"
#include "ui/localizable_text.h"
#include "ui/mirror_active_status.h"
#include "ui/performance_entity.h"
#include "ui/progress_bar.h"
#include "ui/reference_holding_object.h"
#include "ui/reward_flight.h"
#include "ui/screen_controller.h"
#include "ui/simple_camera.h"
#include "ui/sprite_replacement.h"
#include "ui/toggle.h"
#include "ui/tutorial_camera_anchor.h"
#include "ui/tutorial_screen.h"
#include "ui/tutorial_ui_manager.h"
#include "ui/ui_camera.h"
#include "ui/world_fx.h"
#include "ui/yes_no_message_box.h"

namespace morvane::ui {

ComponentClasses UiComponents() {
  static const ComponentClass classes[] = {
      // what is pressed, read and filled
      ComponentClassOf<SimpleButton, Selectable, Image, Widget>("SimpleButton"),
      ComponentClassOf<StatefulButton, Selectable, Image, Widget>("StatefulButton"),
      ComponentClassOf<ToggleButton>("ToggleButton"),
      ComponentClassOf<InfoToggle>("InfoToggle"),
      ComponentClassOf<LocalizableText, Label, Widget>("LocalizableText"),
      ComponentClassOf<DoubleLocalizableText>("DoubleLocalizableText"),
      ComponentClassOf<LocaTextFiller>("LocaTextFiller"),
      ComponentClassOf<ResponsiveProgressBar, Widget>("ResponsiveProgressBar"),
      ComponentClassOf<SpriteReplacement>("SpriteReplacement"),
      ComponentClassOf<MirrorActiveStatusTo>("MirrorActiveStatusTo"),
      ComponentClassOf<HighlightAbleObject>("HighlightAbleObject"),
      ComponentClassOf<ReferenceHoldingObject>("ReferenceHoldingObject"),
      ComponentClassOf<UiCamera>("UiCamera"),
      // screens and layers
      ComponentClassOf<IScreen>("CloseableScreen"),
      ComponentClassOf<GenericReferencedScreen, IScreen>("GenericReferencedScreen"),
      ComponentClassOf<YesNoMessageBox, IScreen>("YesNoMessageBox"),
      ComponentClassOf<TutorialScreen, IScreen>("TutorialScreen"),
      ComponentClassOf<ScreenController>("ScreenController"),
      ComponentClassOf<HighlightMarkers>("HighlightMarkers"),
      ComponentClassOf<LoadingScreenContext>("LoadingScreenContext"),
      // effects
      ComponentClassOf<FXLayerManager>("FXLayerManager"),
      ComponentClassOf<FullScreenFX, Poolable>("FullScreenFX"),
      ComponentClassOf<FullScreenTextFx, FullScreenFX, Poolable>("FullScreenTextFx"),
      ComponentClassOf<MessageBoxScreenFx, FullScreenFX, Poolable>("MessageBoxScreenFx"),
      ComponentClassOf<ButtonFX, FullScreenFX, Poolable>("ButtonFX"),
      ComponentClassOf<BezierRewardFx, FullScreenFX, Poolable>("BezierRewardFx"),
      ComponentClassOf<WorldFxInstance, Poolable>("WorldFxInstance"),
      // the world
      ComponentClassOf<FloatingUiManager>("FloatingUiManager"),
      ComponentClassOf<FloatingUI, Poolable>("FloatingUI"),
      ComponentClassOf<SimpleCamera>("SimpleCamera"),
      ComponentClassOf<Bounds>("Bounds"),
      ComponentClassOf<ClickableInfo, Solid>("ClickableInfo"),
      ComponentClassOf<TutorialCameraAnchor>("TutorialCameraAnchor"),
      ComponentClassOf<PerformanceEntity>("PerformanceEntity"),
      ComponentClassOf<PostProcessConfigurator>("PostProcessConfigurator"),
  };
  return classes;
}

AssetClasses UiAssets() {
  static const AssetClass classes[] = {
      AssetClassOf<SimpleCameraConfig>("SimpleCameraConfig"),
      AssetClassOf<SpriteReplacementConfig>("SpriteReplacementConfig"),
  };
  return classes;
}

}  // namespace morvane::ui
