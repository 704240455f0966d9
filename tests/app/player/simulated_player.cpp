#include "simulated_player.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

#include "explorer.h"
#include "foundation/text/number_format.h"
#include "foundation/time/manual_clock.h"
#include "rules/battle/actions/attack_action.h"
#include "rules/heroes/fusing/hero_fusing_maker.h"
#include "rules/heroes/gear/gear_equip.h"
#include "rules/heroes/gear/gear_upgrades.h"
#include "rules/heroes/roster/hero_leveling.h"
#include "rules/modes/labyrinth/shop/labyrinth_shop.h"
#include "rules/modes/village/hunt/hunt.h"
#include "rules/modes/village/siege/siege.h"
#include "rules/shop/videos/bubble_rewards.h"
#include "rules/shop/videos/daily_gems.h"
#include "rules/shop/videos/video_boosts.h"
#include "views/battle/launcher.h"
#include "views/battle/scene/director.h"

namespace morvane::app {

static constexpr double kVideoSeconds = 8;  // with the taps around it

static TeamFormation& CopyPlaces(Game& game, const char* name) {
  return *game.engine.templates.Copy(*game.content.FindTemplate(name), game.engine.world.ActiveScene())
              .Get<TeamFormation>();
}

SimulatedPlayer::SimulatedPlayer(Game& game, ManualClock& clock, bool watchesVideos)
    : game_(game),
      clock_(clock),
      began_(clock.UtcNow()),
      watchesVideos_(watchesVideos),
      places_(CopyPlaces(game, "hero_places")),
      enemyPlaces_(CopyPlaces(game, "enemy_places")) {
  using enum AdBubbleType;
  for (const auto& kinds : {std::vector{Cash}, {XP, Valor}, {FastBattle, MoreWisps, FastConversion}}) {
    bubbles_.emplace_back(*game.rules, game.adSchedules, kinds);
  }
}

// ---- time

void SimulatedPlayer::Play(double minutes) {
  double wait = 0;
  for (const double end = played_ + minutes; played_ < end;) {
    if (Act()) {
      wait = 0;
      continue;
    }
    Spend(5);
    longestWait = std::max(longestWait, wait += 5. / 60);
  }
  NoteState();
}

void SimulatedPlayer::PlayDay() {
  Explore();
  for (int visit = 0; visit < 4; ++visit) {
    Leave(6);
    Play(10);
  }
}

// A video doubles what the time away has earned.
void SimulatedPlayer::Leave(double hours) {
  BoostManager& boosts = game_.rules->boosts;
  const double paid = std::min(hours * 60, game_.rules->GetMaxOfflineEarnings().TotalMinutes());
  const double boosted = std::min(paid, boosts.GetDuration(GlobalBoostType::Boost_Cash).TotalMinutes());
  const double minutes = paid + boosted * (boosts.GetBoost(GlobalBoostType::Boost_Cash) - 1);
  clock_.Advance(hours * 3600);
  boosts.session.Update(static_cast<float>(hours * 3600));
  for (Dungeon& dungeon : Location().dungeons) {
    if (dungeon.IsUnlocked()) dungeon.AddCash((watchesVideos_ ? 2 : 1) * minutes * dungeon.GetOfflineRewardPerMinute());
  }
  if (watchesVideos_) Spend(kVideoSeconds);
  for (auto& [fight, power] : lostWith_) power *= 0.97;  // after a while he tries again
}

void SimulatedPlayer::Spend(double seconds) {
  clock_.Advance(seconds);
  played_ += seconds / 60;
  game_.rules->boosts.session.Update(static_cast<float>(seconds));
  for (Dungeon& dungeon : Location().dungeons) {
    if (dungeon.IsUnlocked()) dungeon.AddCash(dungeon.GetIdleRewardPerMinute() * seconds / 60);
  }
}

// ---- the diary

void SimulatedPlayer::Note(const std::string& what) {
  diary += fmt::format("{:4.1f} d {:5.0f} m  {}\n", Day(), played_, what);
}

void SimulatedPlayer::Use(const std::string& what) {
  ++uses[what];
  Note("uses " + what);
}

void SimulatedPlayer::NoteState() {
  std::string team = "his team:";
  for (const HeroRef& hero : Team()) team += fmt::format(" {} {}", hero->heroId, hero->level);
  Note(fmt::format("{} (strength {:.0f})", team, Strength()));
  for (Dungeon& dungeon : Location().dungeons) {
    if (!dungeon.IsUnlocked()) continue;
    std::string state = fmt::format(
        "{}: {} stars, {} a minute, wisps {}, fountain {}, areas", dungeon.Id(), dungeon.adventure.GetStarCount(),
        ToFormattedString(dungeon.GetIdleRewardPerMinute()), dungeon.wisps.Level(), dungeon.fountain.Level());
    for (DungeonArea& area : dungeon.areas) {
      if (area.IsUnlocked()) state += fmt::format(" {}", area.Level());
    }
    Note(state);
  }
}

// ---- heroes

bool SimulatedPlayer::Act() {
  if (watchesVideos_ && (TakeFreeGems() || VisitShrines() || AnswerBubble())) return true;
  if (CollectXp() || BuyInLabyrinthShop()) return true;
  if (Summon(SummonType::Scroll) || Summon(SummonType::HeroDust)) return true;
  if (Fuse() || ImproveTeam() || TrainSuccessor() || BuyGear() || TravelOn()) return true;
  if (SpendGems() || DismissCommons() || DismantleSpares()) return true;
  const auto hasWork = [this](Dungeon& dungeon) {
    return dungeon.IsUnlocked() && (TakeRewards(dungeon) || TryFight(dungeon) || Upgrade(dungeon));
  };
  return std::ranges::any_of(Location().dungeons | std::views::reverse, hasWork) || DefendVillage() || GoHunting();
}

HeroList SimulatedPlayer::Team() const {
  HeroList heroes = Heroes().GetAvailableHeroes();
  std::ranges::stable_sort(heroes, std::greater(), [this](const HeroRef& hero) { return Heroes().GetPower(*hero); });
  heroes.resize(std::min<size_t>(heroes.size(), 5));
  return heroes;
}

double SimulatedPlayer::PowerOf(const HeroList& team) const {
  double power = 0;
  for (const HeroRef& hero : team) power += Heroes().GetPower(*hero);
  return power;
}

bool SimulatedPlayer::Summon(SummonType price) {
  const auto& pools = game_.rules->Section<SummoningConfig>();
  const SummoningPoolConfig& pool =
      price == SummonType::HeroDust ? *pools.dustSummoningConfigs.front() : *pools.defaultPoolConfig;
  if (!CanSummonX1(game_.database.Live(), pool, price)) return false;
  const HeroRef hero = SummonHeroX1(Heroes(), pool, price, game_.random);
  if (!hero) return false;
  Note("summons " + hero->heroId);
  Spend(10);
  return true;
}

// Heroes of the team come first; then those who will be given away for them one day.
bool SimulatedPlayer::Fuse() {
  const HeroList team = Team();
  const auto isInTeam = [&team](const HeroRef& hero) { return std::ranges::count(team, hero) > 0; };
  HeroList targets = Heroes().GetFusingOrderHeroList().first;
  std::ranges::stable_partition(targets, isInTeam);
  HeroList others = Heroes().GetOrderedHeroList();
  std::ranges::reverse(others);
  for (const HeroRef& target : targets) {
    HeroFusingMaker maker(Heroes());
    maker.SelectHeroToUpgrade(target);
    for (const HeroRef& other : others) {
      if (!isInTeam(other) && !IsFuseLocked(Heroes(), *other)) maker.SelectHeroToSacrifice(other);
    }
    if (!maker.IsReadyToFuse() || !maker.ApplyFuse()) continue;
    Note("fuses " + target->heroId);
    news.push_back({Day(), "fuses " + target->heroId});
    Spend(15);
    return true;
  }
  return false;
}

// Gear first, then a level for the hero who is behind the others.
bool SimulatedPlayer::ImproveTeam() {
  GearManager& gear = game_.rules->gear;
  HeroList team = Team();
  std::ranges::stable_sort(team, {}, [](const HeroRef& hero) { return hero->level; });
  const auto improves = [&](const HeroRef& hero) {
    if (HasAvailableItemForAnySlot(gear, *hero) && AutoEquip(gear, *hero)) return true;
    if (UpgradeHero(Heroes(), *hero)) return true;
    return std::ranges::any_of(gear.GetGear(*hero), [&gear](const GearRef& item) {
      return TriggerUpgradeGear(gear, *item) == UpgradeResults::OK;
    });
  };
  if (!std::ranges::any_of(team, improves)) return false;
  Spend(2);
  return true;
}

// Gems for the gear of those who can rise no further.
bool SimulatedPlayer::PerfectGear() {
  GearManager& gear = game_.rules->gear;
  const auto perfects = [&](const GearRef& item) {
    if (CanUpgrade(gear, *item) == UpgradeResults::FAIL_MAX_LEVEL_REFINE) {
      return TriggerRefineGear(gear, *item) == RefineResults::OK;
    }
    return ShouldShowEnchantmentBadge(gear, *item) &&
           TriggerEnchantGear(gear, *item, game_.random) == EnchantmentResults::OK;
  };
  for (const HeroRef& hero : Team()) {
    if (!IsMaxLevel(Heroes(), *hero) || !std::ranges::any_of(gear.GetGear(*hero), perfects)) continue;
    Note("perfects the gear of " + hero->heroId);
    Spend(5);
    return true;
  }
  return false;
}

// When one of his team can rise no further, he trains somebody rarer to take that place.
bool SimulatedPlayer::TrainSuccessor() {
  const HeroList team = Team();
  const auto isDone = [this](const HeroRef& hero) { return IsMaxLevel(Heroes(), *hero); };
  const auto done = std::ranges::find_if(team | std::views::reverse, isDone);
  if (done == team.rend()) return false;
  HeroRef best;
  for (const HeroRef& hero : Heroes().GetAvailableHeroes()) {
    if (hero->rarity <= (*done)->rarity || isDone(hero) || std::ranges::count(team, hero) > 0) continue;
    if (!best || std::pair(hero->level, hero->rarity) > std::pair(best->level, best->rarity)) best = hero;
  }
  if (!best || !UpgradeHero(Heroes(), *best)) return false;
  Spend(1);
  return true;
}

// What gold can pay.
bool SimulatedPlayer::BuyGear() {
  GearShopManager& shop = game_.rules->gearShop;
  shop.UpdateShopStock();
  for (const GearShopEntryRef& entry : shop.ShopEntries()) {
    if (entry->purchaseCount > 0 || !entry->costs.hardCurrencyCosts.empty() || !shop.CanPurchaseItem(*entry)) continue;
    if (!shop.TriggerPurchaseEntry(*entry)) continue;
    Use("gold in the gear shop");
    Spend(5);
    return true;
  }
  return false;
}

// ---- battles

bool SimulatedPlayer::TravelOn() {
  Dungeon* next = game_.rules->GetDungeonToUnlock();
  if (!next || !next->TriggerUnlock()) return false;
  Note("opens " + next->Id());
  news.push_back({Day(), next->Id()});
  Spend(15);
  return true;
}

bool SimulatedPlayer::TakeRewards(Dungeon& dungeon) {
  for (Quest* quest : dungeon.quests.GetActiveQuests(3)) {
    if (!quest->CanClaim() || !quest->ClaimQuest()) continue;
    news.push_back({Day(), "quest " + quest->id});
    Note(fmt::format("finishes {}: {}", dungeon.Id(), quest->GetQuestText()));
    Spend(5);
    return true;
  }
  for (AdventurePath& path : dungeon.adventure.paths) {
    for (int32_t point = 0; point < path.config.GetBattleCount(); ++point) {
      if (path.CanClaimChest(point) != AdventurePath::TreasureCollectResults::OK) continue;
      path.TriggerTreasureCollect(point);
      Spend(5);
      return true;
    }
  }
  return false;
}

std::vector<SimulatedPlayer::Fight> SimulatedPlayer::FindFights(Dungeon& dungeon) const {
  std::vector<Fight> fights;
  for (AdventurePath& path : dungeon.adventure.paths) {
    if (!path.IsUnlocked() || !path.CanTriggerFight()) continue;
    const int32_t point = path.Progress();
    fights.push_back({dungeon.Id() + " " + path.config.pathId + " " + path.GetPointName(point),
                      path.GetBattleWaves(point),
                      [&path, point] { return PrepareAdventureFight(path, point, false); }});
  }
  for (DungeonArea& area : dungeon.areas) {
    if (!area.IsUnlocked() || !area.HasFight()) continue;
    fights.push_back({dungeon.Id() + " " + area.Id() + " " + area.StageName(),
                      area.GetMilestoneWaves(area.NextBattle()),
                      [&area] { return PrepareMilestoneFight(area, false); }});
  }
  return fights;
}

bool SimulatedPlayer::TryFight(Dungeon& dungeon) {
  return std::ranges::any_of(FindFights(dungeon), [this](const Fight& fight) { return TryFight(fight); });
}

// He compares the strengths that he is shown. To a lost battle he comes back when he has become stronger.
bool SimulatedPlayer::TryFight(const Fight& fight) {
  const double own = PowerOf(Team());
  const double enemies = GetPower(fight.waves.front(), Heroes().battleTables);
  const auto lost = lostWith_.find(fight.name);
  if (own < 0.8 * enemies || (lost != lostWith_.end() && own < 1.05 * lost->second)) return false;
  const BattleRef battle = fight.prepare();
  if (!battle || !battle->OnStart()) return false;
  const auto [how, seconds, states] = Battle(Team(), battle->waves, {}, battle->Modifiers());
  const bool hasWon = how == BattleDirector::Finished::Team0 && battle->OnWon();
  Spend(15 + seconds);
  const char* result = !hasWon ? "LOSES" : fight.isNew ? "wins" : "repeats";
  Note(fmt::format("{} {} ({:.0f} against {:.0f}, {:.0f} s)", result, fight.name, own, enemies, seconds));
  firstWins += hasWon && fight.isNew;
  if (hasWon && fight.isNew) news.push_back({Day(), fight.name, seconds});
  if (!hasWon) {
    battlesLost += !fight.isInVillage;
    lostWith_[fight.name] = own;
  }
  return true;
}

SimulatedPlayer::Outcome SimulatedPlayer::Battle(HeroList team, const Waves& waves,
                                                 const std::vector<HeroStateData>& states,
                                                 const std::vector<const AbstractBattleModifierConfig*>& modifiers) {
  const BattleTables& tables = Heroes().battleTables;
  BattleDirector director(tables);
  for (const EncounterFormation& wave : waves) {
    const BattleDirector::Wave enemies = CreateBattleEntities(wave, tables);
    for (size_t i = 0; i < enemies.size(); ++i) enemyPlaces_.SetHero(enemies[i], static_cast<int32_t>(i));
    director.AddWave(enemies);
  }
  std::ranges::stable_partition(team, [this](const HeroRef& hero) {
    return !Heroes().GetType(*hero)->defaultAttack->isProjectile;  // they stand in front
  });
  BattleDirector::Wave heroes;
  for (const HeroRef& hero : team) {
    heroes.push_back(std::make_shared<BattleEntity>(*Heroes().GetType(*hero), *hero, tables));
    places_.SetHero(heroes.back(), static_cast<int32_t>(heroes.size()) - 1);
  }
  const auto& limits = game_.rules->Section<BattleDirectorConfig>();
  const MVTimeSpan& limit = director.IsBossBattle() ? limits.bossBattleDuration : limits.waveBattleDuration;
  director.SetTimeLimit(static_cast<float>(limit.Timespan().TotalSeconds()));
  BattleSimulation& simulation = director.CreateSimulation(-1, heroes, states);
  simulation.isAutoBattle = true;
  for (const AbstractBattleModifierConfig* modifier : modifiers) simulation.AddModifier(*modifier);
  std::optional<BattleDirector::Finished> end;
  const Connection finished = director.BattleFinished.Connect([&end](BattleDirector::Finished how) { end = how; });
  director.Start();
  double seconds = 0;
  for (; !end; seconds += 0.05) director.Update(0.05f);
  return {*end, seconds, simulation.State().HeroStates()};
}

// ---- the village

bool SimulatedPlayer::CollectXp() {
  const VillageSiege siege(*game_.rules);
  if (siege.XpFill() < 0.05 || !siege.TriggerCollect()) return false;
  Spend(5);
  return true;
}

bool SimulatedPlayer::DefendVillage() {
  const VillageSiege siege(*game_.rules);
  const std::optional<SiegeRung> next = siege.GetNextLevel();
  const auto prepare = [&] { return siege.PrepareNextBattle(); };
  return next && TryFight({"siege " + TrackingString(*next), siege.GetWaves(*next), prepare, true});
}

// The next level when he dares to, else the highest that he has won.
bool SimulatedPlayer::GoHunting() {
  const VillageHunt hunts(*game_.rules);
  if (!hunts.IsOpen()) return false;
  for (const auto& mode : hunts.config.huntModes) {
    const HuntMode hunt(*game_.rules, *mode, game_.huntMemory);
    if (!hunt.IsActive() || !hunt.CanPay()) continue;
    for (int32_t index = hunt.HighestOpenIndex(); index >= 0; --index) {
      const auto prepare = [&] { return hunt.PrepareBattle(index); };
      const std::string name = fmt::format("{} {}", mode->id, index + 1);
      if (TryFight({name, hunt.GetWaves(index), prepare, true, index == hunt.CurrentLevel()})) return true;
    }
  }
  return false;
}

// ---- the labyrinth

void SimulatedPlayer::Explore() {
  const GameRules& rules = *game_.rules;
  const auto& config = rules.Section<LabyrinthConfig>();
  const LabyrinthRun run(rules, *config.labyrinthInstances.front());
  if (!config.IsUnlocked(game_.database.Live()) || run.CanBeContinued() || !run.Begin()) return;
  Explorer explorer(*this, run, true);
  if (UseSpyGlass(run)) Use("a spyglass");
  explorer.callForHelp = [&] {
    const bool isHealed = UsePhoenixAsh(run);
    if (isHealed) Use("phoenix ash");
    return isHealed;
  };
  const bool hasWon = explorer.ReachChest() && ClaimChest(run, DrawChestRewards(run));
  labyrinthChests += hasWon;
  Spend(explorer.secondsSpent);
  Note(fmt::format("{} the labyrinth, where {} heroes fall", hasWon ? "clears" : "LOSES", explorer.deaths));
}

// The dearest hero that the coins pay for.
bool SimulatedPlayer::BuyInLabyrinthShop() {
  const LabyrinthShopManager shop(*game_.rules);
  shop.UpdateShopStock();
  const LabyrinthShopHeroItem* best = nullptr;
  for (const auto& offer : shop.config.offers) {
    const auto* hero = dynamic_cast<const LabyrinthShopHeroItem*>(offer.Get());
    if (hero && shop.CanPurchase(*hero) && (!best || hero->ancientCoinCost > best->ancientCoinCost)) best = hero;
  }
  const std::optional<HeroData> bought = best ? shop.Purchase(*best) : std::nullopt;
  if (!bought) return false;
  Note("buys " + bought->heroId);
  Spend(15);
  return true;
}

// ---- videos

bool SimulatedPlayer::TakeFreeGems() {
  if (!TriggerWatchedFreeGemsAd(*game_.rules) && !TriggerClaimBonusGems(*game_.rules)) return false;
  Spend(kVideoSeconds);
  return true;
}

// One video for each boost that has run out.
bool SimulatedPlayer::VisitShrines() {
  GameRules& rules = *game_.rules;
  for (const auto type : {GlobalBoostType::Boost_Cash, GlobalBoostType::Boost_XP, GlobalBoostType::Boost_Shield}) {
    if (rules.boosts.IsActive(type) || !ExtendBoost(rules, type, BoostPlace::Shrine)) continue;
    Spend(kVideoSeconds);
    return true;
  }
  return false;
}

// He stays in the last dungeon that is open, though no scene shows it.
bool SimulatedPlayer::AnswerBubble() {
  Dungeon* here = Location().GetLastUnlockedDungeon();
  for (AdBubbleSource& source : bubbles_) {
    source.Update(here != nullptr);
    const AdBubbleConfig* bubble = source.Live();
    if (!bubble) continue;
    source.Answered(*bubble);
    Spend(kVideoSeconds);
    if (bubble->adBubbleType != AdBubbleType::Cash) {
      return PayReward(*game_.rules, nullptr, game_.adSchedules.watched, *bubble);
    }
    game_.adSchedules.watched.IncreaseCount();
    here->AddCash(GetCashReward(*here));
    return true;
  }
  return false;
}

// ---- cash

// The cheapest part of the stage that holds the others back, or what has become cheap: milestones are stars.
bool SimulatedPlayer::Upgrade(Dungeon& dungeon) {
  const BottleneckType slowest = dungeon.GetRates().GetBottleneckType();
  Upgradable* best = nullptr;
  double bestPrice = 0;
  const auto consider = [&](Upgradable& what, BottleneckType stage, double gain) {
    const double cost = what.GetCost(what.Level());
    if (!what.CanUpgrade() || (stage != slowest && cost > dungeon.Cash() / 4)) return;
    const double price = cost / gain * (stage == slowest ? 1 : 8);
    if (!best || price < bestPrice) best = &what, bestPrice = price;
  };
  for (DungeonArea& area : dungeon.areas) {
    if (area.IsUnlocked()) consider(area, BottleneckType::Battles, area.GetIncomePerMinute() / area.Level());
  }
  consider(dungeon.wisps, BottleneckType::Wisps, dungeon.GetRates().battles / 10);
  consider(dungeon.fountain, BottleneckType::Crystal, dungeon.GetRates().battles / 10);
  if (!best) return false;
  for (int taps = 0; taps < 10 && best->CanUpgrade(); ++taps) best->TriggerUpgrade();
  Spend(3);
  return best->ForceApply();
}

}  // namespace morvane::app
