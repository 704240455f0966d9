#pragma once
// The bar at the lower edge of the main scene. Screens hide it, bring it back and mark its buttons through the event
// bus (ui/screens/navigation_events.h), so that they need not know which bar there is.
//
//   SelectInNavigation(NavState::Hero);
#include <functional>

#include "engine/animation/animator.h"
#include "foundation/base/event_bus.h"
#include "foundation/content/part.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_events.h"
#include "views/common/screen_links.h"

namespace morvane::views {

// What the bars of all scenes can mark. `Home` is what the scene itself shows: its dungeon, its labyrinth.
enum class NavState : int32_t { Map, Hero, Shop, Village, Home, Items, Artifact };
inline void SelectInNavigation(NavState state) { NotifyAll(SetNavState{static_cast<int32_t>(state)}); }

// The tab of the place where the player is stands out.
void MarkTab(StatefulButton& button, bool selected);

// The taps on a bar. Of several quick ones the last counts, as soon as no page comes or goes any more. While the bar
// slides out it takes none.
class BarTaps {
 public:
  void Take(std::function<void()> open) { next_ = std::move(open); }
  void Step(bool isBarShown);

 private:
  std::function<void()> next_;
};

class MainHud final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override { taps_.Step(isShown_); }
  void Show(bool show);
  void Select(NavState state);
  void Connect(StatefulButton& button, std::function<void()> open);

  Part<Animator> botNavMenuAnimator_;
  Part<StatefulButton> mapButton_, heroButton_, homeButton_, heroSiegeButton_, summonButton_;
  BarTaps taps_;
  bool isShown_ = false;
  NavState state_ = NavState::Home;  // where the player is
};

}  // namespace morvane::views
