#include "rules/dungeon/progress/quest_estimates.h"

#include <algorithm>
#include <limits>

#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

static constexpr int32_t kUpgradesForABattle = 50;

static void Add(QuestEstimate& sum, const DungeonArea& area, int32_t level) {
  sum.costRequired += area.GetAccumulatedCost(level);
  sum.upgradesRequired += level;
  sum.battlesRequired += area.Milestones().GetCurrentStage(level);
}

// What it takes to bring each area before `goal` to its key; without a goal, all areas.
static QuestEstimate UntilOpen(const Dungeon& dungeon, const DungeonArea* goal) {
  QuestEstimate sum;
  for (const DungeonArea& area : dungeon.areas) {
    if (&area == goal) break;
    Add(sum, area, area.config.keyAtLevel);
  }
  return sum;
}

// What the areas before the last one with a map piece take.
static QuestEstimate UntilLastMapPiece(const Dungeon& dungeon) {
  QuestEstimate sum, untilLast;
  for (const DungeonArea& area : dungeon.areas) {
    const DungeonAreaBalancing& config = area.config;
    if (config.hasMapPiece) untilLast = sum;
    Add(sum, area, std::max(config.keyAtLevel, config.hasMapPiece ? config.mapPieceAtLevel : 0));
  }
  return untilLast;
}

QuestEstimate Estimate(const Quest& quest) {
  using enum ProgressionQuestType;
  constexpr int32_t kMost = std::numeric_limits<int32_t>::max();
  const Dungeon& dungeon = quest.dungeon;
  const DungeonArea* area = quest.dungeon.FindArea(quest.areaId);
  switch (quest.config.type) {
    case UpgradeArea:
    case WinLastAreaBattle: {
      QuestEstimate sum = UntilOpen(dungeon, area);
      if (area) Add(sum, *area, quest.config.type == UpgradeArea ? ToInt(quest.GetGoal()) : area->MaxLevel());
      return sum;
    }
    case UnlockArea: return UntilOpen(dungeon, area);
    case WinAreaBattles: return {0, quest.config.battles * kUpgradesForABattle, quest.config.battles};
    case FinishDungeon: return {std::numeric_limits<double>::max(), kMost, kMost};
    case UnlockDungeon: return UntilLastMapPiece(dungeon);
    case UpgradeWisp: return {dungeon.wisps.GetAccumulatedCost(quest.config.targetLevel)};
    case UpgradeCrystal: return {dungeon.fountain.GetAccumulatedCost(quest.config.targetLevel)};
    case Unknown: break;
  }
  return {};
}

double GetSortValue(const Quest& quest) {
  using enum ProgressionQuestType;
  const ProgressionQuestType type = quest.config.type;
  return type == UpgradeArea || type == UnlockArea || type == WinAreaBattles ? quest.GetGoal() : 0;
}

}  // namespace morvane::rules
