#include "rules/dungeon/balancing_bot.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <limits>

#include "foundation/base/log.h"
#include "foundation/text/number_format.h"
#include "foundation/text/time_format.h"
#include "gamestate/transactions/dungeon.h"
#include "rules/dungeon/cheat_state.h"
#include "rules/dungeon/game_rules.h"
#include "rules/dungeon/progress/battles.h"

namespace morvane::rules {

void CSVUtil::Log(const std::string& column, const std::string& value) {
  auto found = std::ranges::find(columns_, column, &Column::name);
  if (found == columns_.end()) found = columns_.insert(found, {column, {}});
  found->values.push_back(value);
}
std::string CSVUtil::ToText() const {
  std::string text;
  for (const Column& column : columns_) text += column.name + ";";
  text += "\n";
  for (size_t row = 0; !columns_.empty() && row < columns_.front().values.size(); ++row) {
    for (const Column& column : columns_) text += (row < column.values.size() ? column.values[row] : "") + ";";
    text += "\n";
  }
  return text;
}

namespace {

constexpr double kNever = std::numeric_limits<double>::infinity();
constexpr double kWait = 0.5;  // minutes
const Logger kLog("DungeonBot");

// Every upgrade is stored at once.
struct BotMode {
  BotMode() { Set(true); }
  ~BotMode() { Set(false); }
  static void Set(bool on) {
    if (CheatState* cheats = CheatState::Instance()) cheats->botMode = on;
  }
};

class DungeonBot {
 public:
  DungeonBot(Dungeon& dungeon, const BotSettings& settings) : dungeon_(dungeon), settings_(settings) {}

  BotReport Run() {
    const BotMode botMode;
    dungeon_.AddCash(dungeon_.config.startingCash);
    int32_t keys = 0;
    int32_t mapPieces = 0;
    for (bool goesOn = true; goesOn && !IsDone();) {
      goesOn = Next();
      LogCount("Key", dungeon_.adventure.GetUnlockedKeys(), keys);
      LogCount("Map", dungeon_.adventure.GetUnlockedMapPieces(), mapPieces);
      LogStep();
    }
    report_.isDeadlock = !IsDone();
    report_.milestones += When() + (Is100Percent() ? "100%\n" : report_.isDeadlock ? "DEADLOCK\n" : "DONE\n");
    kLog.Warn(report_.milestones);
    return std::move(report_);
  }

 private:
  struct Action {
    std::string name;
    double minutes;  // until it has paid off; `kNever` when it helps nothing now
    bool isPossible;
    std::function<void()> act;
  };

  bool IsDone() const {
    const bool hasMap = dungeon_.adventure.GetUnlockedMapPieces() == dungeon_.adventure.config.GetTotalMapPieces();
    return hasMap && (!settings_.do100Percent || Is100Percent());
  }
  bool Is100Percent() const { return dungeon_.wisps.IsMaxed() && dungeon_.fountain.IsMaxed() && AllBattlesAreWon(); }
  bool AllBattlesAreWon() const {
    return std::ranges::all_of(dungeon_.areas, [](const DungeonArea& a) { return a.BattleLevel() >= a.MaxLevel(); });
  }

  // Takes what pays off soonest, or waits until the player can afford it. False when there is nothing left to do.
  bool Next() {
    cashBefore_ = dungeon_.Cash();
    if (IsDeadlock()) return false;
    if (TakeBreak()) return true;
    const std::vector<Action> actions = FindActions();
    const Action* best = nullptr;
    bool anyHelps = false;
    for (const Action& action : actions) {
      anyHelps = anyHelps || action.minutes < kNever;
      if (action.isPossible && (!best || action.minutes < best->minutes)) best = &action;
    }
    if (best && (best->minutes < kNever || !anyHelps)) {
      action_ = best->name;
      best->act();
      waited_ = 0;
      return true;
    }
    action_ = "WaitAction";
    waited_ += kWait;
    report_.minutes += kWait;
    Earn(dungeon_.GetIdleRewardPerMinute() * kWait);
    return !actions.empty() && waited_ <= settings_.maxWaitTime;
  }

  bool TakeBreak() {
    if (!settings_.doSessions || report_.sessions >= ToInt(report_.minutes / settings_.sessionInterval)) return false;
    action_ = "SessionWaitAction";
    ++report_.sessions;
    Earn(dungeon_.GetOfflineRewardPerMinute() * settings_.sessionWait *
         dungeon_.game.Section<GlobalConfig>().offlineCashMultiplier);
    return true;
  }

  // The slowest stage cannot get any faster.
  bool IsDeadlock() {
    const IncomeRates& rates = dungeon_.GetRates();
    const BottleneckType slowest = rates.GetBottleneckType();
    if (rates.GetEfficiency(slowest) >= settings_.efficiencyForDeadlock) return false;
    const bool isMaxed = slowest == BottleneckType::Battles ? AllBattlesAreWon()
                         : slowest == BottleneckType::Wisps ? dungeon_.wisps.IsMaxed()
                                                            : dungeon_.fountain.IsMaxed();
    if (isMaxed) action_ = "DEADLOCK_" + std::string(NameOf(slowest));
    return isMaxed;
  }

  std::vector<Action> FindActions() {
    std::vector<Action> actions;
    if (const Adventure::Place next = dungeon_.adventure.FindNextPoint();
        next && next.path->IsUnlocked() && next.path->CanTriggerFight()) {
      AddBattle(actions, next.path->config.pathId,
                [next] { return PrepareAdventureFight(*next.path, next.point, true); });
    }
    for (DungeonArea& area : dungeon_.areas) {
      if (!area.IsUnlocked()) break;
      if (area.HasFight()) {
        AddBattle(actions, area.Id(), [&area] { return PrepareMilestoneFight(area, true); });
      } else {
        AddUpgrades(actions, area);
      }
    }
    AddBuilding(actions, "fountain", dungeon_.fountain, BottleneckType::Crystal,
                [this](int32_t level) { return dungeon_.fountain.GetConversionAmountPerMinute(level, 1); });
    AddBuilding(actions, "wisps", dungeon_.wisps, BottleneckType::Wisps, [this](int32_t level) {
      return dungeon_.wisps.config.GetSingleWispCarryPerMinute(level) * dungeon_.wisps.GetCount();
    });
    return actions;
  }

  template <class Prepare>
  void AddBattle(std::vector<Action>& actions, const std::string& where, Prepare prepare) {
    actions.push_back({"battle_" + where, 0, true, [this, prepare] {
                         const BattleRef battle = prepare();
                         if (battle && battle->OnWon()) ++report_.battles;
                       }});
  }

  // One step further, and the same step seen as a part of the way to the next milestone.
  void AddUpgrades(std::vector<Action>& actions, DungeonArea& area) {
    if (area.IsMaxed()) return;
    const int32_t level = area.Level();
    const int32_t battle = area.BattleLevel();
    const int32_t milestone = area.Milestones().GetNextMilestone(level);
    const auto perMinute = [&area](int32_t l, int32_t b) {
      return area.GetIncomePerInterval(l, b) * 60 / area.GetIntervalInSeconds();
    };
    const bool helps = dungeon_.GetRates().GetBottleneckType() == BottleneckType::Battles ||
                       (dungeon_.fountain.IsMaxed() && dungeon_.wisps.IsMaxed());
    const auto add = [&](const char* name, double cost, double gain) {
      actions.push_back({name + area.Id(), helps ? PaysOffIn(cost, gain) : kNever, area.CanUpgrade(), Upgrade(area)});
    };
    add("upgrade_", area.GetCost(level + 1), perMinute(level + 1, battle) - perMinute(level, battle));
    add("V2_upgrade_", area.GetAccumulatedCost(milestone) - area.GetAccumulatedCost(level),
        perMinute(milestone, milestone) - perMinute(level, battle));
  }

  template <class PerMinute>
  void AddBuilding(std::vector<Action>& actions, const char* name, Upgradable& building, BottleneckType stage,
                   PerMinute perMinute) {
    if (building.IsMaxed()) return;
    const int32_t level = building.Level();
    double minutes = dungeon_.AreAllAreasMaxed() ? 120 : kNever;
    if (dungeon_.GetRates().GetBottleneckType() == stage) {
      minutes = PaysOffIn(building.GetCost(level + 1), perMinute(level + 1) - perMinute(level));
    }
    actions.push_back({std::string("upgrade_") + name, minutes, building.CanUpgrade(), Upgrade(building)});
  }

  std::function<void()> Upgrade(Upgradable& what) {
    return [this, &what] { report_.upgrades += what.TriggerUpgrade(); };
  }

  double PaysOffIn(double cost, double gain) const {
    const double missing = cost - dungeon_.Cash();
    const double wait = missing > 0 ? missing / dungeon_.GetIdleRewardPerMinute() : 0;
    if (gain <= 0) {
      kLog.Error("An upgrade brings nothing! Max level too high?");
      gain = 1;
    }
    return wait + cost / gain;
  }

  void Earn(double cash) {
    dungeon_.AddCash(cash);
    const DungeonAutoSaveTransaction save{.locationId = dungeon_.location.Id(),
                                          .dungeonId = dungeon_.Id(),
                                          .balance = dungeon_.Balance(),
                                          .time = ToUnixtime(dungeon_.game.clock.UtcNow())};
    if (!dungeon_.StoreBalance(save)) kLog.Error("Could not be stored");
  }

  std::string When() const {
    return "S" + std::to_string(report_.sessions) + " " +
           TimespanToShortFormattedString(TimeSpan::FromMinutes(report_.minutes), 2) + " ";
  }
  void LogCount(const char* what, int32_t now, int32_t& before) {
    if (now == before) return;
    before = now;
    report_.milestones += When() + std::to_string(now) + " " + what + "\n";
  }
  void LogStep() {
    const auto number = [](double value) { return ToFormattedString(value, true, true); };
    const auto of = [](int32_t now, int32_t all, const char* what) {
      return std::to_string(now) + "/" + std::to_string(all) + what;
    };
    const Adventure& adventure = dungeon_.adventure;
    CSVUtil& table = report_.steps;
    table.Log("Time(min)", fmt::format("{}", report_.minutes));
    table.Log("Action", action_);
    table.Log("Cash(FORMATTED)", number(dungeon_.Cash()));
    table.Log("CashDelta", number(dungeon_.Cash() - cashBefore_));
    table.Log("Income(/min)(FORMATTED)", number(dungeon_.GetIdleRewardPerMinute()));
    table.Log("Upgrades(Total)", std::to_string(report_.upgrades));
    table.Log("Battles(Total)", std::to_string(report_.battles));
    table.Log("Keys", of(adventure.GetUnlockedKeys(), adventure.config.GetTotalKeys(), " Keys"));
    table.Log("MapPieces", of(adventure.GetUnlockedMapPieces(), adventure.config.GetTotalMapPieces(), " MapPieces"));
    table.Log("WispLevel", std::to_string(dungeon_.wisps.Level()));
    table.Log("CrystalLevel", std::to_string(dungeon_.fountain.Level()));
    for (const DungeonArea& area : dungeon_.areas) {
      table.Log(area.Id() + "(Level)", std::to_string(area.IsUnlocked() ? area.Level() : 0));
    }
  }

  Dungeon& dungeon_;
  const BotSettings& settings_;
  BotReport report_;
  std::string action_;
  double cashBefore_ = 0;
  double waited_ = 0;
};

}  // namespace

BotReport RunBot(Dungeon& dungeon, const BotSettings& settings) { return DungeonBot(dungeon, settings).Run(); }

}  // namespace morvane::rules
