#pragma once
// The labyrinths as designers write them: when they open, how long a run lasts, and what all their floors share.
#include <string>
#include <vector>

#include "foundation/content/main_config.h"
#include "foundation/text/text.h"
#include "foundation/time/timing.h"
#include "rules/modes/labyrinth/config/artifacts_config.h"
#include "rules/modes/labyrinth/config/battle_config.h"
#include "rules/modes/labyrinth/config/node_configs.h"
#include "rules/modes/mode_unlock.h"

namespace morvane::rules {

// One labyrinth. Its run is stored under its id.
struct LabyrinthInstanceConfig final : Asset {
  std::string id;
  MVTimeSpan labyrinthDuration;
  std::vector<AssetRef<LabyrinthFloorConfig>> labyrinthFloors;  // a run plays the first

  // A run has begun, and its time is not over.
  bool CanBeContinued(const GameDatabase& db, DateTime utcNow) const;
  // Of the run; without one, of a run that would begin now.
  TimeSpan GetRemainingTimeSpan(const GameDatabase& db, DateTime utcNow) const;
  // A run counts from the player's last midnight, unless it would be over at once.
  DateTime StartOfNewRun(DateTime utcNow) const;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  bool IsFinished(const LabyrinthInstance& run) const;
  DateTime EndOfRun(const GameDatabase& db, DateTime utcNow) const;  // long ago when there is none
};

// A section of the main configuration.
struct LabyrinthConfig final : Asset {
  ModeUnlock unlock{.requiredDungeon = "dungeon_02"};
  LocalizableTextProperty lockedLocaText;  // "##1##" is the number of that dungeon
  std::vector<AssetRef<LabyrinthInstanceConfig>> labyrinthInstances;
  AssetRef<LabyrinthBattleConfig> battleConfig;
  AssetRef<LabyrinthArtifactsConfig> artifactConfig;
  std::vector<AssetRef<LabyrinthAbstractNodeConfig>> nodeConfigs;  // one for each type

  // Its dungeon is open, or the player has been inside before.
  bool IsUnlocked(const GameDatabase& db) const;
  std::string GetDungeonUnlockNumberLoca(const MainConfig& config) const;
  std::string LockedLocaText(const MainConfig& config) const;
  // Null when there is none.
  const LabyrinthInstanceConfig* GetConfig(std::string_view instanceId) const;
  const LabyrinthAbstractNodeConfig* GetNodeConfig(LabyrinthNodeType type) const;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  void CheckKindOf(const FloorNode& node, Problems& problems) const;
};

}  // namespace morvane::rules
