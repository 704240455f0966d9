#include "rules/dungeon/economy/income.h"

#include <algorithm>

#include "foundation/base/log.h"
#include "foundation/text/number_format.h"
#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

EnumNames NamesOf(BottleneckType) {
  static constexpr const char* names[] = {"Battles", "Wisps", "Crystal"};
  return MakeNames(names);
}

BottleneckType IncomeRates::GetBottleneckType() const {
  if (battles < wisps && battles < crystal) return BottleneckType::Battles;
  if (wisps < battles && wisps < crystal) return BottleneckType::Wisps;
  if (crystal < wisps && crystal < battles) return BottleneckType::Crystal;
  return BottleneckType::Battles;
}

float IncomeRates::GetEfficiency(BottleneckType stage) const {
  const double most = std::max({battles, wisps, crystal});
  if (!(most > 0)) return 1;
  switch (stage) {
    case BottleneckType::Battles: return static_cast<float>(battles / most);
    case BottleneckType::Wisps: return static_cast<float>(wisps / most);
    case BottleneckType::Crystal: return static_cast<float>(crystal / most);
  }
  return 1;
}

namespace {

struct Pile {
  AreaSnapshot& snapshot;
  double production;  // of its area, a minute
};

std::string Number(double value) { return ToFormattedString(value, true, true); }
std::string Percent(double share) { return ToFormattedString(share * 100) + "%"; }

// Moves what the areas make in some minutes through the three stages.
void Simulate(const IncomeRates& rates, std::span<const Pile> piles, double minutes, double multiplier,
              SimulationResult& result) {
  const double produced = rates.battles * minutes;
  const double transported = rates.wisps * minutes;
  double stored = 0;
  for (const Pile& pile : piles) stored += pile.snapshot.crystals;
  // Where nothing is produced, all piles lose the same share.
  const auto shareOf = [&](const Pile& pile) {
    if (rates.battles > 0) return pile.production / rates.battles;
    return stored > 0 ? pile.snapshot.crystals / stored : 0;
  };

  double arriving = transported;
  std::string report = "Areas produced " + Number(produced) + " crystals\n";
  if (transported < produced) {
    const double leftover = produced - transported;
    report += "Wisps transported " + Number(transported) + " but " + Number(leftover) +
              " crystals remain at areas!\nCrystals will be distributed to areas!\n";
    for (const Pile& pile : piles) {
      const double share = shareOf(pile);
      double& crystals = pile.snapshot.crystals;
      crystals = std::max(0.0, crystals + leftover * share);
      report += pile.snapshot.id + ": " + Number(crystals) + " +" + Number(leftover * share) + " crystals (" +
                Percent(share) + ")\n";
    }
  } else {
    const double deficit = transported - produced;
    report += "Areas could not generate enough crystals for wisps!\n";
    if (deficit > stored) {
      for (const Pile& pile : piles) pile.snapshot.crystals = 0;
      arriving = produced + stored;
      report += "All of the storage of areas is used: " + Number(stored) + "\n";
    } else {
      report += "Areas still have stored total: " + Number(stored - deficit) + "\n";
      for (const Pile& pile : piles) {
        const double share = shareOf(pile);
        pile.snapshot.crystals = std::max(0.0, (stored - deficit) * share);
        report += pile.snapshot.id + ": " + Number(pile.snapshot.crystals) + " (" + Percent(share) + ")\n";
      }
    }
  }

  const double waiting = arriving + result.crystalFountainBalance;
  const double converted = std::min(waiting, rates.crystal * minutes);
  result.crystalFountainBalance = waiting - converted;
  result.actualReward += converted * multiplier;
  LogPlain(LogSeverity::Info, report + "There are " + Number(waiting) + " crystals waiting to be converted!\n" +
                                  "Crystals converts " + Number(converted) + "!\n" + "Crystals remain at fountain " +
                                  Number(waiting - converted) + "!\n" + "Your reward " +
                                  Number(converted * multiplier) + " multiplier was " + Number(multiplier) + "!\n");
}

}  // namespace

SimulationResult SimulateIdleReward(const Dungeon& dungeon, const TimeList& boosts) {
  SimulationResult result;
  result.crystalFountainBalance = dungeon.fountain.Crystals();
  for (const DungeonArea& area : dungeon.areas) {
    if (area.IsUnlocked()) result.areaSnapshots.push_back({area.Id(), area.Crystals()});
  }
  std::vector<Pile> piles;
  for (size_t i = 0; i < result.areaSnapshots.size(); ++i) {
    piles.push_back({result.areaSnapshots[i], dungeon.areas[i].GetIncomePerMinute(1)});
  }

  const double always = dungeon.game.Section<GlobalConfig>().offlineCashMultiplier;
  for (const TimeList::Entry& entry : boosts.Entries()) {
    Simulate(dungeon.GetRates(true), piles, entry.span.TotalMinutes(),
             always * (entry.value * dungeon.GetPermanentCashBoost()), result);
  }
  LogPlain(LogSeverity::Info, "TimeSteps: " + std::to_string(boosts.Entries().size()));
  LogPlain(LogSeverity::Info, "Simulation Actual Reward: " + Number(result.actualReward));
  return result;
}

}  // namespace morvane::rules
