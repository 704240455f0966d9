#include "services/backend/sync/not_synced_tracker.h"

#include <gtest/gtest.h>

#include "../../gamestate/running_game.h"
#include "foundation/ports.h"
#include "foundation/time/manual_clock.h"
#include "gamestate/transactions/progress.h"

namespace morvane::services {
namespace {

TEST(NotSyncedTracker, ReportsAHundredWaitingTransactionsOnceAnHourAlsoAcrossRestarts) {
  struct : Telemetry {
    void TrackEvent(std::string_view name, float) override { reports += name == "clientStats/gameDbNotSynced/100"; }
    int reports = 0;
  } telemetry;
  ManualClock clock;
  MemoryFiles files;
  SecretStore secrets;
  RunningGame game(files, secrets, true);
  const auto reportsAfterStart = [&] {
    GameDbNotSyncedTracker(game.db, files, clock).Initialize();
    return telemetry.reports;
  };
  for (int i = 0; i < 99; ++i) ASSERT_TRUE(game.db.ApplyTransaction(TutorialSetIdTransaction{"step"}));
  EXPECT_EQ(reportsAfterStart(), 0);
  ASSERT_TRUE(game.db.ApplyTransaction(TutorialSetIdTransaction{"step"}));
  EXPECT_EQ(reportsAfterStart(), 1);
  EXPECT_EQ(files.files.at("cloudServiceNotSyncedTracker.dat").size(), 12u);
  clock.Advance(3599);
  EXPECT_EQ(reportsAfterStart(), 1);
  clock.Advance(1);
  EXPECT_EQ(reportsAfterStart(), 2);
}

}  // namespace
}  // namespace morvane::services
