#include "rules/dungeon/economy/idle_battle.h"

#include <cmath>

#include "foundation/base/log.h"
#include "rules/battle/actions/attack_action.h"
#include "rules/dungeon/config/dungeon_config.h"
#include "rules/dungeon/economy/area.h"
#include "rules/heroes/roster/hero_manager.h"

namespace morvane::rules {

static constexpr int kEnemies = 2;
static constexpr float kDistance = 4.5f;  // of a new enemy from the hero's first place
static constexpr glm::vec2 kWaiting[kEnemies] = {{-2.2f, 0.8f}, {2.2f, -0.6f}};  // for a hero, as long as there is none

NextIdleHero InTurn(HeroManager& heroes) {
  return [&heroes] { return heroes.GetAvailableHeroes().empty() ? nullptr : &heroes.GetNextHeroForIdleBattle(); };
}

IdleBattle::IdleBattle(DungeonArea& where, const IdleBattleConfig& fighters, const NextIdleHero& nextHero,
                       Random& random)
    : area_(where), fighters_(fighters), nextHero_(nextHero), random_(random) {}

// The enemies look like those of the next battle for progress.
static const HeroConfig* FindEnemy(const DungeonArea& area) {
  Waves waves = area.GetMilestoneWaves(area.BattleLevel());
  if (waves.empty()) waves = area.GetMilestoneWaves(0);
  return waves.empty() || waves.front().empty() ? nullptr : waves.front().front().config.Get();
}

void IdleBattle::Start() {
  Stop();
  const HeroConfig* enemy = FindEnemy(area_);
  if (!enemy || !fighters_.idleEnemy) {
    Logger("IdleBattle").Error("Nobody to fight in " + area_.Id());
    return;
  }
  enemyLooks_ = enemy->modelReference;
  battle_.emplace(tables_, std::make_unique<NotRandomManager>());
  battle_->OnPlay();
  const HeroConfig* hero = nextHero_();
  hasHero_ = hero != nullptr;
  if (hero) AddHero(*hero);
  AddEnemies(kEnemies);
}

void IdleBattle::Stop() {
  isRunning_ = false;
  battle_.reset();
  messages_ = {};
  fallen_.clear();
  time_ = 0;
  ++round_;
}

void IdleBattle::SetSpeed(float speed) {
  speed_ = speed;
  if (isRunning_) Start();
}

// He joins late and takes no messages: nothing can hurt or stop him.
void IdleBattle::AddHero(const HeroConfig& looks) {
  const bool isRanged = looks.defaultAttack && looks.defaultAttack->IsRanged();
  const AssetRef<HeroConfig>& type = isRanged ? fighters_.idleHeroRanged : fighters_.idleHero;
  if (!type) return;
  const auto hero = std::make_shared<BattleEntity>(*type, 100, 0, 0, 1, tables_);
  hero->modelReference = looks.modelReference;
  battle_->AddEntity(hero);
}

void IdleBattle::AddEnemies(int count) {
  const double health = area_.GetIntervalInSeconds() * double{speed_};
  for (int i = 0; i < count; ++i) {
    const auto enemy = std::make_shared<BattleEntity>(*fighters_.idleEnemy, health, 0, 0, 0, tables_);
    enemy->modelReference = enemyLooks_;
    enemy->teamId = kEnemyTeam;
    const float angle = random_.Between(0.0f, 6.2831853f);
    enemy->position = {kDistance * std::cos(angle), kDistance * std::sin(angle)};
    if (!hasHero_) enemy->position = kWaiting[i];
    battle_->BringIn(enemy);
  }
  isRunning_ = true;
}

int IdleBattle::Update(float seconds) {
  messages_ = {};
  if (!isRunning_) return 0;
  for (const EntityId id : fallen_) battle_->RemoveEntity(id);
  fallen_.clear();

  time_ += double{seconds} * double{speed_};
  const BattleSimulation::Report report = battle_->Simulate(time_);
  messages_ = report.messages;
  for (const BattleMessage& message : messages_) {
    if (const auto* death = std::get_if<DeathMessage>(&message)) fallen_.push_back(death->entityId);
  }
  const auto count = static_cast<int>(fallen_.size());
  // At double speed a new one comes at once, so there are always two.
  if (speed_ > 1 && count > 0) {
    AddEnemies(count);
  } else if (report.remainingTeam == kPlayerTeam) {
    AddEnemies(kEnemies);
  } else if (report.remainingTeam) {
    isRunning_ = false;
  }
  return count;
}

}  // namespace morvane::rules
