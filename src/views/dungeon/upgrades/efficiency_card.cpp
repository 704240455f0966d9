#include "views/dungeon/upgrades/efficiency_card.h"

#include "foundation/text/number_format.h"
#include "rules/dungeon/game_rules.h"
#include "views/common/bubble_offer.h"
#include "views/common/video_ads.h"
#include "views/dungeon/dungeon_context.h"

namespace morvane::views {

static constexpr BottleneckType kStages[] = {BottleneckType::Battles, BottleneckType::Wisps, BottleneckType::Crystal};
static constexpr const char* kLinks[] = {"area", "wisp", "crystal"};

static SessionBoostManager& SessionBoosts() { return Rules().boosts.session; }

void EfficiencyCard::Awake() {
  adButton_->takesDoubleClicks = false;  // it moves to where "Upgrade" was, at the highest level
  Listen(adButton_->Clicked, [this] { OfferBoost(); });
}

void EfficiencyCard::Update() {
  const IncomeRates& rates = DungeonContext::Instance()->ShownDungeon().GetRates();
  bool isFast[3];
  int fast = 0;
  for (int i = 0; i < 3; ++i) {
    isFast[i] = rates.GetEfficiency(kStages[i]) > threshold_;
    fast += isFast[i] << i;
  }
  const bool isEfficient = isFast[static_cast<int>(type_)];
  if (fast != std::exchange(shownFast_, fast)) hint_->SetWords(GetHint(isEfficient, isFast));
  goodEfficiencyContainer_->SetActive(isEfficient);
  badEfficiencyContainer_->SetActive(!isEfficient);

  const AdBubbleConfig* bubble = Bubble();
  const bool hasBoost = bubble && bubble->sessionBoostReward;
  const TimeSpan left = hasBoost ? SessionBoosts().GetDuration(bubble->sessionBoostReward->adBoostType) : TimeSpan();
  const bool isBoosted = left > TimeSpan();
  boostActiveContainer_->SetActive(isBoosted);
  boostTiming_->Show(left);
  const bool helps = !isEfficient || type_ == BottleneckType::Battles;
  adButton_->Object().SetActive(bubble && !isBoosted && helps);
  adsIcon_->SetActive(!VideoAdButton::HasNoAds());
  noAdsIcon_->SetActive(VideoAdButton::HasNoAds());
}

const AdBubbleConfig* EfficiencyCard::Bubble() const {
  return Rules().Section<AdConfig>().GetAdBubbleConfig(adBubbleType_);
}

// The hint of a slow stage names those that are faster, that of a fast one those that are slower.
std::string EfficiencyCard::GetHint(bool isEfficient, const bool (&isFast)[3]) const {
  const std::string names[] = {areaLoca_.LocalizedText(), wispLoca_.LocalizedText(), crystalLoca_.LocalizedText()};
  std::vector<int> others;
  for (int i = 0; i < 3; ++i) {
    if (isFast[i] != isEfficient) others.push_back(i);
  }
  const LocalizableTextProperty& words = isEfficient         ? others.empty()       ? hintEfficient0_
                                                               : others.size() == 1 ? hintEfficient1_
                                                                                    : hintEfficient2_
                                         : others.size() < 2 ? hintInEfficient1_
                                                             : hintInEfficient2_;
  std::string text = words.LocalizedText();
  for (size_t i = 0; i < others.size(); ++i) {
    const std::string number = std::to_string(i + 1);
    ReplaceAll(text, "##" + number + "##", names[others[i]]);
    ReplaceAll(text, "##link" + number + "##", kLinks[others[i]]);
  }
  ReplaceAll(text, "##0##", names[static_cast<int>(type_)]);
  return text;
}

void EfficiencyCard::OfferBoost() {
  static constexpr const char* kPlacements[] = {"efficiency/fastBattles", "efficiency/moreWisps",
                                                "efficiency/fastConversion"};
  OfferBubbleReward(*Bubble(), {.button = &adButton_->Object(), .placementId = kPlacements[static_cast<int>(type_)]});
}

void EfficiencyCard::Serialize(Archive& ar) {
  ar("type", type_);
  ar("adBubbleType", adBubbleType_);
  ar("threshold", threshold_);
  ar("adButton", adButton_);
  ar("adsIcon", adsIcon_);
  ar("noAdsIcon", noAdsIcon_);
  ar("goodEfficiencyContainer", goodEfficiencyContainer_);
  ar("badEfficiencyContainer", badEfficiencyContainer_);
  ar("boostActiveContainer", boostActiveContainer_);
  ar("hint", hint_);
  ar("boostTiming", boostTiming_);
  ar("hintEfficient0", hintEfficient0_);
  ar("hintEfficient1", hintEfficient1_);
  ar("hintEfficient2", hintEfficient2_);
  ar("hintInEfficient1", hintInEfficient1_);
  ar("hintInEfficient2", hintInEfficient2_);
  ar("areaLoca", areaLoca_);
  ar("wispLoca", wispLoca_);
  ar("crystalLoca", crystalLoca_);
}

// ---- a bar

void EfficiencyDisplay::Update() {
  const float share = DungeonContext::Instance()->ShownDungeon().GetRates().GetEfficiency(bottleneckType_);
  bar_->filled = std::clamp(share, 0.f, 1.f);
  fill_->color = share < 0.3f ? low_ : share < 0.7f ? medium_ : high_;
  efficiencyText_->SetText(ToFormattedString(double{share} * 100));
}

void EfficiencyDisplay::Serialize(Archive& ar) {
  ar("bottleneckType", bottleneckType_);
  ar("bar", bar_);
  ar("fill", fill_);
  ar("efficiencyText", efficiencyText_);
  ar("low", low_);
  ar("medium", medium_);
  ar("high", high_);
}

}  // namespace morvane::views
