#include "views/shop/offers/special_offers.h"

#include "foundation/base/event_bus.h"
#include "rules/dungeon/game_rules.h"
#include "views/common/hud/hud_icons.h"

namespace morvane::views {

void SpecialOffers::Start() {
  GameRules& game = Rules();
  manager_.emplace(game.Section<SpecialOfferList>(), game.db, game.clock);
  Listen(manager_->SpecialOffersChanged, [] { NotifyAll(HudIconsChanged{}); });
}

}  // namespace morvane::views
