#include "engine/mixer.h"

#include <gtest/gtest.h>

#include "engine/audio_source.h"
#include "engine/world.h"

namespace morvane::engine {
namespace {

TEST(MixerTest, BusesLeadToTheirSwitches) {
  Mixer mixer;
  mixer.Fade(Bus::MusicB, 0, 0);
  EXPECT_EQ(mixer.Decibels(Bus::MusicB), kSilence);
  mixer.SetDecibels(Bus::MusicGroup, -20);  // a jingle ducks the music, not itself
  EXPECT_NEAR(mixer.Heard(Bus::MusicA), 0.1f, 1e-5);
  EXPECT_EQ(mixer.Heard(Bus::Jingles), 1);
  mixer.SetDecibels(Bus::Music, kSilence);
  EXPECT_EQ(mixer.Heard(Bus::MusicA) + mixer.Heard(Bus::Jingles), 0);
  EXPECT_EQ(mixer.Heard(Bus::Effects), 1);
}

TEST(MixerTest, TracksFadeIntoEachOther) {
  Mixer mixer;
  mixer.Fade(Bus::MusicA, 0, 0.35f);
  mixer.Step(0.175f);
  EXPECT_NEAR(mixer.Heard(Bus::MusicA), 0.5f, 1e-4);
  mixer.Fade(Bus::MusicA, 1, 0.35f);  // from where it is
  mixer.Step(0.175f);
  EXPECT_NEAR(mixer.Heard(Bus::MusicA), 0.75f, 1e-4);
  mixer.Step(1);
  EXPECT_EQ(mixer.Decibels(Bus::MusicA), 0);
}

TEST(MixerTest, ASourceFallsSilentWithItsObject) {
  Mixer mixer;
  World world;
  Sound click;
  click.path = "content/sounds/click.ogg";
  AudioSource& source = world.ActiveScene().AddChild("source").Add<AudioSource>();
  source.clip = &click;
  source.loop = true;
  source.Play();
  if (mixer.Length(click) == 0) GTEST_SKIP() << "no sound at all";
  EXPECT_LT(mixer.Length(click), 2);
  EXPECT_TRUE(source.IsPlaying());
  source.SetEnabled(false);
  EXPECT_FALSE(source.IsPlaying());
  source.Play();
  EXPECT_FALSE(source.IsPlaying());
}

}  // namespace
}  // namespace morvane::engine
