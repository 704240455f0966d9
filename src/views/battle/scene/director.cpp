#include "views/battle/scene/director.h"

#include <algorithm>

#include "foundation/base/random.h"

namespace morvane::views {

static bool IsBoss(const EntityRef& entity) { return entity->isBoss; }

void BattleDirector::AddWave(Wave wave) {
  std::erase(wave, nullptr);
  waveList_.push_back(std::move(wave));
}

bool BattleDirector::IsBossBattle() const {
  return std::ranges::any_of(waveList_, [](const Wave& wave) { return std::ranges::any_of(wave, IsBoss); });
}

BattleSimulation& BattleDirector::CreateSimulation(int32_t seed, const Wave& heroes,
                                                   std::vector<HeroStateData> states) {
  if (seed == -1) seed = Random::Instance()->Below(INT32_MAX);
  states_ = std::move(states);
  simulation_ = std::make_unique<BattleSimulation>(tables_, seed);
  for (const EntityRef& hero : heroes) {
    hero->StartFrom(states_);
    simulation_->AddEntity(hero);
  }
  return *simulation_;
}

// The enemies are not there yet: the first step finds only one team left, and the first wave enters.
void BattleDirector::Start() {
  simulation_->OnPlay();
  simulation_->Notify(BattleStartedMessage{});
}

// ---- each frame

void BattleDirector::Update(float seconds) {
  if (!IsTimeRunning()) return;
  const bool isTimeUp = maxSimulationTime_ > 0 && simulationTime_ > maxSimulationTime_;
  if (isTimeUp) simulationTime_ = maxSimulationTime_;
  simulationTime_ += isSpeedUp_ ? 2 * seconds : seconds;
  const BattleSimulation::Report report = simulation_->Simulate(double{simulationTime_});
  for (const BattleMessage& message : report.messages) Message(message);
  if (report.remainingTeam) OnOneTeamLeft(*report.remainingTeam);
  if (isTimeUp && !IsHeldBy(Hold::Ended)) End(Finished::TimeOut);
}

// Also after the heroes have fallen every wave still enters, one in each frame.
void BattleDirector::OnOneTeamLeft(int32_t team) {
  if (!NextWave()) return End(team == kPlayerTeam ? Finished::Team0 : Finished::Team1);
  for (BattleEntity& entity : simulation_->State().Entities()) {
    if (entity.teamId == kEnemyTeam && !entity.IsAlive()) entity.teamId = kNeutralTeam;
  }
  SpawnNextWave();
}

void BattleDirector::SpawnNextWave() {
  BattleEntity* boss = nullptr;
  for (const EntityRef& enemy : waveList_[currentWave_++]) {
    if (IsDead(states_, enemy->db.id)) continue;
    enemy->StartFrom(states_);
    simulation_->BringIn(enemy);
    if (!boss && enemy->isBoss) boss = enemy.get();
  }
  WaveEntered(boss);
}

void BattleDirector::End(Finished how) {
  simulation_->Notify(BattleFinishedMessage{});
  Set(Hold::Ended, true);
  BattleFinished(how);
}

// ---- the clock

void BattleDirector::Set(Hold hold, bool on) {
  const bool wasRunning = IsTimeRunning();
  const auto bit = static_cast<uint8_t>(hold);
  holds_ = static_cast<uint8_t>(on ? holds_ | bit : holds_ & ~bit);
  if (!simulation_ || wasRunning == IsTimeRunning()) return;
  wasRunning ? simulation_->OnPause() : simulation_->OnPlay();
}

void BattleDirector::SetSpeedUp(bool enabled) {
  isSpeedUp_ = enabled;
  wasSpeedUp_ |= enabled;
}

std::optional<float> BattleDirector::RemainingTime() const {
  if (maxSimulationTime_ <= 0) return std::nullopt;
  return std::max(0.f, maxSimulationTime_ - simulationTime_);
}

std::vector<BattleEntity*> BattleDirector::GetCurrentEnemies() const {
  std::vector<BattleEntity*> enemies;
  if (!simulation_) return enemies;
  for (BattleEntity& entity : simulation_->State().Entities()) {
    if (entity.teamId == kEnemyTeam) enemies.push_back(&entity);
  }
  return enemies;
}

}  // namespace morvane::views
