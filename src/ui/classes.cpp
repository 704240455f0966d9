#include "ui/classes.h"

#include "ui/camera/camera_bounds.h"
#include "ui/camera/clickable_info.h"
#include "ui/camera/simple_camera.h"
#include "ui/camera/ui_camera.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/mirror_active_status.h"
#include "ui/controls/progress_bar.h"
#include "ui/controls/reference_holding_object.h"
#include "ui/controls/slider_toggle.h"
#include "ui/controls/sprite_replacement.h"
#include "ui/controls/text_input.h"
#include "ui/controls/toggle.h"
#include "ui/effects/charging_timer_ui.h"
#include "ui/effects/effect_layer.h"
#include "ui/effects/floating_ui.h"
#include "ui/effects/reward_flight.h"
#include "ui/effects/world_fx.h"
#include "ui/guidance/tutorial_camera_anchor.h"
#include "ui/guidance/tutorial_screen.h"
#include "ui/guidance/tutorial_ui_manager.h"
#include "ui/guidance/tutorial_veil.h"
#include "ui/performance/performance_entity.h"
#include "ui/screens/loading_screen.h"
#include "ui/screens/passing_panel.h"
#include "ui/screens/screen_controller.h"
#include "ui/screens/yes_no_message_box.h"

namespace morvane::ui {

ComponentClasses UiComponents() {
  static const ComponentClass classes[] = {
      // what is pressed, read and filled
      ComponentClassOf<SimpleButton, Selectable, Image, Widget>("SimpleButton"),
      ComponentClassOf<StatefulButton, Selectable, Image, Widget>("StatefulButton"),
      ComponentClassOf<ToggleButton>("ToggleButton"),
      ComponentClassOf<SliderToggleButton, Selectable, Image, Widget>("SliderToggleButton"),
      ComponentClassOf<TextInput, Selectable, Image, Widget>("TextInput"),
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
      ComponentClassOf<PassingPanel>("PassingPanel"),
      ComponentClassOf<IScreen>("CloseableScreen"),
      ComponentClassOf<GenericReferencedScreen, IScreen>("GenericReferencedScreen"),
      ComponentClassOf<YesNoMessageBox, IScreen>("YesNoMessageBox"),
      ComponentClassOf<TutorialScreen, IScreen>("TutorialScreen"),
      ComponentClassOf<ScreenController>("ScreenController"),
      ComponentClassOf<HighlightMarkers>("HighlightMarkers"),
      ComponentClassOf<TutorialVeil, Widget>("TutorialVeil"),
      ComponentClassOf<Spotlight>("Spotlight"),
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
      ComponentClassOf<ChargingTimerUi, FloatingUI, Poolable>("ChargingTimerUi"),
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
