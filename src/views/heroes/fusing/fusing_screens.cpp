#include "views/heroes/fusing/fusing_screens.h"

#include <map>

#include "foundation/text/number_format.h"
#include "rules/dungeon/game_rules.h"
#include "ui/effects/effect_layer.h"
#include "ui/screens/screen_controller.h"
#include "views/heroes/openers.h"

namespace morvane::views {

void OpenFusing(OnClosed closed) { Menu().PushScreen(HeroScreens().fusingScreen, {}, std::move(closed)); }

// ---- who is there

void HeroFusingScreen::OnShow(bool firstTime) {
  HeroManager& heroes = Rules().heroes;
  if (firstTime) {
    ClearTarget();
    HeroFusingMaker& maker = fusingMaker_.emplace(heroes);
    const auto when = [this](auto& event, auto call) { makerEvents_.push_back(event.Connect(call)); };
    when(maker.RequirementChanged, [this](const HeroRef& hero, const std::vector<FusingRequirement>& requirements) {
      ShowTarget(hero, requirements);
    });
    when(maker.DeselectedHeroToUpgrade, [this] {
      ClearTarget();
      ShowList();
    });
    when(maker.AddedHeroToSacrifice, [this](size_t slot, const HeroRef& hero) {
      HeroCard& card = *selectionSlots_.All()[slot];
      card.OnHide();
      card.SetDetailsActive(true);
      card.OnShow(hero);
      UpdateLockStatus();
    });
    when(maker.DeselectedHeroToSacrifice, [this](size_t slot, const FusingRequirement& requirement, const HeroRef&) {
      if (slot < selectionSlots_.All().size()) {
        ShowEmptySlot(*selectionSlots_.All()[slot], fusingMaker_->HeroToUpgrade(), requirement);
      }
      ShowList();
    });
    Listen(fusingBtn_->Clicked, [this] { AskToFuse(); });
    Listen(fusingBtn_->DisabledClicked, [this] { FXLayerManager::Instance()->ShowPopup(notReadyNotice_); });
  }
  heroes.ClearFusibleHighlight();
  ShowList();
}

// Those who can be fused stand first, under their own ids, by which tutorials point at them. The others go by kind,
// rarity and number. Those who are as rare as they can be are only listed when they can be given away.
void HeroFusingScreen::ShowList() {
  fusingBtn_->SetState(fusingMaker_->IsReadyToFuse());
  heroes_.clear();
  const auto [fusable, others] = Rules().heroes.GetFusingOrderHeroList();
  std::map<std::string, int> alike;
  const auto idOf = [&alike](const HeroData& hero) {
    const std::string kind = hero.heroId + "_" + std::string(NameOf(hero.rarity));
    return kind + "_" + std::to_string(alike[kind]++);
  };
  for (const HeroRef& hero : fusable) {
    idOf(*hero);  // only counts him
    heroes_.push_back({hero, hero->id, true});
  }
  for (const HeroRef& hero : others) {
    if (!IsFuseLocked(Rules().heroes, *hero)) heroes_.push_back({hero, idOf(*hero), false});
  }
  noHeroes_->SetActive(heroes_.empty());
  for (const HeroRef& hero : others) {
    const bool isWanted = fusingMaker_->IsHeroToSacrifice(*hero) || fusingMaker_->MatchesAnyRequirement(*hero);
    if (isWanted && IsFuseLocked(Rules().heroes, *hero)) heroes_.push_back({hero, idOf(*hero), false});
  }
  heroSlots_.Show(heroCardPrefab_, *heroCardContainer_, heroes_.size(), [this](HeroCard& card, size_t index) {
    const Listed& listed = heroes_[index];
    card.OnShow(listed.hero);
    card.Button().element.OverrideInterfaceId(listed.interfaceId);
    card.SetGreyscale(listed.canFuse ? 0 : 0.75f);
    UpdateLockStatus(card);
    return card.Clicked.Connect([this](HeroCard&, const HeroRef& tapped) { Tap(HeroRef(tapped)); });
  });
  heroSlots_.NameCards([this](size_t index) { return heroes_[index].interfaceId; });
}

void HeroFusingScreen::Tap(const HeroRef& hero) {
  HeroFusingMaker& maker = *fusingMaker_;
  if (!maker.IsHeroToUpgradeSelected()) return maker.SelectHeroToUpgrade(hero);
  if (maker.IsHeroToUpgrade(*hero)) return maker.DeselectHeroToUpgrade();
  if (maker.IsHeroToSacrifice(*hero)) return maker.DeselectHeroToSacrifice(*hero);
  maker.SelectHeroToSacrifice(hero);
}

void HeroFusingScreen::UpdateLockStatus() const {
  fusingBtn_->SetState(fusingMaker_->IsReadyToFuse());
  heroSlots_.Each([this](HeroCard& card, size_t) { UpdateLockStatus(card); });
}

void HeroFusingScreen::UpdateLockStatus(HeroCard& card) const {
  const HeroFusingMaker& maker = *fusingMaker_;
  const HeroData& hero = *card.CharData();
  if (!maker.IsHeroToUpgradeSelected()) return card.SetDisplayModeNormal();
  if (maker.IsHeroToUpgrade(hero) || maker.IsHeroToSacrifice(hero)) return card.SetDisplayModeSelected();
  if (!maker.MatchesAnyRequirement(hero)) return card.SetDisplayModeLocked();
  card.SetDisplayModeNormal();
  card.SetGreyscale(0);
}

// ---- who was chosen

void HeroFusingScreen::ShowTarget(const HeroRef& hero, const std::vector<FusingRequirement>& requirements) {
  ClearTarget();
  selectionContainer_->SetActive(true);
  helpInfo_->SetActive(false);
  heroHeader_->OnShow(*hero);
  modelStand_->Show(Rules().heroes.GetType(*hero));
  selectedHeroCard_->OnShow(hero);
  for (const FusingRequirement& requirement : requirements) {
    ShowEmptySlot(selectionSlots_.Add(heroCardPrefab_, *slotContainer_), hero, requirement);
  }
  ShowList();
}

// Says who is asked for: this hero, one of his class, or anybody.
void HeroFusingScreen::ShowEmptySlot(HeroCard& card, const HeroRef& hero, const FusingRequirement& requirement) const {
  card.OnHide();
  card.SetDetailsActive(false);
  const HeroConfig* type = Rules().heroes.GetType(*hero);
  if (requirement.constrainType == FusingRequirement::ConstrainType::SameHero) {
    card.OnShow(type);
  } else {
    card.SetFaction(Faction::None);
    card.SetDefaultPortrait();
    const bool wantsClass = type && requirement.constrainType == FusingRequirement::ConstrainType::SameClass;
    wantsClass ? card.SetClass(type->classType) : card.HideClass();
  }
  card.SetRarity(requirement.rarityType);
  card.SetDisplayModeNotAvailable();
}

void HeroFusingScreen::ClearTarget() {
  modelStand_->Show(nullptr);
  selectionContainer_->SetActive(false);
  helpInfo_->SetActive(true);
  selectedHeroCard_->OnHide();
  selectionSlots_.Clear();
}

void HeroFusingScreen::AskToFuse() {
  if (!fusingMaker_->IsReadyToFuse()) return;
  auto before = std::make_shared<HeroData>(*fusingMaker_->HeroToUpgrade());
  before->gear.clear();
  auto after = std::make_shared<HeroData>(*before);
  after->rarity = static_cast<Rarity>(static_cast<int32_t>(before->rarity) + 1);
  Menu().PushScreen(HeroScreens().fusingDetailScreen,
                    {before, after, fusingMaker_->HeroesToSacrifice(), fusingMaker_->GetCompensation()},
                    [screen = Ref(this), before, after](bool wantsTo) {
                      if (wantsTo && screen) screen->Fuse(before, after);
                    });
}

void HeroFusingScreen::Fuse(HeroRef before, HeroRef after) {
  if (!fusingMaker_->ApplyFuse()) return;
  fusingMaker_->DeselectHeroToUpgrade();
  Menu().PushScreen(HeroScreens().fusingResultScreen, {std::move(before), std::move(after)});
}

void HeroFusingScreen::OnHide(bool lastTime) {
  if (!lastTime) return;
  heroSlots_.Clear();
  makerEvents_.clear();
  ClearTarget();
  fusingMaker_.reset();
}

void HeroFusingScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("heroCardPrefab", heroCardPrefab_);
  ar("heroHeader", heroHeader_);
  ar("heroCardContainer", heroCardContainer_);
  ar("selectionContainer", selectionContainer_);
  ar("slotContainer", slotContainer_);
  ar("helpInfo", helpInfo_);
  ar("noHeroes", noHeroes_);
  ar("selectedHeroCard", selectedHeroCard_);
  ar("fusingBtn", fusingBtn_);
  ar("notReadyNotice", notReadyNotice_);
  ar("modelStand", modelStand_);
}

// ---- the question

static void ShowRefund(LocalizableText& text, double amount) {
  text.Object().SetActive(amount > 0);
  text.SetText(ToFormattedString(amount));
}

void HeroFusingDetailScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  fuseButton_->mustBeRead = true;  // it lies where the last button was, and a quick click is meant for that
  Listen(fuseButton_->Clicked, [this] { Close(true); });
  compareView_->OnShow(config.baseHero, config.baseHeroNext);
  ShowRefund(*xpCompensationText_, config.compensation.xp);
  ShowRefund(*valorCompensationText_, config.compensation.valor);
  for (const HeroRef& hero : config.sacrificeList) {
    Templates::Instance()->Copy(heroCardPrefab_, *requirementContainer_).OnShow(hero);
  }
}

void HeroFusingDetailScreen::OnHide(bool lastTime) {
  if (lastTime) compareView_->OnHide();
}

void HeroFusingDetailScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("heroCardPrefab", heroCardPrefab_);
  ar("fuseButton", fuseButton_);
  ar("compareView", compareView_);
  ar("requirementContainer", requirementContainer_);
  ar("xpCompensationText", xpCompensationText_);
  ar("valorCompensationText", valorCompensationText_);
}

// ---- the result

void HeroFusingResultScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  compareView_->OnShow(config.baseHero, config.baseHeroNext);
  heroHeader_->OnShow(*config.baseHeroNext);
  modelStand_->Show(Rules().heroes.GetType(*config.baseHero));
  modelStand_->Cheer();
  modelStand_->PlayFx(fusedFx_);
}

void HeroFusingResultScreen::OnHide(bool lastTime) {
  if (!lastTime) return;
  compareView_->OnHide();
  modelStand_->Show(nullptr);
}

void HeroFusingResultScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("compareView", compareView_);
  ar("heroHeader", heroHeader_);
  ar("modelStand", modelStand_);
  ar("fusedFx", fusedFx_);
}

}  // namespace morvane::views
