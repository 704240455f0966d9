#include "views/battle/screens/selection_screen.h"

#include "foundation/text/number_format.h"
#include "rules/dungeon/game_rules.h"
#include "ui/controls/localizable_text.h"
#include "views/battle/battle_context.h"
#include "views/battle/fighters/bars.h"

namespace morvane::views {

void BattleSelectionScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  TeamFormationManager& formation = *TeamFormationManager::Instance();
  fightBtn_->takesDoubleClicks = false;
  Listen(fightBtn_->Clicked, [this] { Fight(); });
  Listen(formation.OnFormationChanged, [this] { ShowFormation(); });
  states_ = Battle().HeroStates();
  heroes_ = Battle().ContextConfig().availableHeroes;
  nobodyHint_->SetActive(heroes_.empty());
  PlaceLastFormation();
  ShowCards();
  formation.soundEnabled = true;
  ShowFormation();
  SimpleCamera::Instance()->SetLensShift({0, -0.33f});
}

void BattleSelectionScreen::ShowCards() {
  const bool areWounded = Battle().ContextConfig().battle->HeroStates().has_value();
  heroSlots_.Show(areWounded ? heroCardWithHealthTemplate_ : heroCardTemplate_, *container_, heroes_.size(),
                  [this](HeroCard& card, size_t index) {
                    card.OnShow(heroes_[index]);
                    card.SetHealthState(states_);
                    ShowPlace(card, *heroes_[index]);
                    return card.Clicked.Connect([this](HeroCard&, const HeroRef& tapped) { Select(HeroRef(tapped)); });
                  });
  heroSlots_.NameCards([this](size_t index) { return heroes_[index]->heroId; });
}

void BattleSelectionScreen::ShowPlace(HeroCard& card, const HeroData& hero) const {
  const int32_t place = Battle().Heroes().FindIndex(hero.id);
  card.SetDisplayModeAssigned(place >= 0, place);
  card.SetFormationStar(place >= 0);
}

// Null for a kind of hero that is gone.
EntityRef BattleSelectionScreen::MakeFighter(const HeroRef& hero) const {
  const HeroManager& heroes = Rules().heroes;
  const HeroConfig* type = heroes.characters.GetCharacterConfig(hero->heroId);
  return type ? std::make_shared<BattleEntity>(*type, *hero, heroes.battleTables) : nullptr;
}

void BattleSelectionScreen::PlaceLastFormation() {
  const std::vector<std::string> formation = Battle().ContextConfig().formation;
  for (size_t i = 0; i < formation.size(); ++i) {
    for (const HeroRef& hero : heroes_) {
      if (hero->id != formation[i] || IsDead(states_, hero->id) || Battle().Heroes().FindIndex(hero->id) >= 0) continue;
      if (const EntityRef fighter = MakeFighter(hero)) Battle().Heroes().SetHero(fighter, static_cast<int32_t>(i));
    }
  }
}

void BattleSelectionScreen::Select(const HeroRef& hero) {
  if (hasStarted_ || IsDead(states_, hero->id)) return;
  if (const EntityRef fighter = MakeFighter(hero)) Battle().Heroes().AddOrToggleHero(fighter);
}

// ---- what is shown

void BattleSelectionScreen::ShowFormation() {
  heroSlots_.Each([this](HeroCard& card, size_t index) { ShowPlace(card, *heroes_[index]); });
  Battle().Views().Each([](BattleEntityView& view) { LevelBarManager::Instance()->CreateBar(view); });
  ShowPower();
}

static std::string PowerOf(const std::vector<EntityRef>& team) {
  double power = 0;
  for (const EntityRef& each : team) {
    if (each) power += each->config.GetPower(each->db, Rules().heroes.battleTables);
  }
  return ToFormattedString(power);
}

void BattleSelectionScreen::ShowPower() {
  const BattleDirector::Wave* next = Battle().Director().NextWave();
  yourStrength_->SetText(PowerOf(Battle().Heroes().BattleEntities()));
  enemyStrength_->SetText(PowerOf(next ? *next : BattleDirector::Wave()));
  const auto waves = static_cast<int32_t>(Battle().Director().Waves().size());
  waveText_->Object().SetActive(waves > 1);
  waveText_->SetText(1, waves);
}

void BattleSelectionScreen::Update() {
  if (hasStarted_) return;
  fightBtn_->SetState(Battle().Heroes().HasAnyAssigned());
}

// ---- the ways out

void BattleSelectionScreen::Fight() {
  if (hasStarted_ || !Battle().Heroes().HasAnyAssigned() || !Battle().StartBattle()) return;
  hasStarted_ = true;
  ClearStage();
  Close();
}

void BattleSelectionScreen::OnDefaultCloseAction() {
  if (!hasStarted_) Battle().SwitchBackToScene();
}

// The fight is seen while the screen still fades.
void BattleSelectionScreen::ClearStage() {
  LevelBarManager::Instance()->Clear();
  SimpleCamera::Instance()->SetLensShift({0, 0});
}

void BattleSelectionScreen::OnHide(bool lastTime) {
  if (lastTime) heroSlots_.Clear();
}

void BattleSelectionScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("heroCardTemplate", heroCardTemplate_);
  ar("heroCardWithHealthTemplate", heroCardWithHealthTemplate_);
  ar("fightBtn", fightBtn_);
  ar("container", container_);
  ar("nobodyHint", nobodyHint_);
  ar("yourStrength", yourStrength_);
  ar("enemyStrength", enemyStrength_);
  ar("waveText", waveText_);
}

}  // namespace morvane::views
