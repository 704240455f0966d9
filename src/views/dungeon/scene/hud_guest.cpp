#include "views/dungeon/scene/hud_guest.h"

#include "engine/templates/templates.h"
#include "rules/dungeon/active_delvehold.h"
#include "views/common/hud/places.h"

namespace morvane::views {

Routine HudGuest::Enter() {
  co_await Until([&] { return FindPlace(place_) && CurrentDungeon(); });
  Templates::Instance()->Copy(*guest_.Get(), *FindPlace(place_));
}

void HudGuest::Serialize(Archive& ar) {
  ar("guest", guest_);
  ar("place", place_);
}

}  // namespace morvane::views
