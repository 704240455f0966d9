#pragma once
// Offers what a bubble brings for a video, and pays it. For the bubbles themselves, and for cards that offer their
// boosts.
#include <functional>
#include <string>

#include "engine/scene/scene_object.h"
#include "rules/shop/videos/ad_config.h"

namespace morvane::views {

struct BubbleOffer {
  const SceneObject* button = nullptr;       // where the reward flies from; without one, from the bar below
  std::string placementId = {};              // empty: that of the bubble's box
  std::function<void()> answered = nullptr;  // whatever the player says, before he is paid
};
void OfferBubbleReward(const AdBubbleConfig& bubble, BubbleOffer offer);

}  // namespace morvane::views
