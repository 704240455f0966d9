#include "ui/user_interface.h"

#include "engine/engine.h"
#include "foundation/time/timer.h"
#include "ui/screens/loading_screen.h"

namespace morvane::ui {

class UserInterface::EachFrame final : public Component {
 public:
  explicit EachFrame(UserInterface& ui) : ui_(ui) {}

 private:
  void Start() override { ui_.lifecycle.Start(); }
  void Update() override { ui_.Step(); }
  UserInterface& ui_;
};

UserInterface::UserInterface(Engine& engine, const AssetStore& content, Files& files, const Clock& clock)
    : audio(engine.mixer), performance(engine), lifecycle(engine, content, files, clock), engine_(engine) {
  speakersChanged_ = engine.SpeakersChanged.Connect([this] { audio.LoadAudioSettings(); });
  sceneSwitched_ =
      lifecycle.LifecycleStateSwitch.Connect([this](SceneMapping scene) { performance.EnterScene(scene); });
  app_ = &engine.world.AddScene("app", [this](SceneObject& app) { app.Add<EachFrame>(*this); });
  if (const Template* curtain = content.FindTemplate("loading_screen")) engine.templates.Copy(*curtain, *app_);
  engine.world.Keep(*app_);
  engine.display.wings = content.FindPicture("stage_curtain");
}

UserInterface::~UserInterface() {
  if (app_) app_->Destroy();
}

void UserInterface::Step() {
  const WorldTime& time = engine_.world.time;
  if (Timer* timer = Timer::Instance()) timer->Step();
  screenEvents.Step(time.frame);
  audio.Step(time.frame);
  performance.Step(time.realFrame);
  if (engine_.input.WasReleased(kEscapeKey) && !LoadingScreenContext::BlocksInput()) backButton.Notify();
}

}  // namespace morvane::ui
