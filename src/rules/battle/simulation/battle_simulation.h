#pragma once
// One battle without a picture. Its owner keeps the clock and shows what is reported:
//
//   BattleSimulation battle(tables, seed);
//   battle.isAutoBattle = true;
//   for (const HeroData& hero : formation) battle.AddEntity(MakeFighter(hero));
//   battle.OnPlay();
//   battle.Notify(BattleStartedMessage{});
//   ...
//   const auto report = battle.Simulate(clock += frameTime);  // every frame
//   for (const BattleMessage& message : report.messages) Show(message);
//   if (report.remainingTeam) SpawnNextWaveOrEnd(*report.remainingTeam);
//
// Fighters and what they are busy with offer their next event; the earliest happens. Everything that happens is a
// message: modifiers and triggers listen to it, the one whom it is sent to answers it, and it is reported.
#include <memory>
#include <optional>
#include <span>
#include <tuple>
#include <type_traits>
#include <vector>

#include "foundation/base/signal.h"
#include "rules/battle/simulation/battle_state.h"
#include "rules/battle/simulation/random_manager.h"

namespace morvane::rules {

struct AbstractBattleModifierConfig;

class BattleSimulation {
 public:
  BattleSimulation(const BattleTables& tables, int32_t seed);
  BattleSimulation(const BattleTables& tables, std::unique_ptr<IRandomManager> random);
  ~BattleSimulation();
  BattleSimulation(const BattleSimulation&) = delete;
  BattleSimulation& operator=(const BattleSimulation&) = delete;

  bool isAutoBattle = false;      // the player's heroes use their specials by themselves
  bool isTutorialBattle = false;  // the player's heroes cannot die

  // ---- for its owner
  const BattleState& State() const { return state_; }
  const BattleTables& Tables() const { return tables_; }
  void AddModifier(const AbstractBattleModifierConfig& modifier, int32_t owningTeam = kPlayerTeam);
  // Acts from now on, but takes no messages (no damage, no points) before the next `OnPlay`.
  void AddEntity(EntityRef entity);
  // Joins a running battle, which is announced.
  void BringIn(EntityRef entity);
  void RemoveEntity(EntityId id);

  void OnPlay();   // starts or goes on
  void OnPause();  // until then nobody listens or answers
  bool IsRunning() const { return isStarted_; }

  struct Report {
    std::span<const BattleMessage> messages;  // since the last report; valid until the next
    std::optional<int32_t> remainingTeam;     // when only one still stands; in each report from then on
  };
  // Does what happens before the horizon, a battle time in seconds, in so many steps at most.
  Report Simulate(double horizon, int32_t steps = 150);

  // ---- for those who take part
  IRandomManager& Random() { return *random_; }

  // Answers the message as those who listened left it.
  template <class M>
  M Notify(M message) {
    quietUntil_ = 0;
    messages_.push_back(message);
    if constexpr (decltype(IsHeard<M>(heard_))::value) {
      if (isStarted_) On<M>()(message);
    }
    return message;
  }
  // All who listen get the message first, then `target` reacts to it.
  template <class M>
  void Send(BattleEntity& target, M message) {
    message.targetId = target.id;
    Notify(message);
    if (Reaches(target)) target.Take(*this, message);
  }
  // The target may be gone: those who listen get the message all the same.
  template <class M>
  void Send(EntityId target, M message) {
    if (BattleEntity* entity = state_.GetEntity(target)) return Send(*entity, message);
    message.targetId = target;
    Notify(message);
  }
  bool Reaches(const BattleEntity& entity) const { return isStarted_ && entity.takesMessages_; }
  // Whoever listens may raise `lifesteal` before the target takes the damage.
  void Send(BattleEntity& target, DamageMessage message);
  template <class M>
  Signal<M&>& On() {
    return std::get<Signal<M&>>(heard_);
  }

  // Belongs to nobody, or to a modifier with which it ends.
  void Run(Process process, const BattleModifier* owner = nullptr);
  BattleModifier& StartModifier(const AbstractBattleModifierConfig& modifier, BattleEntity& owner);
  void RemoveModifier(BattleModifier& modifier);

 private:
  struct Event {
    double time = kNever;
    BattleEntity* owner = nullptr;
    const Process* process = nullptr;
    const AbstractAction* action = nullptr;
    bool isSomebodyIdle = false;  // and may find something to do at any time
  };
  struct OwnedProcess {
    Process process;
    const BattleModifier* owner;
  };
  using Heard = std::tuple<Signal<BattleStartedMessage&>, Signal<BattleFinishedMessage&>, Signal<NewEntityMessage&>,
                           Signal<DamageMessage&>, Signal<ShouldBlockFatalWoundMessage&>, Signal<DeathMessage&>,
                           Signal<ShieldPopMessage&>>;
  template <class M, class... Signals>
  static std::bool_constant<(std::is_same_v<Signal<M&>, Signals> || ...)> IsHeard(const std::tuple<Signals...>&);

  bool Step(double horizon);
  Event NextEvent() const;
  void Finish(const Event& event, const Process& process);

  const BattleTables& tables_;
  std::unique_ptr<IRandomManager> random_;
  BattleState state_;
  bool isStarted_ = false;
  double quietUntil_ = 0;  // battle time before which nothing happens, unless somebody interferes
  Heard heard_;
  std::vector<std::unique_ptr<BattleModifier>> modifiers_;
  std::vector<std::unique_ptr<BattleModifier>> removedModifiers_;  // may still be at work: kept until the next step
  std::vector<OwnedProcess> processes_;
  std::vector<BattleMessage> messages_;
  std::vector<BattleMessage> reported_;
};

}  // namespace morvane::rules
