// diary [DAYS [FIRST_SEED LAST_SEED [with|without]]]: plays the whole game for some weeks by its rules, once for each
// seed with videos and once without, and tells what the player gets each day. docs/balance.md.
#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>

#include "app/game.h"
#include "foundation/base/log.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"
#include "player/simulated_player.h"

using namespace morvane;
using namespace morvane::app;

namespace {

using News = SimulatedPlayer::News;

struct Diary {
  std::string name;
  std::string lastBoss;
  std::vector<News> news;
};

Diary Live(int days, int seed, bool withVideos) {
  ManualClock clock;
  MemoryFiles files;
  SecretStore secrets;
  Game game(clock, files, secrets, {.offScreen = true});
  for (int frame = 0; frame < 20; ++frame) {
    clock.Advance(0.05);
    game.engine.Frame(0.05f, false);
  }
  game.random.Seed(static_cast<uint32_t>(seed));
  SimulatedPlayer player(game, clock, withVideos);
  player.Play(60);
  for (int day = 0; day < days; ++day) player.PlayDay();
  const std::string name = fmt::format("{}{}", seed, withVideos ? "" : " without videos");
  std::ofstream(fmt::format("build/diary/{}.txt", name)) << player.diary;
  const Dungeon& lastDungeon = game.rules->locations.front().dungeons.back();
  const AdventurePath& path = lastDungeon.adventure.paths.back();
  const std::string lastBoss = path.GetPointName(path.config.GetBattleCount() - 1);
  return {name, fmt::format("{} {} {}", lastDungeon.Id(), path.config.pathId, lastBoss), player.news};
}

bool IsOnMap(const News& news) { return news.what.find(" path_") != std::string::npos; }

std::string DayOf(const Diary& diary, std::string_view what) {
  const auto found = std::ranges::find_if(diary.news, [&](const News& news) { return news.what.starts_with(what); });
  return found == diary.news.end() ? "-" : fmt::format("{:.1f}", found->day);
}

void Summarise(const Diary& diary, int days) {
  double last = 0, longest = 0, at = 0;
  std::vector<bool> isFull(static_cast<size_t>(days) + 1);
  for (const News& news : diary.news) {
    if (news.day < days) isFull[static_cast<size_t>(news.day)] = true;
    if (!IsOnMap(news)) continue;
    if (news.day - last > longest) longest = news.day - last, at = last;
    last = news.day;
  }
  std::string empty;
  for (int day = 0; day < days; ++day) {
    if (!isFull[static_cast<size_t>(day)]) empty += fmt::format(" {}", day);
  }
  fmt::print(
      "{:18} dungeon 2 {:>4}  3 {:>4}  hunt {:>4}  last boss {:>4}  longest gap of the map {:.1f} (from {:.1f})  "
      "empty days:{}\n",
      diary.name, DayOf(diary, "dungeon_02"), DayOf(diary, "dungeon_03"), DayOf(diary, "vermin"),
      DayOf(diary, diary.lastBoss), longest, at, empty.empty() ? " none" : empty);
  std::fflush(stdout);
}

// They show where a path drags on, and where it is over too soon.
void PrintBattles(const std::vector<Diary>& diaries) {
  struct Sum {
    int count = 0;
    double day = 0, seconds = 0;
  };
  std::map<std::string, Sum> battles;
  for (const Diary& diary : diaries) {
    for (const News& news : diary.news) {
      if (news.seconds == 0) continue;
      Sum& sum = battles[news.what];
      ++sum.count;
      sum.day += news.day;
      sum.seconds += news.seconds;
    }
  }
  std::ofstream table("build/diary/battles.txt");
  for (const auto& [name, sum] : battles) {
    table << fmt::format("{:50} won {:2} times, on day {:4.1f}, in {:3.0f} s\n", name, sum.count, sum.day / sum.count,
                         sum.seconds / sum.count);
  }
}

}  // namespace

int main(int count, char** arguments) {
  const auto number = [&](int place, int otherwise) { return place < count ? std::atoi(arguments[place]) : otherwise; };
  const int days = number(1, 35);
  const int first = number(2, 1);
  const int last = number(3, std::max(first, 5));
  const std::string videos = count > 4 ? arguments[4] : "both";
  if (days < 1 || first < 1 || last < first) {
    fmt::print("diary [DAYS [FIRST_SEED LAST_SEED [with|without]]]\n");
    return 1;
  }
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  setenv("TZ", "UTC", 1);
  SetLogSink([](LogSeverity severity, std::string_view line) {
    if (severity >= LogSeverity::Error) fmt::print("{}\n", line);
  });
  std::filesystem::create_directories("build/diary");
  std::vector<Diary> diaries;
  for (const bool withVideos : {true, false}) {
    if (videos == (withVideos ? "without" : "with")) continue;
    for (int seed = first; seed <= last; ++seed) {
      diaries.push_back(Live(days, seed, withVideos));
      Summarise(diaries.back(), days);
    }
  }
  PrintBattles(diaries);
}
