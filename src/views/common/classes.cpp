/*
 * Hands out the tables that tie names in content to the classes of this folder: components, assets
 * and kinds of condition. Each of the three functions keeps its table in a static local, built at
 * the first call, so no order of start-up has to be kept. CommonViewsConfig, the one asset named
 * here, reads the reward screen's template and the texts for what is not in stock.
 */
#include "views/common/classes.h"

#include "views/common/cards/encounter_preview.h"
#include "views/common/countdown.h"
#include "views/common/hud/dungeon_hud.h"
#include "views/common/hud/hud_icons.h"
#include "views/common/hud/navigation.h"
#include "views/common/hud/shop_navigation.h"
#include "views/common/hud/world_cover.h"
#include "views/common/money/costs_display.h"
#include "views/common/money/counter.h"
#include "views/common/money/rewards.h"
#include "views/common/notice_dialog.h"
#include "views/common/refusals.h"
#include "views/common/video_ads.h"

namespace morvane::views {

// The keys are the names that content uses, so renaming one here means changing the content with
// it.
void CommonViewsConfig::Serialize(Archive& ar) {
  ar("simpleRewardScreen", simpleRewardScreen);
  ar("notInStock", notInStock);
  ar("notInStockText", notInStockText);
}

ComponentClasses CommonViewComponents() {
  // A new component gets a line here, under the name content will use, which for all of these is
  // the name of the class. Where a second type stands in the brackets it names a base, such as
  // Poolable for the cards of heroes and gear. BattleInfoScreen names IScreen, though it derives
  // from it by way of CloseableScreen.
  static const ComponentClass classes[] = {
      // heroes, gear and money
      ComponentClassOf<HeroCard, Poolable>("HeroCard"),
      ComponentClassOf<HeroCardHealthBar>("HeroCardHealthBar"),
      ComponentClassOf<GearCard, Poolable>("GearCard"),
      ComponentClassOf<CurrencyDisplay>("CurrencyDisplay"),
      ComponentClassOf<LocationIncomeDisplay>("LocationIncomeDisplay"),
      ComponentClassOf<CostsDisplay>("CostsDisplay"),
      ComponentClassOf<RewardElement>("RewardElement"),
      ComponentClassOf<Countdown>("Countdown"),
      // screens
      ComponentClassOf<NoticeDialog, IScreen>("NoticeDialog"),
      ComponentClassOf<SimpleRewardScreen, IScreen>("SimpleRewardScreen"),
      ComponentClassOf<PayGemForRewardConfirmScreen, IScreen>("PayGemForRewardConfirmScreen"),
      ComponentClassOf<BattleInfoScreen, IScreen>("BattleInfoScreen"),
      ComponentClassOf<MultiWaveDisplay>("MultiWaveDisplay"),
      ComponentClassOf<SingleWaveDisplay>("SingleWaveDisplay"),
      ComponentClassOf<RefusalBox>("RefusalBox"),
      ComponentClassOf<WorldCover>("WorldCover"),
      // bars
      ComponentClassOf<MainHud>("MainHud"),
      ComponentClassOf<DungeonHud>("DungeonHud"),
      ComponentClassOf<CurrencyHud>("CurrencyHud"),
      ComponentClassOf<ShopNavigationSubUI>("ShopNavigationSubUI"),
      ComponentClassOf<HudIconManager>("HudIconManager"),
      ComponentClassOf<PermanentBundleIcon, AbstractHudIcon>("PermanentBundleIcon"),
      ComponentClassOf<QuickCurrencyRefillIcon, AbstractHudIcon>("QuickCurrencyRefillIcon"),
      ComponentClassOf<ShopSaleIcon, AbstractHudIcon>("ShopSaleIcon"),
      ComponentClassOf<SpecialOfferBundleIcon, AbstractHudIcon>("SpecialOfferBundleIcon"),
      ComponentClassOf<BoostTimerView>("BoostTimerView"),
      ComponentClassOf<SessionBoostDisplay>("SessionBoostDisplay"),
      ComponentClassOf<AreaBlocker>("AreaBlocker"),
      ComponentClassOf<OpenDungeonHyperlinks>("OpenDungeonHyperlinks"),
      // marks and videos
      ComponentClassOf<Highlight>("Highlight"),
      ComponentClassOf<ConditionalObject>("ConditionalObject"),
      ComponentClassOf<VideoAdButton>("VideoAdButton"),
      ComponentClassOf<VideoAdMessageBox, IScreen>("VideoAdMessageBox"),
      ComponentClassOf<PermanentBoostBanner>("PermanentBoostBanner"),
      ComponentClassOf<VideoAdSimpleBoostCard>("VideoAdSimpleBoostCard"),
  };
  // The table lives as long as the process, so a result that merely points into it stays valid.
  return classes;
}

AssetClasses CommonViewAssets() {
  static const AssetClass classes[] = {AssetClassOf<CommonViewsConfig>("CommonViewsConfig")};
  return classes;
}

Kinds CommonViewConditions() {
  // Entered under its interface, with a name and an id. The entries are built once, while
  // MakeKinds runs at every call.
  static const Kind kinds[] = {
      KindOf<ICondition, HighlightCondition>("HighlightCondition", "FEEBF114-D441-4BBA-81FD-EE63EB7A642E"),
  };
  return MakeKinds(kinds);
}

}  // namespace morvane::views
