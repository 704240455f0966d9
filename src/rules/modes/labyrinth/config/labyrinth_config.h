#pragma once
// The labyrinths as designers write them: when they open, and how long a run lasts.
#include <string>
#include <vector>

#include "foundation/content/main_config.h"
#include "foundation/text/text.h"
#include "foundation/time/timing.h"
#include "rules/modes/mode_unlock.h"

namespace morvane::rules {

// One labyrinth. Its run is stored under its id.
struct LabyrinthInstanceConfig final : Asset {
  std::string id;
  MVTimeSpan labyrinthDuration;

  // A run has begun, and its time is not over.
  bool CanBeContinued(const GameDatabase& db, DateTime utcNow) const;
  // Of the run; without one, of a run that would begin now.
  TimeSpan GetRemainingTimeSpan(const GameDatabase& db, DateTime utcNow) const;
  // A run counts from the player's last midnight, unless it would be over at once.
  DateTime StartOfNewRun(DateTime utcNow) const;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

// A section of the main configuration.
struct LabyrinthConfig final : Asset {
  ModeUnlock unlock{.requiredDungeon = "dungeon_02"};
  LocalizableTextProperty lockedLocaText;  // "##1##" is the number of that dungeon
  std::vector<AssetRef<LabyrinthInstanceConfig>> labyrinthInstances;

  // Its dungeon is open, or the player has been inside before.
  bool IsUnlocked(const GameDatabase& db) const;
  std::string GetDungeonUnlockNumberLoca(const MainConfig& config) const;
  std::string LockedLocaText(const MainConfig& config) const;
  const LabyrinthInstanceConfig* GetConfig(std::string_view instanceId) const;  // null when there is none

  void Serialize(Archive& ar) override;
};

}  // namespace morvane::rules
