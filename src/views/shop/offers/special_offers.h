#pragma once
// Lets offers begin and end while the main scene is there, and tells the icons beside the dungeon.
#include <optional>

#include "engine/scene/component.h"
#include "rules/shop/offers/offer_manager.h"

namespace morvane::views {

class SpecialOffers final : public Component {
 private:
  void Start() override;
  void Update() override { manager_->Update(); }
  std::optional<SpecialOfferManager> manager_;
};

}  // namespace morvane::views
