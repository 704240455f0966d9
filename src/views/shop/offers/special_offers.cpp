#include "views/shop/offers/special_offers.h"

#include "foundation/base/event_bus.h"
#include "rules/dungeon/dungeons.h"
#include "views/common/hud/hud_icons.h"

namespace morvane::views {

void SpecialOffers::Start() {
  Dungeons& game = *Dungeons::Instance();
  manager_.emplace(game.Section<SpecialOfferList>(), game.db, game.clock);
  Listen(manager_->SpecialOffersChanged, [] { NotifyAll(HudIconsChanged{}); });
}

}  // namespace morvane::views
