#include "views/modes/village/siege/siege_screen.h"

#include <ranges>

#include "foundation/base/log.h"
#include "foundation/text/number_format.h"
#include "foundation/text/time_format.h"
#include "ui/effects/reward_flight.h"
#include "ui/screens/screen_controller.h"
#include "views/battle/launcher.h"
#include "views/common/hud/navigation.h"

namespace morvane::views {

static VillageSiege Siege() { return VillageSiege(Rules()); }

void VillageSiegeScreen::OnShow(bool firstTime) {
  SelectInNavigation(NavState::Village);
  ShowLadder();  // a video on the screen above may have raised what the next battle pays
  if (!firstTime) return;
  Listen(collectBtn_->Clicked, [this] { Collect(); });
  Listen(premiumCollectBtn_->Clicked, [this] { OfferMoreXp(); });
  Listen(battleBtn_->Clicked, [this] { PreviewBattle(); });
  xpProgressBar_->SetValue(Siege().XpFill());
  Update();
}

// ---- experience

void VillageSiegeScreen::Update() {
  const VillageSiege siege = Siege();
  idleXp_->SetText(Decimal(siege.GetXpIncomePerMinute()));
  maximumXpDurationText_->SetText(TimespanToShortFormattedString(siege.GetMaximumXpDuration(), 1));
  xpProgressBar_->SetTargetValue(siege.XpFill());
  collectBtn_->Text()->SetText(ToFormattedString(std::max(0.0, siege.GetXpToClaim())));
  collectBtn_->SetState(siege.CanTriggerCollect());
  premiumCollectBtn_->Text()->SetText(siege.PremiumXpRefillCost());
  const bool isBoosted = Rules().boosts.IsActive(GlobalBoostType::Boost_XP);
  if (isBoosted != std::exchange(isBoosted_, isBoosted)) ShowLadder();  // the next battle pays less from now on
}

static void FlyXp(glm::vec2 from) { PlayFx(LookOf(InventoryCurrencyType::XP), from); }

void VillageSiegeScreen::Collect() {
  if (!Siege().TriggerCollect()) return;
  FlyXp(ScreenPositionOf(collectBtn_->Object()));
  xpProgressBar_->ClearSlider();
  Update();
}

void VillageSiegeScreen::OfferMoreXp() {
  const VillageSiege siege = Siege();
  const PayGemForRewardConfig offer{.duration = siege.PremiumXpRefillDuration(),
                                    .rewardAmount = siege.GetPremiumXpToClaim(),
                                    .gemCost = siege.PremiumXpRefillCost()};
  AskForGems(premiumCollectScreen_, offer, [from = ScreenPositionOf(premiumCollectBtn_->Object())] {
    if (Siege().TriggerPremiumCollect()) FlyXp(from);
  });
}

// ---- the ladder

void VillageSiegeScreen::ShowLadder() {
  const VillageSiege siege = Siege();
  const std::optional<SiegeRung> next = siege.GetNextLevel();
  const SiegeRung shown = next.value_or(siege.Reached());
  if (!siege.config.HasRung(shown)) Logger("VillageSiege").Warn("There is no " + TrackingString(shown) + " any more.");
  progressText_->SetText(shown.campaign, shown.level);
  comingSoon_->SetActive(!next);
  nextBattle_->SetActive(next.has_value());
  battleBtn_->SetState(next.has_value());
  battleBtn_->Object().SetActive(next.has_value());
  next ? ShowNextBattle(*next) : besiegers_->Show({});
}

void VillageSiegeScreen::ShowNextBattle(SiegeRung rung) {
  const VillageSiege siege = Siege();
  std::vector<HeroConfigAndDb> enemies = GetAllValidHeroConfigAndDbs(siege.GetWaves(rung));
  std::ranges::stable_partition(enemies, &HeroConfigAndDb::isBoss);
  std::vector<AssetRef<HeroConfig>> kinds;
  for (const HeroConfigAndDb& enemy : enemies) kinds.push_back(enemy.config);
  besiegers_->Show(kinds);
  battleNextText_->SetText(Decimal(siege.config.GetXpIncomePerMinute(rung)));
  rewards_.Show(rewardTemplate_, *rewardContainer_, siege.GetRewards(rung));
}

static void TriggerNextBattle() {
  const VillageSiege siege = Siege();
  const BattleRef battle = siege.PrepareNextBattle();
  if (!battle) return;
  StartBattle(MakeBattle(&BattleContextScreenConfigs::dungeonBattles, siege.config.battleScene, battle),
              WayBack(DungeonReturnConfig::ReturnType::VillageSiege));
}

void VillageSiegeScreen::PreviewBattle() {
  const std::optional<SiegeRung> next = Siege().GetNextLevel();
  if (!next) return;
  const std::string number = std::to_string(next->campaign) + " - " + std::to_string(next->level);
  BattleInfoConfig preview{.encounterName = battleInfoHeader_.Filled({number}), .waves = Siege().GetWaves(*next)};
  Menu().PushScreen(battleInfoScreen_, std::move(preview), [](BattleInfoResult result) {
    if (result == BattleInfoResult::Attack) TriggerNextBattle();
  });
}

void VillageSiegeScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("besiegers", besiegers_);
  ar("progressText", progressText_);
  ar("battleNextText", battleNextText_);
  ar("comingSoon", comingSoon_);
  ar("nextBattle", nextBattle_);
  ar("rewardContainer", rewardContainer_);
  ar("battleBtn", battleBtn_);
  ar("rewardTemplate", rewardTemplate_);
  ar("battleInfoHeader", battleInfoHeader_);
  ar("battleInfoScreen", battleInfoScreen_);
  ar("idleXp", idleXp_);
  ar("maximumXpDurationText", maximumXpDurationText_);
  ar("xpProgressBar", xpProgressBar_);
  ar("collectBtn", collectBtn_);
  ar("premiumCollectBtn", premiumCollectBtn_);
  ar("premiumCollectScreen", premiumCollectScreen_);
}

}  // namespace morvane::views
