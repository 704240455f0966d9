#include "rules/dungeon/progress/quests.h"

#include <algorithm>
#include <limits>

#include "foundation/base/event_bus.h"
#include "foundation/base/log.h"
#include "foundation/content/problems.h"
#include "gamestate/transactions/progress.h"
#include "rules/dungeon/game_rules.h"
#include "rules/dungeon/progress/battle_count.h"

namespace morvane::rules {

// ---- as designers write them

EnumNames NamesOf(ProgressionQuestType) {
  static constexpr const char* names[] = {"Unknown",        "UpgradeArea",       "UnlockArea",
                                          "WinAreaBattles", "WinLastAreaBattle", "FinishDungeon",
                                          "UnlockDungeon",  "UpgradeWisp",       "UpgradeCrystal"};
  return MakeNames(names);
}
EnumNames NamesOf(ProgressionQuest::GoalType) {  // stored in the ids of quests
  static constexpr const char* names[] = {"Key", "MapPiece"};
  return MakeNames(names);
}

void ProgressionQuestConfig::Entry::Serialize(Archive& ar) {
  ar("type", type);
  ar("disable", disable);
  ar("loca", loca);
  ar("longLoca", longLoca);
  ar("sprite", sprite);
  ar("rewardConfig", rewardConfig);
}
const ProgressionQuestConfig::Entry* ProgressionQuestConfig::GetConfig(ProgressionQuestType type) const {
  const auto found = std::ranges::find(configEntries, type, &Entry::type);
  return found == configEntries.end() ? nullptr : &*found;
}
void ProgressionQuestConfig::Serialize(Archive& ar) { ar.Main("configEntries", configEntries); }
void ProgressionQuestConfig::Check(Problems& problems) const {
  for (const Entry& entry : configEntries) CheckReward(problems, "configEntries", entry.rewardConfig, 5);
}

void ProgressionQuest::Serialize(Archive& ar) {
  const std::string* kind = ar.KindWord();
  if (!kind) kind = ar.Word();  // one without fields
  type = static_cast<ProgressionQuestType>(kind ? NamesOf(type).Find(*kind).value_or(0) : 0);
  switch (type) {
    case ProgressionQuestType::UpgradeArea:
      ar.Main("areaId", areaId);
      ar("goalType", goalType);
      break;
    case ProgressionQuestType::UnlockArea: ar.Main("keys", keys); break;
    case ProgressionQuestType::WinAreaBattles: ar.Main("battles", battles); break;
    case ProgressionQuestType::WinLastAreaBattle: ar.Main("areaId", areaId); break;
    case ProgressionQuestType::UnlockDungeon: ar.Main("dungeonId", dungeonId); break;
    case ProgressionQuestType::UpgradeWisp:
    case ProgressionQuestType::UpgradeCrystal:
      ar("milestoneId", milestoneId);
      ar("targetLevel", targetLevel);
      break;
    case ProgressionQuestType::FinishDungeon: break;
    case ProgressionQuestType::Unknown:
      ar.Written();
      ar.Mistake(
          "say which kind of quest: UpgradeArea, UnlockArea, WinAreaBattles, WinLastAreaBattle, FinishDungeon, "
          "UnlockDungeon, UpgradeWisp or UpgradeCrystal");
  }
}

void QuestListAsset::Serialize(Archive& ar) { ar.Main("questList", questList); }

void QuestListAsset::CheckFor(const DungeonConfig& dungeon, Problems& problems) const {
  const auto report = [&](const ProgressionQuest& quest, const std::string& what) {
    problems.Add("quests", name + ": " + std::string(NameOf(quest.type)) + ": " + what);
  };
  for (const ProgressionQuest& quest : questList) {
    const auto area =
        std::ranges::find_if(dungeon.areaBalancingList, [&](const auto& a) { return a->id == quest.areaId; });
    const bool hasArea = area != dungeon.areaBalancingList.end();
    switch (quest.type) {
      case ProgressionQuestType::UpgradeArea:
        if (!hasArea) {
          report(quest, "there is no area " + quest.areaId);
        } else if ((quest.goalType == ProgressionQuest::GoalType::Key ? (*area)->keyAtLevel
                                                                      : (*area)->mapPieceAtLevel) <= 0) {
          report(quest, quest.areaId + " does not say at which level");
        }
        break;
      case ProgressionQuestType::WinLastAreaBattle:
        if (!hasArea) report(quest, "there is no area " + quest.areaId);
        break;
      case ProgressionQuestType::UnlockArea:
        if (quest.keys < 1 || quest.keys >= static_cast<int32_t>(dungeon.areaBalancingList.size())) {
          report(quest, "no area opens with " + std::to_string(quest.keys) + " keys");
        }
        break;
      case ProgressionQuestType::WinAreaBattles:
        if (quest.battles < 1) report(quest, "say how many");
        break;
      case ProgressionQuestType::UpgradeWisp:
      case ProgressionQuestType::UpgradeCrystal:
        if (quest.targetLevel < 1) report(quest, "say up to which level");
        break;
      default: break;
    }
  }
}

// ---- with the player's progress

Quest::Quest(Dungeon& where, const ProgressionQuest& quest, const ProgressionQuestConfig::Entry& whatAllHave)
    : dungeon(where), config(quest), kind(whatAllHave), id(MakeId()), areaId(MakeAreaId()) {}

std::string Quest::MakeId() const {
  const std::string ofLocation = "/" + dungeon.location.Id() + "/";
  const std::string ofDungeon = ofLocation + dungeon.Id();
  switch (config.type) {
    case Type::UpgradeArea:
      return "Upgrade" + ofDungeon + "/" + config.areaId + "/" + std::string(NameOf(config.goalType));
    case Type::UnlockArea: return "Unlock" + ofDungeon + "/K" + std::to_string(config.keys);
    case Type::WinAreaBattles: return "WinBattle" + ofDungeon + "/B" + std::to_string(config.battles);
    case Type::WinLastAreaBattle: return "WinLastAreaBattle" + ofDungeon + "/" + config.areaId;
    case Type::FinishDungeon: return "FinishDungeon" + ofDungeon;
    case Type::UnlockDungeon: return "UnlockDungeon" + ofLocation + config.dungeonId;
    case Type::UpgradeWisp: return "UpgradeWisp" + ofDungeon + "/m_" + std::to_string(config.milestoneId);
    case Type::UpgradeCrystal: return "UpgradeCrystal" + ofDungeon + "/m_" + std::to_string(config.milestoneId);
    case Type::Unknown: break;
  }
  return {};
}

std::string Quest::MakeAreaId() const {
  switch (config.type) {
    case Type::UpgradeArea:
    case Type::WinLastAreaBattle: return config.areaId;
    case Type::UnlockArea: {
      const auto& areas = dungeon.config.areaBalancingList;
      const auto opened = static_cast<size_t>(config.keys);
      return opened < areas.size() ? areas[opened]->id : std::string();
    }
    case Type::UpgradeWisp:
    case Type::UpgradeCrystal: return "wisp_crystal";
    default: return {};
  }
}

// The steps that the player has reached in a dungeon, or all that there are.
static int32_t CountSteps(const Dungeon& dungeon, bool isEnd) {
  const auto steps = [isEnd](const Upgradable& of) {
    return of.Milestones().GetCurrentMilestoneIndex(isEnd ? of.MaxLevel() : of.Level());
  };
  int32_t count = steps(dungeon.fountain) + steps(dungeon.wisps) +
                  (isEnd ? dungeon.adventure.config.GetBattleCount() : dungeon.adventure.GetBattleProgress());
  for (const DungeonArea& area : dungeon.areas) {
    count += area.Milestones().GetCurrentStage(isEnd ? area.MaxLevel() : area.Level());
  }
  return count;
}

double Quest::GetGoal() const {
  const DungeonArea* area = dungeon.FindArea(areaId);
  switch (config.type) {
    case Type::UpgradeArea:
      if (!area) return 0;
      return config.goalType == ProgressionQuest::GoalType::Key ? area->config.keyAtLevel
                                                                : area->config.mapPieceAtLevel;
    case Type::UnlockArea: return config.keys;
    case Type::WinAreaBattles: return config.battles;
    case Type::WinLastAreaBattle: return area ? CountBattles(*area).all : 0;
    case Type::FinishDungeon: return 100;
    case Type::UnlockDungeon: {
      const Dungeon* next = dungeon.location.Find(config.dungeonId);
      return next ? next->config.requiredMapPieces : 0;
    }
    case Type::UpgradeWisp:
    case Type::UpgradeCrystal: return config.targetLevel;
    case Type::Unknown: break;
  }
  return 0;
}

double Quest::GetProgress() const {
  const DungeonArea* area = dungeon.FindArea(areaId);
  switch (config.type) {
    case Type::UpgradeArea: return area ? area->Level() : 0;
    case Type::UnlockArea: return dungeon.adventure.GetUnlockedKeys();
    case Type::WinAreaBattles: return std::max(0, dungeon.adventure.GetBattleProgress());
    case Type::WinLastAreaBattle: return area ? CountBattles(*area).won : 0;
    case Type::FinishDungeon: {
      const int32_t all = CountSteps(dungeon, true);
      return all > 0 ? static_cast<float>(CountSteps(dungeon, false)) / static_cast<float>(all) * 100.0f : 100;
    }
    case Type::UnlockDungeon: return dungeon.location.GetUnlockedMapPieces();
    case Type::UpgradeWisp: return dungeon.wisps.Level();
    case Type::UpgradeCrystal: return dungeon.fountain.Level();
    case Type::Unknown: break;
  }
  return 0;
}

float Quest::GetFraction() const {
  const double goal = GetGoal();
  return goal > 0 ? static_cast<float>(std::clamp(GetProgress() / goal, 0.0, 1.0)) : 1;
}

// ---- texts

TextFill Quest::GetFill(bool isLong) const {
  TextFill fill;
  const DungeonArea* area = dungeon.FindArea(areaId);
  const std::string areaName = area ? area->Name() : std::string();
  switch (config.type) {
    case Type::UpgradeArea: fill.Set({areaName, std::to_string(ToInt(GetGoal()))}); break;
    case Type::UnlockArea: {
      const Adventure::Place key = dungeon.adventure.FindKey(config.keys);
      if (key) {
        fill.Set({areaName, key.path->GetPointName(key.point)});
      } else {
        fill.Set({areaName});
      }
      break;
    }
    case Type::WinAreaBattles:
      if (isLong) fill.Set(config.battles);
      break;
    case Type::WinLastAreaBattle: fill.Set({areaName}); break;
    case Type::FinishDungeon: fill.Set({dungeon.Name()}); break;
    case Type::UnlockDungeon: {
      const Dungeon* next = dungeon.location.Find(config.dungeonId);
      const std::string nextName = next ? next->Name() : std::string();
      if (isLong) {
        fill.Set({std::to_string(ToInt(GetGoal())), nextName});
      } else {
        fill.Set({nextName});
      }
      break;
    }
    case Type::UpgradeWisp:
    case Type::UpgradeCrystal: fill.Set(config.targetLevel); break;
    case Type::Unknown: break;
  }
  return fill;
}
std::string Quest::GetQuestText() const { return GetFill(false).Fill(kind.loca.LocalizedText()); }
std::string Quest::GetLongQuestText() const { return GetFill(true).Fill(kind.longLoca.LocalizedText()); }

QuestLink Quest::GetLink() const {
  switch (config.type) {
    case Type::UpgradeArea:
    case Type::WinLastAreaBattle: {
      const DungeonArea* area = dungeon.FindArea(areaId);
      return area && area->IsUnlocked() ? QuestLink{QuestLink::Screen::Area, areaId} : QuestLink();
    }
    case Type::FinishDungeon: {
      const auto open = std::ranges::find_if(
          dungeon.areas, [](const DungeonArea& area) { return area.BattleLevel() < area.MaxLevel(); });
      return open == dungeon.areas.end() ? QuestLink() : QuestLink{QuestLink::Screen::Area, open->Id()};
    }
    case Type::UpgradeWisp: return {QuestLink::Screen::Wisps, {}};
    case Type::UpgradeCrystal: return {QuestLink::Screen::Fountain, {}};
    case Type::UnlockArea:
    case Type::WinAreaBattles:
    case Type::UnlockDungeon: return {QuestLink::Screen::Adventure, {}};
    case Type::Unknown: break;
  }
  return {};
}

// ---- claims

bool Quest::IsClaimed() const { return dungeon.game.db.Live().statistics.quests.GetQuest(id).claimed; }

std::shared_ptr<const RewardsContainer> Quest::ClaimQuest() {
  if (!CanClaim()) return nullptr;
  auto rewards = std::make_shared<RewardsContainer>();
  if (kind.rewardConfig) *rewards = dungeon.game.CreateRewards(*kind.rewardConfig);
  const ClaimQuestRewardTransaction_v3 claim{
      .id = id, .trackingId = dungeon.location.Id() + "/" + dungeon.Id(), .rewards = rewards};
  if (!dungeon.game.db.ApplyTransaction(claim)) return nullptr;
  NotifyAll(QuestClaimedEvent{id});
  return rewards;
}

// ---- all of a dungeon

Quests::Quests(Dungeon& dungeon) : dungeon_(dungeon) {
  if (!dungeon.config.quests) return;
  const ProgressionQuestConfig& kinds = dungeon.game.Section<ProgressionQuestConfig>();
  for (const ProgressionQuest& quest : dungeon.config.quests->questList) {
    const ProgressionQuestConfig::Entry* kind = kinds.GetConfig(quest.type);
    if (!kind) Logger("Quests").Error("Nothing describes quests of the kind " + std::string(NameOf(quest.type)));
    if (kind && !kind->disable) all.emplace_back(dungeon, quest, *kind);
  }
}

int32_t Quests::ClaimedCount() const {
  return claimed_.Get(dungeon_.game,
                      [this] { return static_cast<int32_t>(std::ranges::count_if(all, &Quest::IsClaimed)); });
}

std::vector<Quest*> Quests::GetActiveQuests(size_t count) {
  std::vector<Quest*> open;
  for (Quest& quest : all) {
    if (!quest.IsClaimed()) open.push_back(&quest);
  }
  std::vector<Quest*> active;
  for (Quest* quest : open) {
    if (active.size() == count) return active;
    if (std::ranges::any_of(active, [&](const Quest* shown) { return shown->areaId == quest->areaId; })) {
      LogPlain(LogSeverity::Info, quest->id + " SKIPPED");
    } else {
      active.push_back(quest);
    }
  }
  for (Quest* quest : open) {
    if (active.size() == count) break;
    if (std::ranges::count(active, quest) == 0) active.push_back(quest);
  }
  return active;
}

}  // namespace morvane::rules
