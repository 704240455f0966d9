/*
 * Drives a Game without a person: Play repeats Act until the asked minutes are used up, and Act
 * does the first thing that succeeds, from summoning down to upgrading a dungeon. Each deed pays
 * for itself through Spend, which moves the manual clock and credits idle cash, so time, income
 * and progress stay in step. Battles are really simulated, in two formations that are copied once
 * and filled anew for each fight. A lost battle is remembered with the team's power, which decides
 * when it is tried again.
 */
#include "simulated_player.h"

#include <algorithm>

#include "foundation/number_format.h"
#include "gamestate/transactions/heroes.h"
#include "rules/battle/actions/attack_action.h"
#include "rules/heroes/fusing/hero_fusing_maker.h"
#include "rules/heroes/gear/gear_equip.h"
#include "rules/heroes/gear/gear_upgrades.h"
#include "rules/heroes/roster/hero_leveling.h"
#include "rules/heroes/summon/summoning.h"
#include "views/battle/director.h"
#include "views/battle/handover.h"

namespace morvane::app {

static TeamFormation& CopyPlaces(Game& game, const char* name, SceneObject& stage) {
  return *game.engine.templates.Copy(*game.content.FindTemplate(name), stage).Get<TeamFormation>();
}

// stage_ must exist before the two formations are copied into it; the order of declaration in the
// class sees to that.
SimulatedPlayer::SimulatedPlayer(Game& game, ManualClock& clock)
    : game_(game),
      clock_(clock),
      began_(clock.UtcNow()),
      stage_(game.engine.world.Create(game.engine.world.ActiveScene(), "stage", [](SceneObject&) {})),
      places_(CopyPlaces(game, "hero_places", stage_)),
      enemyPlaces_(CopyPlaces(game, "enemy_places", stage_)) {}

// ---- time

void SimulatedPlayer::Spend(double seconds) {
  // The clock runs on during Leave as well, but played grows only here, so it leaves out the
  // absences.
  clock_.Advance(seconds);
  played += seconds / 60;
  for (Dungeon& dungeon : Location().dungeons) {
    if (dungeon.IsUnlocked()) dungeon.AddCash(dungeon.GetIdleRewardPerMinute() * seconds / 60);
  }
}

void SimulatedPlayer::Leave(double hours) {
  clock_.Advance(hours * 3600);
  // A battle is retried from 1.05 times the power that lost it. With an unchanged team, one
  // absence leaves 1.05 * 0.97 = 1.02, still too much; a second one leaves 0.99, and he tries
  // again.
  for (auto& [fight, power] : lostWith_) power *= 0.97;  // and tries again
  // The clock moves by the whole absence, but the pay stops at the cap: if that is 120 minutes, 8
  // hours away pay 120 minutes and not 480.
  const double paid = std::min(hours * 60, game_.rules->dungeons.GetMaxOfflineEarnings().TotalMinutes());
  for (Dungeon& dungeon : Location().dungeons) {
    if (dungeon.IsUnlocked()) dungeon.AddCash(dungeon.GetOfflineRewardPerMinute() * paid);
  }
}

// Each successful Act spends at least 2 seconds and each idle round 5, so the loop comes to an
// end. The last deed may run past it, since no battle is cut short.
void SimulatedPlayer::Play(double minutes) {
  const double end = played + minutes;
  wait_ = 0;
  while (played < end) {
    if (Act()) {
      wait_ = 0;
    } else {
      Spend(5);
      bored += 5. / 60;
      longestWait = std::max(longestWait, wait_ += 5. / 60);
    }
    NoteProgress();
  }
}

void SimulatedPlayer::Note(const std::string& what) {
  const TimeSpan since = clock_.UtcNow() - began_;
  char when[64];
  std::snprintf(when, sizeof(when), "%3.1f d  %6.1f m  ", since.TotalDays(), played);
  diary += when + what + "\n";
}

void SimulatedPlayer::NoteProgress() {
  // known_ starts at 0 and holds the highest value so far, so only a new high is written. Heroes
  // going 3, 5, 4, 5 give two lines, for 3 and for 5.
  const auto note = [this](const std::string& what, int now) {
    int& known = known_[what];
    if (now > known) Note(std::to_string(now) + " " + what);
    known = std::max(known, now);
  };
  note("heroes", static_cast<int>(Heroes().GetAvailableHeroes().size()));
  for (Dungeon& dungeon : Location().dungeons) {
    if (!dungeon.IsUnlocked()) continue;
    note("keys in " + dungeon.Id(), dungeon.adventure.GetUnlockedKeys());
    note("quests in " + dungeon.Id(), dungeon.quests.ClaimedCount());
  }
  note("map pieces", Location().GetUnlockedMapPieces());
}

void SimulatedPlayer::Summary() {
  std::string text = "team";
  for (const HeroRef& hero : Team()) text += " " + hero->heroId + std::to_string(hero->level);
  const auto& wallet = game_.database.Live().inventory.currencies;
  text += " xp " + ToFormattedString(wallet.GetCurrency(InventoryCurrencyType::XP), false, false) + " valor " +
          ToFormattedString(wallet.GetCurrency(InventoryCurrencyType::Valor), false, false) + " gold " +
          std::to_string(wallet.GetItem(InventoryItemType::Gold)) + " material " +
          std::to_string(wallet.GetItem(InventoryItemType::UpgradeMaterial)) + " gems " +
          std::to_string(wallet.GetHardCurrency(HardCurrencyType::Gems));
  Note(text);
  for (Dungeon& dungeon : Location().dungeons) {
    if (!dungeon.IsUnlocked()) continue;
    text = "  " + dungeon.Id() + " stars " + std::to_string(dungeon.adventure.GetStarCount()) + " cash " +
           ToFormattedString(dungeon.Cash(), false, false) + " income " +
           ToFormattedString(dungeon.GetIdleRewardPerMinute(), false, false) + "/min wisps " +
           std::to_string(dungeon.wisps.Level()) + " fountain " + std::to_string(dungeon.fountain.Level()) + " areas";
    // Level, then stage, which the game counts from 0 and the diary from 1: level 25 in stage 2
    // reads 25/3.
    for (DungeonArea& area : dungeon.areas) {
      if (area.IsUnlocked()) text += " " + std::to_string(area.Level()) + "/" + std::to_string(area.Stage() + 1);
    }
    const Adventure::Place next = dungeon.adventure.FindNextPoint();
    if (next) text += " next battle at " + std::to_string(next.path->config.battleConfig[static_cast<size_t>(next.point)].starRequirement) + " stars";
    diary += text + "\n";
  }
}

// ---- what to do next

bool SimulatedPlayer::Act() {
  // The order is the priority, and || stops at the first success, so one call does at most one
  // deed.
  if (Summon() || Fuse() || ImproveTeam() || Shop() || TravelOn()) return true;
  // From the back, so the last unlocked dungeon is served first and the earlier ones only when it
  // has nothing to do.
  for (auto dungeon = Location().dungeons.rbegin(); dungeon != Location().dungeons.rend(); ++dungeon) {
    if (!dungeon->IsUnlocked()) continue;
    if (TakeRewards(*dungeon) || TryFight(*dungeon) || Upgrade(*dungeon)) return true;
  }
  return false;
}

bool SimulatedPlayer::TakeRewards(Dungeon& dungeon) {
  for (Quest* quest : dungeon.quests.GetActiveQuests(3)) {
    if (!quest->CanClaim() || !quest->ClaimQuest()) continue;
    Spend(5);
    return true;
  }
  for (AdventurePath& path : dungeon.adventure.paths) {
    for (int32_t i = 0; i < path.config.GetBattleCount(); ++i) {
      if (path.CanClaimChest(i) != AdventurePath::TreasureCollectResults::OK) continue;
      path.TriggerTreasureCollect(i);
      Spend(5);
      return true;
    }
  }
  return false;
}

bool SimulatedPlayer::TravelOn() {
  Dungeon* next = game_.rules->dungeons.GetDungeonToUnlock();
  if (!next || !next->TriggerUnlock()) return false;
  next->AddCash(0);
  Note("opens " + next->Id());
  Spend(15);
  return true;
}

bool SimulatedPlayer::Summon() {
  const SummoningConfig& config = game_.rules->dungeons.Section<SummoningConfig>();
  const GameDatabase& db = game_.database.Live();
  // Gems are touched only when no summon by scroll comes about.
  for (const SummonType type : {SummonType::Scroll, SummonType::Gems}) {
    if (!CanSummonX1(db, *config.defaultPoolConfig, type)) continue;
    const HeroRef hero = SummonHeroX1(Heroes(), *config.defaultPoolConfig, type, game_.random);
    if (!hero) continue;
    if (hero->rarity != Rarity::Common) Note("summons " + hero->heroId);
    Spend(10);
    return true;
  }
  return false;
}

// Who fights comes first; then those who will be given away for them one day.
bool SimulatedPlayer::Fuse() {
  const HeroList team = Team();
  const auto isInTeam = [&team](const HeroRef& hero) { return std::ranges::count(team, hero) > 0; };
  HeroList targets = Heroes().GetFusingOrderHeroList().first;
  std::ranges::stable_partition(targets, isInTeam);
  for (const HeroRef& target : targets) {
    // A fresh maker for each target, so that heroes picked for one that was not ready do not stay
    // selected.
    HeroFusingMaker maker(Heroes());
    maker.SelectHeroToUpgrade(target);
    HeroList others = Heroes().GetOrderedHeroList();
    std::ranges::reverse(others);
    for (const HeroRef& other : others) {
      // No member of the team is offered, even if that leaves the target short.
      if (!isInTeam(other)) maker.SelectHeroToSacrifice(other);
    }
    if (!maker.IsReadyToFuse() || !maker.ApplyFuse()) continue;
    Note("fuses " + target->heroId);
    Spend(15);
    return true;
  }
  return false;
}

// Equips, then levels who is behind the others.
bool SimulatedPlayer::ImproveTeam() {
  GearManager& gear = game_.rules->gear;
  HeroList team = Team();
  for (const HeroRef& hero : team) {
    if (HasAvailableItemForAnySlot(gear, *hero) && AutoEquip(gear, *hero)) return Spend(5), true;
  }
  // With SLOPPY set in the environment, levels and gear upgrades are spread over the eight
  // strongest heroes instead of five. Equipping and fighting keep to Team().
  if (getenv("SLOPPY")) team = Heroes().GetAvailableHeroes(), std::ranges::stable_sort(team, std::greater(), [this](const HeroRef& hero) { return Heroes().GetPower(*hero); }), team.resize(std::min<size_t>(team.size(), 8));
  std::ranges::sort(team, {}, [](const HeroRef& hero) { return hero->level; });
  for (const HeroRef& hero : team) {
    if (UpgradeHero(Heroes(), *hero)) return Spend(2), true;
  }
  // Reached only when no hero could be leveled, so levels go before gear.
  for (const HeroRef& hero : team) {
    for (const GearRef& item : gear.GetGear(*hero)) {
      if (TriggerUpgradeGear(gear, *item) == UpgradeResults::OK) return Spend(2), true;
    }
  }
  return false;
}

// Buys what gold can pay.
bool SimulatedPlayer::Shop() {
  GearShopManager& shop = game_.rules->gearShop;
  shop.UpdateShopStock();
  for (const GearShopEntryRef& entry : shop.ShopEntries()) {
    // Anything with a hard currency in its price is passed over, which leaves the gems to Summon.
    if (entry->purchaseCount > 0 || !entry->costs.hardCurrencyCosts.empty() || !shop.CanPurchaseItem(*entry)) continue;
    if (!shop.TriggerPurchaseEntry(*entry)) continue;
    Spend(5);
    return true;
  }
  return false;
}

// ---- battles

HeroList SimulatedPlayer::Team() const {
  // Worked out anew at each call, so a new hero or level counts at once. The team may have fewer
  // than five members, or none.
  HeroList heroes = Heroes().GetAvailableHeroes();
  std::ranges::stable_sort(heroes, std::greater(), [this](const HeroRef& hero) { return Heroes().GetPower(*hero); });
  if (heroes.size() > 5) heroes.resize(5);
  return heroes;
}

double SimulatedPlayer::PowerOf(const HeroList& team) const {
  double power = 0;
  for (const HeroRef& hero : team) power += Heroes().GetPower(*hero);
  return power;
}

std::vector<SimulatedPlayer::Fight> SimulatedPlayer::FindFights(Dungeon& dungeon) const {
  std::vector<Fight> fights;
  for (AdventurePath& path : dungeon.adventure.paths) {
    if (!path.IsUnlocked() || !path.CanTriggerFight()) continue;
    const int32_t point = path.Progress();
    // point is captured by value and path by reference, so a Fight must not outlive the paths of
    // its dungeon. Paths go in before areas, and TryFight takes the first fight that suits.
    fights.push_back({dungeon.Id() + " " + path.config.pathId + " " + path.GetPointName(point),
                      [&path, point] { return PrepareAdventureFight(path, point, false); }, path.GetBattleWaves(point)});
  }
  for (DungeonArea& area : dungeon.areas) {
    if (!area.IsUnlocked() || !area.HasFight()) continue;
    fights.push_back({dungeon.Id() + " " + area.Id() + " " + area.StageName(),
                      [&area] { return PrepareMilestoneFight(area, false); }, area.GetMilestoneWaves(area.NextBattle())});
  }
  return fights;
}

// He compares the strengths that he is shown, and comes back to a lost battle when he has become stronger.
bool SimulatedPlayer::TryFight(Dungeon& dungeon) {
  const double own = PowerOf(Team());
  for (const Fight& fight : FindFights(dungeon)) {
    // The first wave stands for the whole battle, so there must be at least one.
    const double enemies = GetPower(fight.waves.front(), Heroes().battleTables);
    const auto lostWith = lostWith_.find(fight.name);
    // Against 1000 he fights from 800 on. If he has lost there with 900, he also needs 945, or
    // less once absences have lowered the record.
    if (own < 0.8 * enemies || (lostWith != lostWith_.end() && own < 1.05 * lostWith->second)) continue;
    const std::optional<ProgressBattle> battle = fight.prepare();
    double seconds = 0;
    const bool isWon = battle && Win(battle->waves, seconds);
    Spend(15 + seconds);
    char facts[96];
    std::snprintf(facts, sizeof(facts), " (%.0f against %.0f, %.0f s)", own, enemies, seconds);
    // A battle that could not be prepared, or whose OnWon fails, goes down as a loss too, and the
    // record then keeps him from repeating it at once.
    if (isWon && battle->OnWon(game_.database)) {
      ++won;
      lostWith_.erase(fight.name);
      Note("wins " + fight.name + facts);
    } else {
      ++lost;
      lostWith_[fight.name] = own;
      Note("LOSES " + fight.name + facts);
    }
    return true;
  }
  return false;
}

// seconds is set to the length of the fight. The clock does not move here; TryFight spends the
// time afterwards.
bool SimulatedPlayer::Win(const Waves& waves, double& seconds) {
  const BattleTables& tables = Heroes().battleTables;
  BattleDirector director(tables);
  for (const EncounterFormation& wave : waves) {
    BattleDirector::Wave enemies = CreateBattleEntities(wave, tables);
    for (size_t i = 0; i < enemies.size(); ++i) {
      enemyPlaces_.SetHero(enemies[i], static_cast<int32_t>(i));
      if (enemies[i]) enemies[i]->teamId = kEnemyTeam;
    }
    director.AddWave(enemies);
  }
  HeroList team = Team();
  // false sorts before true, so a range of up to 3 stands in front. The sort is stable and keeps
  // each group ordered by power: ranges 6, 1, 2 become 1, 2, 6.
  std::ranges::stable_sort(team, std::less(), [this](const HeroRef& hero) {
    return Heroes().GetType(*hero)->defaultAttack->range > 3;  // melee in front
  });
  // Goes over all slots and not just the team, because places_ is reused and a smaller team would
  // otherwise leave heroes of the last battle standing.
  for (int32_t i = 0; i < places_.SlotCount(); ++i) {
    const auto index = static_cast<size_t>(i);
    places_.SetHero(index < team.size() ? std::make_shared<BattleEntity>(*Heroes().GetType(*team[index]), *team[index], tables)
                                        : nullptr,
                    i);
  }
  const auto& durations = game_.rules->dungeons.Section<BattleDirectorConfig>();
  director.SetTimeLimit(static_cast<float>(
      (director.IsBossBattle() ? durations.bossBattleDuration : durations.waveBattleDuration).Timespan().TotalSeconds()));
  director.CreateSimulation(-1, places_.BattleEntities(), {}).isAutoBattle = true;
  std::optional<BattleDirector::Finished> end;
  // Connected before Start, so that an end reported right away is not missed. The handler writes
  // to a local variable, so the connection must not outlive this call.
  const Connection finished = director.BattleFinished.Connect([&end](BattleDirector::Finished how) { end = how; });
  director.Start();
  // Simulated time in steps of 0.05 s: 200 updates make a fight of 10 seconds. Only BattleFinished
  // ends the loop, and any result but Team0 counts as a loss.
  for (seconds = 0; !end; seconds += 0.05) director.Update(0.05f);
  return *end == BattleDirector::Finished::Team0;
}

// ---- cash

// Raises the slowest of the three, and everything that has become cheap: milestones are stars.
bool SimulatedPlayer::Upgrade(Dungeon& dungeon) {
  const BottleneckType slowest = dungeon.GetRates().GetBottleneckType();
  Upgradable* best = nullptr;
  double bestCost = 0;
  // Keeps the candidate with the least cost per gain. Those that are not the slowest count
  // eightfold and may take no more than a quarter of the cash. With 1000 in cash and a gain of 10,
  // an upgrade for 200 elsewhere scores 160, while one for 900 at the slowest scores 90 and wins.
  const auto consider = [&](Upgradable& what, bool isSlowest, double gain) {
    if (!what.CanUpgrade()) return;
    const double cost = what.GetCost(what.Level()) / gain * (isSlowest ? 1 : 8);
    if (!isSlowest && what.GetCost(what.Level()) > dungeon.Cash() / 4) return;
    if (!best || cost < bestCost) best = &what, bestCost = cost;
  };
  for (DungeonArea& area : dungeon.areas) {
    // An area's gain is its average income per level: 300 a minute at level 30 count as 10.
    if (area.IsUnlocked()) consider(area, slowest == BottleneckType::Battles, area.GetIncomePerMinute() / area.Level());
  }
  const double income = dungeon.GetRates().battles / 10;
  consider(dungeon.wisps, slowest == BottleneckType::Wisps, income);
  consider(dungeon.fountain, slowest == BottleneckType::Crystal, income);
  if (!best) return false;
  // Up to ten levels for the same 3 seconds. ForceApply comes once after all taps, and if it fails
  // no time is spent.
  for (int taps = 0; taps < 10 && best->CanUpgrade(); ++taps) best->TriggerUpgrade();
  if (!best->ForceApply()) return false;
  Spend(3);
  return true;
}

}  // namespace morvane::app
