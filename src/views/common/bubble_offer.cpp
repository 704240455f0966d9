#include "views/common/bubble_offer.h"

#include "foundation/base/event_bus.h"
#include "foundation/text/number_format.h"
#include "foundation/text/time_format.h"
#include "rules/dungeon/dungeon_config_service.h"
#include "rules/shop/videos/bubble_rewards.h"
#include "ui/effects/effect_layer.h"
#include "ui/screens/navigation_events.h"
#include "ui/screens/screen_controller.h"
#include "views/common/hud/dungeon_hud.h"
#include "views/common/hud/places.h"
#include "views/common/money/currencies.h"
#include "views/common/refusals.h"
#include "views/common/video_ads.h"

namespace morvane::views {

static void MakeRoom(bool room) {
  if (DungeonHud* hud = DungeonHud::Instance()) hud->ForceHide(room);
  room ? NotifyAll(HideNavigation{}) : NotifyAll(ShowNavigation{});
}

// Nothing flies for a boost: its timer appears by itself.
static void PlayRewardFx(const AdBubbleConfig& bubble, glm::vec2 from) {
  if (bubble.adBubbleType == AdBubbleType::Cash) PlayFx(LookOf(DungeonCurrencyType::MainCurrency), from);
  if (bubble.adBubbleType == AdBubbleType::XP) PlayFx(LookOf(InventoryCurrencyType::XP), from);
  if (bubble.adBubbleType == AdBubbleType::Valor) PlayFx(LookOf(InventoryCurrencyType::Valor), from);
  if (!bubble.fullScreenFx || !DungeonConfigService::ShowSessionBoostFx()) return;
  MakeRoom(true);
  FXLayerManager::Instance()->PlayFx(bubble.fullScreenFx).AddPlaybackFinishedCallback([] { MakeRoom(false); });
}

void OfferBubbleReward(const AdBubbleConfig& bubble, BubbleOffer offer) {
  const double amount = GetAmount(Rules(), ActiveDelvehold::Instance(), bubble);
  VideoAdConfig words{
      .overridePlacementId = offer.placementId, .descValue = "", .valueText = ToFormattedString(amount)};
  if (const auto& boost = bubble.sessionBoostReward) {
    words.descValue = Decimal(amount);
    words.valueText = TimespanToShortFormattedString(boost->BoostDuration(), 2);
  }
  const SceneObject* start = offer.button ? offer.button : FindPlace(kNavigationBar);
  const glm::vec2 from = start ? ScreenPositionOf(*start) : glm::vec2(0);  // it may be gone when the video ends

  Menu().PushScreen(
      bubble.messageBox, words, [&bubble, from, answered = std::move(offer.answered)](VideoAdResult result) {
        if (answered) answered();
        if (result != VideoAdResult::Watched) return;
        const auto pay = [&bubble] {
          return PayReward(Rules(), ActiveDelvehold::Instance(), AdScheduleManager::Instance()->watched, bubble);
        };
        RetryUntilStored(pay, [&bubble, from] { PlayRewardFx(bubble, from); });
      });
}

}  // namespace morvane::views
