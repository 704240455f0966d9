#pragma once
// Everything of this folder that lives as long as the game. `Game` holds one object, and so does each test of screens.
#include "ui/effects/object_pool.h"
#include "ui/guidance/tutorial_ui_manager.h"
#include "ui/guidance/ui_manager.h"
#include "ui/lifecycle.h"
#include "ui/performance/performance_manager.h"
#include "ui/screens/back_button.h"
#include "ui/screens/screen_events.h"
#include "ui/sound/audio_manager.h"

namespace morvane::ui {

class UserInterface {
 public:
  UserInterface(Engine& engine, const AssetStore& content, Files& files, const Clock& clock);
  ~UserInterface();

  BackButtonStack backButton;
  ScreenControllerEvents screenEvents;
  UIManager elements;
  TutorialUIManager tutorialElements;
  PooledObjectManager pools;
  AudioManager audio;
  PerformanceManager performance;
  Lifecycle lifecycle;

 private:
  class EachFrame;
  void Step();

  Engine& engine_;
  Ref<SceneObject> app_;  // outlives all scenes
  Connection speakersChanged_, sceneSwitched_;
};

}  // namespace morvane::ui
