#include "views/shop/shop_check.h"

#include "engine/engine.h"
#include "ui/lifecycle.h"
#include "views/common/classes.h"
#include "views/shop/openers.h"
#include "views/shop/purchases/purchase_flow.h"
#include "views/shop/videos/shrines.h"

namespace morvane::views {

static void CheckBoosts(const AdBoostConfig& boosts, const AdConfig& videos, Problems& problems) {
  const auto report = [&](auto type) {
    problems.Add(boosts.name, std::string(NameOf(type)) + " is used, but not in its list");
  };
  for (const auto type : {GlobalBoostType::Boost_Cash, GlobalBoostType::Boost_XP, GlobalBoostType::Boost_Shield}) {
    if (!boosts.GetTimesAdBoostConfig(type)) report(type);
  }
  for (const AssetRef<AdBubbleConfig>& bubble : videos.adBubbleConfigList) {
    const TimedSessionAdBoostConfig* boost = bubble->sessionBoostReward.Get();
    if (boost && boosts.GetSessionTimesAdBoostConfig(boost->adBoostType) != boost) report(boost->adBoostType);
  }
}

// ---- texts

static void CheckPlaces(const std::string& words, int values, const Asset& where, const char* name,
                        Problems& problems) {
  for (int value = 1; value <= values; ++value) {
    const std::string place = "##" + std::to_string(value) + "##";
    if (words.find(place) == std::string::npos) problems.Add(where.name + "." + name, "needs " + place);
  }
}

static void CheckText(SceneObject& owner, const char* name, int values, const Template& which, Problems& problems) {
  for (LocalizableText* text : owner.AllBelow<LocalizableText>()) {
    if (text->Object().name != name) continue;
    text->SetText("##1##", "##2##");
    CheckPlaces(text->Text(), values, which, name, problems);
  }
}

template <class Look>
static void LookAt(Engine& engine, const Template& which, Look look) {
  engine.world.Create(engine.world.ActiveScene(), "check", [&](SceneObject& root) {
    engine.templates.Fill(which, root);
    look(root);
    root.Destroy();  // before anything awakes
  });
  engine.world.EndFrame();
}

void CheckShop(Engine& engine, AssetStore& content) {
  Problems& problems = content.problems;
  const MainConfig& config = Lifecycle::Instance()->Config();
  const auto& boosts = config.Get<AdBoostConfig>();
  const auto& common = config.Get<CommonViewsConfig>();
  CheckBoosts(boosts, config.Get<AdConfig>(), problems);
  CheckPlaces(common.notInStockText.LocalizedText(), 1, common, "notInStockText", problems);

  const auto& screens = config.Get<ShopScreensConfig>();
  for (const Template* which :
       {screens.shrinesScreen.Get(), screens.shrinesScreenWithBonus.Get(), screens.premiumShopScreen.Get()}) {
    LookAt(engine, *which, [&](SceneObject& screen) {
      for (VideoAdScreenEntry* shrine : screen.AllBelow<VideoAdScreenEntry>()) {
        const TimedAdBoostConfig* boost = boosts.GetTimesAdBoostConfig(shrine->BoostType());
        const bool hasFactor = boost && boost->boostFactor != 1;  // a shield multiplies nothing
        CheckText(shrine->Object(), "desc", hasFactor ? 2 : 1, *which, problems);
      }
      CheckText(screen, "videoAdWatchedCountText", 2, *which, problems);
    });
  }
  const Template* error = nullptr;
  LookAt(engine, *screens.purchaseFlow.Get(),
         [&](SceneObject& flow) { error = flow.Get<PurchaseFlow>()->ErrorScreen().Get(); });
  if (error) LookAt(engine, *error, [&](SceneObject& box) { CheckText(box, "messageText", 1, *error, problems); });
}

}  // namespace morvane::views
