#pragma once
// The open screens of one layer, one on top of the other. Requests are carried out in their order, each when the fade
// of the one before is over: whoever opens and closes screens need not wait for anything.
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "foundation/base/signal.h"
#include "foundation/content/asset.h"
#include "ui/screens/screen.h"

namespace morvane::ui {

enum class ScreenType : int32_t { None = 0, Tutorial = 1, UI_FX = 2, Menu = 3 };
EnumNames NamesOf(ScreenType);

class ScreenController final : public Component {
 public:
  // Null when the scene has no such layer.
  static ScreenController* MenuInstance() { return GetByType(ScreenType::Menu); }
  static ScreenController* TutorialInstance() { return GetByType(ScreenType::Tutorial); }
  static ScreenController* GetByType(ScreenType type);

  // Does nothing when this kind of screen is on top already. `closed` hears of it when the player closes the screen.
  template <class Screen>
  void PushScreen(TemplateRef<Screen> which, typename Screen::Config config = {}, typename Screen::Closed closed = {}) {
    Push(which.Get(), [config = std::move(config), closed = std::move(closed)](IScreen& screen) {
      static_cast<Screen&>(screen).Init(config, closed);
    });
  }

  // `done` runs when the screen has gone, also when it was not open.
  void PopScreen(const IScreen& screen, std::function<void()> done = nullptr);
  template <class Screen>
  void PopScreen(TemplateRef<Screen> which, std::function<void()> done = nullptr) {  // the topmost of this kind
    Pop(which.Get(), std::move(done));
  }
  void PopTopScreen(std::function<void()> done = nullptr);
  void PopAllScreens();
  // The player leaves what lies on this screen, from the top. False when something stays: it asks first, or must be
  // answered.
  bool CloseAbove(const IScreen& screen);
  // Takes back the last screen that was asked for and still waits for its turn. False when none does.
  bool CancelWaitingScreen();
  // Whether a screen was asked for that still waits for a fade.
  bool HasWaitingScreen() const;
  // Whether a screen still comes or goes.
  bool IsBusy() const { return running_ || !requests_.empty(); }

  // It lies on a layer of its own, for what must be answered before anything else.
  bool IsAboveMenus() const { return type_ == ScreenType::None; }

  IScreen* GetCurrentScreen() const;
  std::string GetCurrentScreenId() const;  // "" when none is open
  int32_t ScreenCount() const { return static_cast<int32_t>(stack_.size()); }
  Signal<> ScreenChanged;

  void Serialize(Archive& ar) override;

 private:
  friend class IScreen;
  struct Open {
    int number;
    const Template* kind;
    Ref<IScreen> screen;  // somebody else may have destroyed it
  };
  struct Request {
    const Template* kind = nullptr;
    std::function<void(IScreen&)> init;  // to open one; otherwise one is closed
    int number = 0;                      // which, when it is not the topmost of its kind
    std::function<void()> done;
  };

  void Push(const Template* kind, std::function<void(IScreen&)> init);
  void Pop(const Template* kind, std::function<void()> done);
  void Pop(const Open& open, std::function<void()> done);
  // Screens that `answer` opens come when this one has gone.
  void Close(const IScreen& screen, const std::function<void()>& answer);

  void Awake() override;
  void Update() override { Work(); }
  void OnDestroy() override;

  void Work();
  void Begin(Request request);
  void End(const Request& request);
  bool MakeScreen(Request& request);
  std::vector<Open>::iterator Find(const Request& request);
  void ShowTop();

  ScreenType type_ = ScreenType::None;
  std::vector<Open> stack_;  // the topmost last
  int lastNumber_ = 0;
  std::deque<Request> requests_;
  std::optional<Request> running_;  // waits for the fade of its screen
  bool isWorking_ = false;
};

// For whoever opens a menu: every scene of the game has that layer.
inline ScreenController& Menu() { return *ScreenController::MenuInstance(); }

}  // namespace morvane::ui
