#include "ui/screens/screen_controller.h"

#include <algorithm>

#include "engine/scene/guarded.h"
#include "engine/templates/templates.h"
#include "ui/screens/screen_events.h"

namespace morvane::ui {

static const Logger kLog("ScreenController");

EnumNames NamesOf(ScreenType) {
  static constexpr const char* names[] = {"None", "Tutorial", "UI_FX", "Menu"};
  return MakeNames(names);
}

// ---- one for each layer

static ScreenController*& InstanceOf(ScreenType type) {
  static ScreenController* instances[4];
  return instances[static_cast<size_t>(type)];
}

ScreenController* ScreenController::GetByType(ScreenType type) { return InstanceOf(type); }

void ScreenController::Awake() {
  if (type_ == ScreenType::None) return;
  ScreenController*& instance = InstanceOf(type_);
  if (instance) return Object().Destroy();
  instance = this;
}

// What is open closes with its scene.
void ScreenController::OnDestroy() {
  if (InstanceOf(type_) == this) InstanceOf(type_) = nullptr;
  ScreenControllerEvents* const events = ScreenControllerEvents::Instance();
  if (!events) return;
  for (const Open& open : stack_) events->NotifyPop(open.kind->name);
}

void ScreenController::Serialize(Archive& ar) { ar("type", type_); }

// ---- requests

void ScreenController::Push(const Template* kind, std::function<void(IScreen&)> init) {
  if (!kind) throw std::logic_error("there is no screen to open");
  requests_.push_back({.kind = kind, .init = std::move(init)});
  Work();
}

void ScreenController::Pop(const Template* kind, std::function<void()> done) {
  requests_.push_back({.kind = kind, .done = std::move(done)});
  const auto open = Find(requests_.back());
  if (open != stack_.end() && open->screen) open->screen->isDisposed_ = true;  // taps on it no longer count
  Work();
}

void ScreenController::Pop(const Open& open, std::function<void()> done) {
  if (open.screen) open.screen->isDisposed_ = true;
  requests_.push_back({.kind = open.kind, .number = open.number, .done = std::move(done)});
  Work();
}

void ScreenController::PopScreen(const IScreen& screen, std::function<void()> done) {
  for (const Open& open : stack_) {
    if (open.screen.Get() == &screen) return Pop(open, std::move(done));
  }
  requests_.push_back({.number = -1, .done = std::move(done)});
  Work();
}

void ScreenController::PopTopScreen(std::function<void()> done) {
  if (!stack_.empty()) return Pop(Open(stack_.back()), std::move(done));
  if (done) done();
}

void ScreenController::PopAllScreens() {
  const std::vector<Open> open(stack_.rbegin(), stack_.rend());
  for (const Open& each : open) Pop(each, nullptr);
}

bool ScreenController::CloseAbove(const IScreen& screen) {
  const std::vector<Open> open(stack_.rbegin(), stack_.rend());
  for (const Open& each : open) {
    if (each.screen.Get() == &screen) break;
    if (each.screen && !each.screen->isDisposed_) each.screen->OnDefaultCloseAction();
    if (each.screen && !each.screen->isDisposed_) return false;
  }
  return true;
}

bool ScreenController::CancelWaitingScreen() {
  const auto waiting =
      std::find_if(requests_.rbegin(), requests_.rend(), [](const Request& each) { return !!each.init; });
  if (waiting == requests_.rend()) return false;
  requests_.erase(waiting.base() - 1);
  return true;
}

bool ScreenController::HasWaitingScreen() const {
  return std::ranges::any_of(requests_, [](const Request& each) { return !!each.init; });
}

void ScreenController::Close(const IScreen& screen, const std::function<void()>& answer) {
  const bool wasWorking = std::exchange(isWorking_, true);
  PopScreen(screen);
  Guarded(screen.ScreenId(), "closed", answer);
  isWorking_ = wasWorking;
  Work();
}

// ---- carrying them out

void ScreenController::Work() {
  if (isWorking_) return;
  isWorking_ = true;
  while (running_ || !requests_.empty()) {
    if (running_) {
      const auto open = Find(*running_);
      if (open != stack_.end() && open->screen && open->screen->IsFading()) break;
      const Request request = *std::exchange(running_, std::nullopt);
      Guarded(Object().name, request.init ? "push" : "pop", [&] { End(request); });
    } else {
      Request request = std::move(requests_.front());
      requests_.pop_front();
      Begin(std::move(request));
    }
  }
  isWorking_ = false;
}

void ScreenController::Begin(Request request) {
  if (request.init) {
    const bool isOnTop = !stack_.empty() && stack_.back().kind == request.kind;
    if (isOnTop || !MakeScreen(request)) return;
  } else if (const auto open = Find(request); open != stack_.end()) {
    request.number = open->number;
    if (open->screen) open->screen->FadeOut();
  }
  running_ = std::move(request);
}

bool ScreenController::MakeScreen(Request& request) {
  if (IScreen* below = GetCurrentScreen()) Guarded(below->ScreenId(), "OnHide", [&] { below->Hide(false); });
  Ref<SceneObject> object;
  try {
    object = &Templates::Instance()->Copy(*request.kind, Object());
    auto* screen = object->Get<IScreen>();
    if (!screen) throw std::logic_error("is no screen");
    screen->controller_ = this;
    request.number = ++lastNumber_;
    stack_.push_back({request.number, request.kind, screen});
    request.init(*screen);
    screen->Show(true);
    screen->FadeIn();
    return true;
  } catch (const std::exception& e) { kLog.Error(request.kind->name + ": " + e.what()); }
  if (object) object->Destroy();
  if (!stack_.empty() && stack_.back().number == request.number) stack_.pop_back();
  ShowTop();
  return false;
}

void ScreenController::End(const Request& request) {
  const auto open = Find(request);
  if (request.init) {
    ScreenChanged();
    if (auto* events = ScreenControllerEvents::Instance()) events->NotifyPush(request.kind->name);
  } else if (open != stack_.end()) {
    const bool wasOnTop = open == stack_.end() - 1;
    if (IScreen* screen = open->screen.Get()) {
      Guarded(screen->ScreenId(), "OnHide", [&] { screen->Hide(true); });
      screen->Object().Destroy();
    }
    stack_.erase(Find(request));
    if (wasOnTop) ShowTop();
    ScreenChanged();
    if (auto* events = ScreenControllerEvents::Instance()) events->NotifyPop(request.kind->name);
  }
  if (request.done) request.done();
}

std::vector<ScreenController::Open>::iterator ScreenController::Find(const Request& request) {
  const auto isIt = [&request](const Open& open) {
    return request.number ? open.number == request.number : open.kind == request.kind;
  };
  const auto found = std::find_if(stack_.rbegin(), stack_.rend(), isIt);
  return found == stack_.rend() ? stack_.end() : found.base() - 1;
}

void ScreenController::ShowTop() {
  if (IScreen* top = GetCurrentScreen()) Guarded(top->ScreenId(), "OnShow", [&] { top->Show(false); });
}

// ---- what is open

IScreen* ScreenController::GetCurrentScreen() const { return stack_.empty() ? nullptr : stack_.back().screen.Get(); }

std::string ScreenController::GetCurrentScreenId() const {
  const IScreen* screen = GetCurrentScreen();
  return screen ? screen->ScreenId() : std::string();
}

}  // namespace morvane::ui
