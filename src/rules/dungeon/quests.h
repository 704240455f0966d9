#pragma once
// Quests lead the player through a dungeon. They count nothing themselves: what they ask for is read from the player's
// progress. Each kind is a class, and all quests of a kind share texts, picture and reward.
//
//   quests:
//   - UpgradeAreaQuest: {areaId: area_01, goalType: Key}
//   - WinAreaBattlesQuest: 3
#include <deque>
#include <string>
#include <vector>

#include "foundation/text.h"
#include "gamestate/reward_config.h"
#include "gamestate/rewards.h"

namespace morvane::rules {

class Dungeon;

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

// Where the player works on a quest.
struct QuestLink {
  enum class Screen : uint8_t { None, Area, Adventure, Wisps, Fountain };
  Screen screen = Screen::None;
  std::string areaId;
};

// What reaching a goal takes from a new dungeon on, for designers.
struct QuestEffort {
  double cost = 0;
  int32_t upgrades = 0;
  int32_t battles = 0;
};

// One quest as designers write it. `dungeon` is always the one in whose list it stands.
struct ProgressionBaseQuest : Asset {
  virtual ProgressionQuestType Type() const = 0;
  virtual std::string QuestId(const Dungeon& dungeon) const = 0;  // stands in the player's progress
  virtual std::string AreaId(const Dungeon&) const { return {}; }  // the place that it points to
  virtual double GetGoal(const Dungeon& dungeon) const = 0;
  virtual double GetProgress(const Dungeon& dungeon) const = 0;
  virtual bool IsPercentage() const { return false; }
  virtual TextFill ShortFill(const Dungeon&) const { return {}; }
  virtual TextFill LongFill(const Dungeon& dungeon) const { return ShortFill(dungeon); }
  virtual QuestLink GetLink(const Dungeon& dungeon) const = 0;
  virtual QuestEffort GetEffort(const Dungeon& dungeon) const = 0;
};

struct QuestListAsset final : Asset {
  std::vector<AssetRef<ProgressionBaseQuest>> questList;
  void Serialize(Archive& ar) override;
};

// A quest with what the player has reached.
class Quest {
 public:
  Quest(Dungeon& dungeon, const ProgressionBaseQuest& quest, const ProgressionQuestConfig::Entry& entry);

  const ProgressionBaseQuest& config;
  const ProgressionQuestConfig::Entry& kind;
  const std::string id;
  const std::string areaId;

  double GetGoal() const { return config.GetGoal(dungeon_); }
  double GetProgress() const { return config.GetProgress(dungeon_); }
  float GetFraction() const;  // 0 to 1
  std::string GetQuestText() const { return config.ShortFill(dungeon_).Fill(kind.loca.LocalizedText()); }
  std::string GetLongQuestText() const { return config.LongFill(dungeon_).Fill(kind.longLoca.LocalizedText()); }
  QuestLink GetLink() const { return config.GetLink(dungeon_); }

  bool IsClaimed() const;
  bool CanClaim() const { return !IsClaimed() && GetProgress() >= GetGoal(); }

 private:
  const Dungeon& dungeon_;
};

// The quests of a dungeon whose kind is not disabled, in their order.
class Quests {
 public:
  explicit Quests(Dungeon& dungeon);

  std::deque<Quest> all;

  int32_t ClaimedCount() const;
  bool AllDone() const { return ClaimedCount() == static_cast<int32_t>(all.size()); }
  // The open quests that are shown: one for each place as far as possible, then the earliest.
  std::vector<const Quest*> GetActiveQuests(size_t count) const;
  // Grants the reward, which is to be shown. Null when the quest cannot be claimed, or it could not be stored.
  std::shared_ptr<const RewardsContainer> ClaimQuest(const Quest& quest);
  struct ClaimedEvent {
    std::string questId;
  };

 private:
  Dungeon& dungeon_;
};

}  // namespace morvane::rules
