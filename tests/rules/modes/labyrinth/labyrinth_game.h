#pragma once
// A player with six heroes before the game's own labyrinth. The files outlive his game, so that a test can start it
// again.
#include <optional>

#include "../../../gamestate/running_game.h"
#include "foundation/base/log.h"
#include "foundation/classes.h"
#include "foundation/ports.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"
#include "gamestate/classes.h"
#include "gamestate/transactions/progress.h"
#include "rules/battle/classes.h"
#include "rules/dungeon/classes.h"
#include "rules/heroes/classes.h"
#include "rules/modes/classes.h"
#include "rules/modes/labyrinth/run/battles.h"

namespace morvane::rules {

inline void AddGameContent(AssetStore& content) {
  for (const AssetClasses table :
       {FoundationAssets(), GamestateAssets(), BattleAssets(), HeroAssets(), DungeonAssets(), ModeAssets()}) {
    content.AddClasses(table);
  }
  content.AddFolder("content");
}

inline const AssetStore& GameContent() {
  static AssetStore content;
  [[maybe_unused]] static const bool isRead = (AddGameContent(content), content.Read(), true);
  return content;
}

struct LabyrinthGame {
  struct Process {
    Process(LabyrinthGame& outer)
        : running(outer.files, outer.secrets), game(outer.config, db, outer.clock, outer.random) {}
    RunningGame running;
    TransactionDBManager& db = running.db;
    GameRules game;
    LabyrinthRun run{game, *game.config.Get<LabyrinthConfig>().GetConfig("default.v1")};
  };

  explicit LabyrinthGame(bool withHeroes = true) {
    Apply(InitGameTransaction{.installDate = 1, .installVersion = "1.0.0"});
    int32_t level = 22;
    for (const char* hero : {"warrior", "guardian", "archer", "mage", "baker", "thief"}) {
      if (withHeroes) Give({.heroRewards = {HeroData(hero, hero, level--, Rarity::Rare)}});
    }
  }
  ~LabyrinthGame() { SetLogSink(logSink); }

  void Restart() { process.emplace(*this); }
  void BreakDisk() { files.failAt = files.steps; }
  void Apply(Transaction transaction) { Must(process->db.ApplyTransaction(std::move(transaction))); }
  void Give(RewardsContainer rewards) { Apply(TutorialSetIdWithRewardTransaction_v2{"gift", "", rewards}); }
  void SetHealth(std::vector<HeroStateData> states) { Apply(LabyrinthHeroHealthSetTransaction{TheRun().Id(), states}); }
  // As if the player had come there by any way.
  void StandOn(const std::string& nodeId, std::vector<std::string> withArtifacts = {}) {
    LabyrinthRun::Claim claim("test", TheRun().Id(), nodeId);
    claim.labyrinthRewardContainer->artifactRewards = std::move(withArtifacts);
    Apply(claim);
  }
  void Win(const char* nodeId) {
    Must(TheRun().Select(Node(nodeId)) && PrepareBattle(TheRun(), Node(nodeId))->OnWon());
  }

  LabyrinthRun& TheRun() { return process->run; }
  const FloorNode& Node(std::string_view id) { return *TheRun().Floor().GetNode(id); }
  const InventoryCurrencies& Wallet() const { return process->db.Live().inventory.currencies; }
  float Health(const std::string& hero) { return GetHealth(TheRun().Stored().heroStateInfo, hero); }
  uint64_t Transactions() const { return process->db.LatestLiveTransaction(); }

  static void Must(bool isDone) {
    if (!isDone) throw std::logic_error("the test's own step was refused");
  }

  std::vector<std::string> errors;
  LogSink logSink = SetLogSink([this](LogSeverity severity, std::string_view line) {
    if (severity == LogSeverity::Error) errors.emplace_back(line);
  });
  const MainConfig& config = *ChooseMainConfig(GameContent());
  Random tokens{2};  // the process's own, from which the database draws
  Random random{1};
  ManualClock clock;
  MemoryFiles files;
  SecretStore secrets;
  std::optional<Process> process{std::in_place, *this};
};

}  // namespace morvane::rules
