/*
 * Checks that settings, battle settings, hash-protected files and session times survive being
 * written and read back, using files kept in memory and a clock moved by hand. A test acts through
 * one object and then reads the same files through a second one, so the answer has to come from
 * storage and not from a member. Some tests put damaged or foreign bytes straight into the files
 * map, others make a chosen file step fail through failAt.
 */
#include "foundation/storage/settings.h"

#include <gtest/gtest.h>

#include "foundation/ports.h"
#include "foundation/storage/hashed_file.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"
#include "foundation/time/session.h"

using namespace morvane::foundation;
using namespace std::string_literals;

namespace {

TEST(LocalSettings, WritesEachChange) {
  MemoryFiles files;
  LocalSettingsManager settings(files);
  EXPECT_TRUE(settings.Music() && settings.SFX() && settings.SleepMode() && settings.Vibration());
  EXPECT_EQ(settings.GetGraphicsLevel(), GraphicsLevel::Medium);
  EXPECT_EQ(settings.GetFrameRateLevel(), FrameRateLevel::Medium);
  // Creating a manager and asking for defaults writes nothing; the file appears with the first
  // setter.
  EXPECT_FALSE(files.Exists("settings.dat"));
  settings.SetSFX(false);
  settings.SetGraphicsLevel(GraphicsLevel::High);
  // The s suffix keeps the zero bytes inside the literal, where a plain C string would end at the
  // first one.
  EXPECT_EQ(files.Read("settings.dat"), "\4\0\0\0\0\1\0\0\3\0\0\0\1\0\0\0"s);
  const LocalSettingsManager again(files);
  EXPECT_TRUE(again.Music() && !again.SFX());
}

TEST(LocalSettings, ReadsWhateverThereIs) {
  struct {
    std::string file;
    bool music;
    GraphicsLevel graphics;
  } cases[] = {
      {"\2\0\0\0\1\0\0\0"s, false, GraphicsLevel::Medium},                   // an old version
      {"\4\0\0\0\1\0"s, false, GraphicsLevel::Medium},                       // cut short
      {"\7\0\0\0\1\0\0\0\3\0\0\0\2\0\0\0"s, true, GraphicsLevel::Medium},    // of a later game
      {"\4\0\0\0\0\0\0\0\x4D\0\0\0\1\0\0\0"s, true, GraphicsLevel::Medium},  // no such level
      {"\4\0\0\0\0\0\0\0\0\0\0\0\1\0\0\0"s, true, GraphicsLevel::Medium},
      {"\3\0\0\0\0\0\0\0\1\0\0\0"s, true, GraphicsLevel::Low},
  };
  for (const auto& c : cases) {
    MemoryFiles files;
    files.files["settings.dat"] = c.file;
    LocalSettingsManager settings(files);
    EXPECT_EQ(settings.Music(), c.music);
    EXPECT_EQ(settings.GetGraphicsLevel(), c.graphics);
    EXPECT_EQ(settings.GetFrameRateLevel(), FrameRateLevel::Medium);
    settings.SetMusic(true);
    // Whatever was read, a setter writes the full 16 bytes. The last case has only 12 and music
    // already on, so saving must not be skipped because the value stays the same.
    EXPECT_EQ(files.files["settings.dat"].size(), 16u);
  }
}

TEST(BattleSettings, AutoBattleUnlessPlayersMayTriggerAbilities) {
  RemoteValues server;
  MemoryFiles files;
  BattleSettingsManager settings(files);
  // The choice is stored although AutoBattle() goes on answering true. It takes effect once the
  // server value is set, without being chosen again.
  settings.SetAutoBattle(false);
  EXPECT_TRUE(settings.AutoBattle());
  EXPECT_EQ(files.Read("battleSettings.dat"), "\2\0\0\0\0\0"s);
  server.Set("ui.battle.manualAbilities.enabled", true);
  EXPECT_FALSE(settings.AutoBattle());
}

// The power goes at each step of two saves in a row: what was last saved whole, or what came after it, can be read.
TEST(SmallFiles, SurviveAFailureAtAnyStep) {
  for (int step = 0; step < 10; ++step) {
    MemoryFiles files;
    LocalSettingsManager(files).SetMusic(false);
    ASSERT_TRUE(SaveSecure(files, "consent", "first"));
    const int done = files.steps;

    std::string saved = "first";
    bool effects = true;
    for (const char* next : {"second", "third"}) {
      // Counts from the steps already taken: with steps at 7 and step at 2, the failure comes at
      // 9. It is set back to -1 before the result is read.
      files.failAt = files.steps + step;
      const bool whole = SaveSecure(files, "consent", next);
      files.failAt = -1;
      const auto loaded = LoadSecure(files, "consent");
      ASSERT_TRUE(loaded) << step;
      // A save that reports success must be readable. After a reported failure either text is
      // fine, because the new one may already have been complete in one copy.
      EXPECT_TRUE(*loaded == next || (!whole && *loaded == saved)) << step;
      // The next round compares with what was really found, since a failed save may still have
      // gone through.
      saved = *loaded;

      files.failAt = files.steps + step;
      LocalSettingsManager settings(files);
      settings.SetSFX(!effects);
      EXPECT_EQ(settings.SFX(), !effects);  // the choice holds for now
      files.failAt = -1;
      const LocalSettingsManager read(files);
      // Music was switched off before any failure, so a broken save of the effects must not bring
      // back its default.
      EXPECT_FALSE(read.Music());
      effects = read.SFX();
    }
    // Makes sure that steps are counted at all; otherwise failAt would never be reached and the
    // loop would prove nothing.
    EXPECT_GT(files.steps, done);
  }
}

TEST(HashedFile, TakesTheFirstIntactCopy) {
  MemoryFiles files;
  ASSERT_TRUE(SaveSecure(files, "consent", ""));
  EXPECT_EQ(files.files["consent_A.dat"], "\0\0\0\0\xD4\x1D\x8C\xD9\x8F\0\xB2\x04\xE9\x80\x09\x98\xEC\xF8\x42\x7E"s);
  // An empty text that was saved is a result, unlike the missing one at the end of this test.
  EXPECT_EQ(LoadSecure(files, "consent"), "");
  ASSERT_TRUE(SaveSecure(files, "consent", "yes"));
  // With B emptied the answer must come from A, whose extra bytes at the end have to be ignored.
  files.files["consent_A.dat"] += "left behind by a longer one";
  files.files["consent_B.dat"].clear();
  EXPECT_EQ(LoadSecure(files, "consent"), "yes");
  // Makes B whole again, as the loop below damages A and relies on B.
  ASSERT_TRUE(SaveSecure(files, "consent", "yes"));
  for (const std::string& damaged : {""s, "\1"s, "\xFF\xFF\xFF\xFF________________"s,
                                     "\xFF\xFF\xFF\x7F________________"s, "\3\0\0\0Yes________________"s}) {
    files.files["consent_A.dat"] = damaged;
    EXPECT_EQ(LoadSecure(files, "consent"), "yes");
  }
  // A still holds the last damaged content, so now no intact copy is left.
  files.files.erase("consent_B.dat");
  EXPECT_FALSE(LoadSecure(files, "consent"));
}

// Is never handed to the session, yet receives its events; it just has to exist while they are
// sent.
struct Events : Telemetry {
  std::vector<std::string> names;
  void TrackEvent(std::string_view name, float) override { names.emplace_back(name); }
};

TEST(Session, StartsAnewAfterFourMinutes) {
  Events events;
  ManualClock clock;
  MemoryFiles files;
  {
    SessionTrackingUtil session(files, clock);
    session.OnSessionStart();  // a fresh install
    EXPECT_EQ(events.names.size(), 1u);
    clock.Advance(1000);
    session.OnSessionEnd();
    // The pause counts from the end of the session: the 1000 seconds played don't matter, and 239
    // are one too few for a new start.
    clock.Advance(239);
    session.OnSessionStart();
    EXPECT_EQ(events.names.size(), 1u);
    session.OnSessionEnd();
  }
  clock.Advance(240);
  // A new object knows the last end only from the file, and exactly 240 seconds are enough.
  SessionTrackingUtil(files, clock).OnSessionStart();
  EXPECT_EQ(events.names.size(), 2u);
  files.files["lastSession.dat"] = "\2\0\0\0________"s;  // of a later game
  SessionTrackingUtil(files, clock).OnSessionStart();
  EXPECT_EQ(events.names.size(), 2u);
}

// The limit itself still blocks: 600 seconds do, 600.1 don't, and no call is needed to lift the
// block.
TEST(Session, IdleRewardWaitsForTenMinutesAtMost) {
  ManualClock clock;
  IdleRewardManager guard(clock);
  EXPECT_FALSE(guard.IsIdleRewardBlocked());
  guard.BlockIdleReward();
  clock.Advance(600);
  clock.SetUtc(DateTime());  // turning the clock back changes nothing
  EXPECT_TRUE(guard.IsIdleRewardBlocked());
  clock.Advance(0.1);
  EXPECT_FALSE(guard.IsIdleRewardBlocked());
}

}  // namespace
