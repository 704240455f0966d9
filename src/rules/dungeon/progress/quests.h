#pragma once
// Quests lead the player through a dungeon. They count nothing themselves: what they ask for is read from his progress.
//
//   class: QuestListAsset
//   questList:
//   - UpgradeArea: {areaId: area_01, goalType: Key}   # until it has its key
//   - UnlockArea: 1                                   # win the first key
//   - WinAreaBattles: 3
//   - WinLastAreaBattle: area_01
//   - UpgradeWisp: {milestoneId: 1, targetLevel: 10}
//   - UnlockDungeon: dungeon_02
//   - FinishDungeon
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text/text.h"
#include "gamestate/database/remembered.h"
#include "gamestate/rewards/reward_config.h"
#include "gamestate/rewards/rewards.h"

namespace morvane::rules {

class Dungeon;
struct DungeonConfig;

enum class ProgressionQuestType : int32_t {
  Unknown,
  UpgradeArea,
  UnlockArea,
  WinAreaBattles,
  WinLastAreaBattle,
  FinishDungeon,
  UnlockDungeon,
  UpgradeWisp,
  UpgradeCrystal,
};
EnumNames NamesOf(ProgressionQuestType);

// What the quests of one kind have in common.
struct ProgressionQuestConfig final : Asset {
  struct Entry {
    ProgressionQuestType type = ProgressionQuestType::Unknown;
    bool disable = false;  // leaves them out
    LocalizableTextProperty loca;
    LocalizableTextProperty longLoca;
    PictureRef sprite;
    AssetRef<RewardConfig> rewardConfig;
    void Serialize(Archive& ar);
  };
  std::vector<Entry> configEntries;

  const Entry* GetConfig(ProgressionQuestType type) const;  // null when there is none
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

// One quest as designers write it. Each kind has a few of the fields.
struct ProgressionQuest {
  enum class GoalType : int32_t { Key, MapPiece };

  ProgressionQuestType type = ProgressionQuestType::Unknown;
  std::string areaId;                 // UpgradeArea, WinLastAreaBattle
  GoalType goalType = GoalType::Key;  // UpgradeArea
  int32_t keys = 0;                   // UnlockArea
  int32_t battles = 0;                // WinAreaBattles
  std::string dungeonId;              // UnlockDungeon: the one to open
  int32_t milestoneId = 0;            // UpgradeWisp, UpgradeCrystal
  int32_t targetLevel = 0;            // the same
  void Serialize(Archive& ar);
};
EnumNames NamesOf(ProgressionQuest::GoalType);

struct QuestListAsset final : Asset {
  std::vector<ProgressionQuest> questList;
  void CheckFor(const DungeonConfig& dungeon, Problems& problems) const;  // what it names must be there
  void Serialize(Archive& ar) override;
};

// Where the player works on a quest.
struct QuestLink {
  enum class Screen : uint8_t { None, Area, Adventure, Wisps, Fountain };
  Screen screen = Screen::None;
  std::string areaId;
};

// A quest with what the player has reached.
class Quest {
 public:
  using Type = ProgressionQuestType;

  Quest(Dungeon& where, const ProgressionQuest& quest, const ProgressionQuestConfig::Entry& whatAllHave);

  Dungeon& dungeon;
  const ProgressionQuest& config;
  const ProgressionQuestConfig::Entry& kind;
  const std::string id;      // stands in the player's progress
  const std::string areaId;  // the place that it points to

  double GetGoal() const;
  double GetProgress() const;
  float GetFraction() const;  // 0 to 1
  bool IsPercentage() const { return config.type == Type::FinishDungeon; }
  std::string GetQuestText() const;
  std::string GetLongQuestText() const;
  QuestLink GetLink() const;

  bool IsClaimed() const;
  bool CanClaim() const { return !IsClaimed() && GetProgress() >= GetGoal(); }
  // Grants the reward and answers it, to be shown. Null when it cannot be claimed, or could not be stored.
  std::shared_ptr<const RewardsContainer> ClaimQuest();

 private:
  std::string MakeId() const;
  std::string MakeAreaId() const;
  TextFill GetFill(bool isLong) const;
};
struct QuestClaimedEvent {
  std::string questId;
};

// The quests of a dungeon whose kind is not disabled, in their order.
class Quests {
 public:
  explicit Quests(Dungeon& dungeon);

  std::deque<Quest> all;

  int32_t ClaimedCount() const;
  bool AllDone() const { return ClaimedCount() == static_cast<int32_t>(all.size()); }
  // The open quests that are shown: one for each place as far as possible, then the earliest.
  std::vector<Quest*> GetActiveQuests(size_t count);

 private:
  const Dungeon& dungeon_;
  Remembered<int32_t> claimed_;
};

}  // namespace morvane::rules
