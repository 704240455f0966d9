#include "views/battle/screens/hud.h"

#include "engine/templates/templates.h"
#include "foundation/storage/settings.h"
#include "foundation/text/number_format.h"
#include "foundation/text/time_format.h"
#include "rules/battle/actions/attack_action.h"
#include "rules/dungeon/dungeon_config_service.h"
#include "rules/dungeon/game_rules.h"
#include "ui/guidance/tutorials.h"
#include "views/battle/battle_context.h"
#include "views/common/cards/hero_card.h"

namespace morvane::views {

static bool CanTriggerAbilities() { return DungeonConfigService::ManuallyTriggerAbilitiesEnabled(); }

// ---- the card of a hero

void BattleHudHeroCard::Show(BattleEntity& entity) {
  entity_ = entity.shared_from_this();
  const HeroTables& tables = Rules().heroes.tables;
  portrait_->sprite = entity.config.portraitSprite;
  if (const HeroRarityConfig* rarity = tables.GetConfig(entity.db.rarity)) {
    frame_->sprite = rarity->battleFrame;
    frame_->color = rarity->color;
  }
  ShowPips(pips_, entity.db.rarity);
  levelText_->SetText(entity.db.level);
  const AbstractAction* special = entity.config.specialAttack.Get();
  abilityIcon_->Object().SetActive(special);
  if (special) abilityIcon_->sprite = special->icon;
  button_->element.OverrideInterfaceId(entity.config.heroId + "_ability");
  button_->interactable = CanTriggerAbilities();
  Listen(button_->Clicked, [this] { Trigger(); });
  healthBar_->ShowState(entity);
  healthBar_->InstantSetDelayedFill();
}

bool BattleHudHeroCard::IsReady() const {
  const int32_t required = entity_->RequiredActionPoints();
  return required > 0 && entity_->ActionPoints() >= required;
}

void BattleHudHeroCard::Update() {
  if (!entity_) return;
  const bool isAlive = entity_->IsAlive();
  healthBar_->ShowState(*entity_);
  dead_->SetActive(!isAlive);
  greyscale_->grey = isAlive ? 0.f : 1.f;
  const bool canTrigger = isAlive && CanTriggerAbilities();
  button_->interactable = canTrigger && IsReady();
  highlight_->SetActive(canTrigger && IsReady());
  clicked_->SetActive(canTrigger && entity_->allowSpecial);
}

void BattleHudHeroCard::Trigger() {
  if (!IsReady()) return;
  Battle().NoteAbilityInput();
  entity_->allowSpecial = true;
}

void BattleHudHeroCard::Serialize(Archive& ar) {
  ar("button", button_);
  ar("portrait", portrait_);
  ar("frame", frame_);
  ar("abilityIcon", abilityIcon_);
  ar("levelText", levelText_);
  ar("highlight", highlight_);
  ar("clicked", clicked_);
  ar("dead", dead_);
  ar("healthBar", healthBar_);
  ar("greyscale", greyscale_);
  ar("pips", pips_);
}

// ---- the screen

void BattleHudScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  const bool isGuided = TutorialIsActive() || Battle().ContextConfig().tutorialBattle;
  Run(AddHeroCards());
  speedUp_->Object().SetActive(DungeonConfigService::BattleSpeedButton() && !isGuided);
  speedUp_->SetState(BattleSettingsManager::Instance()->BattleSpeedActive());
  Listen(speedUp_->Toggled, [](bool on) { Battle().SetSpeedMode(on); });
  autoBattle_->Object().SetActive(CanTriggerAbilities() && !isGuided);
  autoBattle_->SetState(BattleSettingsManager::Instance()->AutoBattle());
  Listen(autoBattle_->Toggled, [](bool on) {
    Battle().Director().Simulation()->isAutoBattle = on;
    Battle().NoteAutoBattle();
    BattleSettingsManager::Instance()->SetAutoBattle(on);
  });
  pauseButton_->Object().SetActive(!isGuided);
  Listen(pauseButton_->Clicked, [this] { OnDefaultCloseAction(); });
}

void BattleHudScreen::OnDefaultCloseAction() {
  if (Battle().State() == BattleContext::BattleState::Running) Battle().Pause(true);
}

Routine BattleHudScreen::AddHeroCards() {
  const bool isWanted = CanTriggerAbilities() || DungeonConfigService::HeroPortraitEnabled();
  heroCardContainer_->SetActive(isWanted);
  if (!isWanted) co_return;
  co_await EndOfFrame();
  Battle().Views().Each([this](BattleEntityView& view) {
    if (view.Entity().teamId != kPlayerTeam) return;
    Templates::Instance()->Copy(heroCardTemplate_, *heroCardContainer_).Show(view.Entity());
  });
}

void BattleHudScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("heroCardTemplate", heroCardTemplate_);
  ar("heroCardContainer", heroCardContainer_);
  ar("speedUp", speedUp_);
  ar("autoBattle", autoBattle_);
  ar("pauseButton", pauseButton_);
}

// ---- the time

void BattleTimer::Update() {
  const std::optional<float> remaining = Battle().Director().RemainingTime();
  clock_->SetActive(remaining.has_value());
  if (!remaining) return;
  timeText_->SetText(TimespanToTrimmedFormattedString(TimeSpan::FromSeconds(*remaining), true));
  Animator* animator = Object().Get<Animator>();
  if (!animator) return;
  animator->speed = Battle().Director().IsSpeedUp() ? 2 : 1;
  animator->SetBool("warning", *remaining > 0.05f && *remaining < 15);
  animator->SetBool("alert", *remaining > 0.05f && *remaining < 5);
}

void BattleTimer::Serialize(Archive& ar) {
  ar("timeText", timeText_);
  ar("clock", clock_);
}

static void ShowWave(LocalizableText& text) {
  const BattleDirector& director = Battle().Director();
  text.SetText(director.CurrentWaveIndex(), static_cast<int32_t>(director.Waves().size()));
}

// ---- against a wave

// Strengths are computed only here: each looks through all gear, and they change with the wave only.
void WaveHudUi::Awake() {
  const auto show = [](LocalizableText& text, const auto& team) {
    double power = 0;
    for (const auto& each : team) power += each->config.GetPower(each->db, Rules().heroes.battleTables);
    text.SetText(ToFormattedString(power));
  };
  show(*friendly_.strength, Battle().Heroes().BattleEntities());
  show(*enemy_.strength, Battle().Director().GetCurrentEnemies());
  ShowWave(*waveText_);
  Update();
}

void WaveHudUi::Update() {
  const BattleState& state = Battle().Director().Simulation()->State();
  friendly_.ShowHealth(state, kPlayerTeam);
  enemy_.ShowHealth(state, kEnemyTeam);
}

void WaveHudUi::Side::ShowHealth(const BattleState& state, int32_t team) {
  double health = 0, maximum = 0;
  for (const BattleEntity& entity : state.Entities()) {
    if (entity.teamId != team || entity.isInvulnerable) continue;
    health += std::max(0.0, entity.health);
    maximum += entity.GetAttributeValue(HeroAttributeType::MaxHealth);
  }
  hpText->SetText(ToFormattedString(health), ToFormattedString(maximum));
  if (maximum > 0) bar->Set(health / maximum, 1);
}

void WaveHudUi::Side::Serialize(Archive& ar) {
  ar("bar", bar);
  ar("hpText", hpText);
  ar("strength", strength);
}

void WaveHudUi::Serialize(Archive& ar) {
  ar("waveText", waveText_);
  ar("friendly", friendly_);
  ar("enemy", enemy_);
}

// ---- against a boss

void BossHudUi::SetEntity(BattleEntity& boss) {
  entity_ = boss.shared_from_this();
  bossName_->SetText(boss.config.displayName.LocalizedText());
  bossImage_->sprite = boss.config.portraitSprite;
  ShowWave(*waveText_);
  Update();
}

static float Share(double value, double maximum) {
  return maximum == 0 ? 1 : static_cast<float>(std::max(0.0, value / maximum));
}

void BossHudUi::Update() {
  if (!entity_) return;
  const double maximum = entity_->GetAttributeValue(HeroAttributeType::MaxHealth);
  const float health = Share(entity_->health, maximum);
  healthBar_->Set(health, 1);
  hpText_->SetText(ToFormattedPercentageString(health, false, false));
  shieldBar_->filled = Share(entity_->shield, maximum);
  actionPointBar_->filled = Share(entity_->ActionPoints(), entity_->RequiredActionPoints());
}

void BossHudUi::Serialize(Archive& ar) {
  ar("waveText", waveText_);
  ar("bossName", bossName_);
  ar("hpText", hpText_);
  ar("bossImage", bossImage_);
  ar("healthBar", healthBar_);
  ar("shieldBar", shieldBar_);
  ar("actionPointBar", actionPointBar_);
}

// ---- one of them at a time

void BattleHudManager::ClearCurrentHud() {
  if (activeHud_) activeHud_->Destroy();
}

void BattleHudManager::ShowWaveHud() {
  ClearCurrentHud();
  activeHud_ = &Templates::Instance()->Copy(waveHudUiTemplate_, Object()).Object();
}

void BattleHudManager::ShowBossHud(BattleEntity& boss) {
  ClearCurrentHud();
  BossHudUi& hud = Templates::Instance()->Copy(bossHudUiTemplate_, Object());
  hud.SetEntity(boss);
  activeHud_ = &hud.Object();
}

void BattleHudManager::Serialize(Archive& ar) {
  ar("waveHudUiTemplate", waveHudUiTemplate_);
  ar("bossHudUiTemplate", bossHudUiTemplate_);
}

// ---- a break

void BattlePauseScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  Listen(continueButton_->Clicked, [this] { Close(BattlePauseResult::Continue); });
  Listen(cancelButton_->Clicked, [this] { Close(BattlePauseResult::Cancel); });
  cancelButton_->Object().SetActive(!TutorialIsActive());
}

void BattlePauseScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("continueButton", continueButton_);
  ar("cancelButton", cancelButton_);
}

}  // namespace morvane::views
