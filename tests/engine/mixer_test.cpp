#include "engine/sound/mixer.h"

#include <SDL.h>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <fstream>

#include "../foundation/own_folder.h"
#include "engine/scene/world.h"
#include "engine/sound/audio_source.h"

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

TEST(MixerTest, MusicComesBackInDecibels) {
  Mixer mixer;
  mixer.SetDecibels(Bus::MusicGroup, -20);
  mixer.Fade(Bus::MusicGroup, 1, 1);
  mixer.Step(0.5f);
  EXPECT_NEAR(mixer.Decibels(Bus::MusicGroup), -10, 1e-3);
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

// Half a second without a sound.
std::string MakeWav() {
  const uint32_t rate = 8000, bytes = rate / 2, head = 36 + bytes;
  std::string wav = "RIFF....WAVEfmt ";
  const auto add = [&wav](auto number) { wav.append(reinterpret_cast<const char*>(&number), sizeof number); };
  std::memcpy(wav.data() + 4, &head, 4);
  add(uint32_t{16});
  add(uint16_t{1});
  add(uint16_t{1});
  add(rate);
  add(rate);
  add(uint16_t{1});
  add(uint16_t{8});
  wav += "data";
  add(bytes);
  return wav + std::string(bytes, '\x80');
}

struct SoundTest : testing::Test {
  SoundTest() {
    click.path = folder / "click.wav";
    std::ofstream(click.path, std::ios::binary) << MakeWav();
  }
  const foundation::OwnFolder folder;
  Sound click;
  Mixer mixer{true};
};

TEST_F(SoundTest, ASourceFallsSilentWithItsObject) {
  World world;
  EXPECT_NEAR(mixer.Length(click), 0.5f, 0.01f);

  AudioSource& source = world.ActiveScene().AddChild("source").Add<AudioSource>();
  source.clip = &click;
  source.loop = true;
  source.Play();
  EXPECT_TRUE(source.IsPlaying());
  source.SetEnabled(false);
  EXPECT_FALSE(source.IsPlaying());
  source.Play();
  EXPECT_FALSE(source.IsPlaying());
  source.playsAtOnce = true;
  source.SetEnabled(true);
  EXPECT_TRUE(source.IsPlaying());
}

TEST_F(SoundTest, EqualSoundsOfOneMomentAreHeardOnce) {
  const Voice first = mixer.Play(click, Bus::Effects);
  EXPECT_TRUE(mixer.IsPlaying(first));
  EXPECT_FALSE(mixer.IsPlaying(mixer.Play(click, Bus::Effects)));
  mixer.Step(0.02f);
  EXPECT_TRUE(mixer.IsPlaying(mixer.Play(click, Bus::Effects)));
  EXPECT_TRUE(mixer.IsPlaying(first));
}

// Music comes straight from its file.
TEST(MixerTest, PlaysMusicRoundAndRound) {
  Mixer mixer(true);
  Sound music;
  music.path = "content/sounds/jingle_reward.ogg";
  const Voice voice = mixer.Play(music, Bus::MusicA, 1, true);
  EXPECT_TRUE(mixer.IsPlaying(voice));
  SDL_Delay(100);
  mixer.Stop(voice);
  EXPECT_FALSE(mixer.IsPlaying(voice));
}

// The device is a pipe here: once nobody reads it any more, the sound server has ended.
TEST(MixerTest, MusicGoesOnAfterTheSoundServerHasRestarted) {
  const foundation::OwnFolder folder;
  const std::string server = folder / "server", heard = folder / "heard.raw";
  ASSERT_EQ(mkfifo(server.c_str(), 0600), 0);
  const int reader = open(server.c_str(), O_RDONLY | O_NONBLOCK);
  std::signal(SIGPIPE, SIG_IGN);
  SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "disk", SDL_HINT_OVERRIDE);
  setenv("SDL_DISKAUDIOFILE", server.c_str(), 1);
  Mixer mixer;
  Sound music;
  music.path = "content/sounds/jingle_reward.ogg";
  const Voice voice = mixer.Play(music, Bus::MusicA, 1, true);

  close(reader);
  SDL_Event lost{};
  while (lost.type != SDL_AUDIODEVICEREMOVED) ASSERT_TRUE(SDL_WaitEventTimeout(&lost, 5000));
  EXPECT_NE(lost.adevice.which, 0);
  mixer.LoseDevice();
  setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
  for (int i = 0; i < 300; ++i) mixer.Step(0.01f);
  EXPECT_TRUE(mixer.IsPlaying(voice));
  const auto isHeard = [&] {
    std::ifstream file(heard, std::ios::binary);
    return std::any_of(std::istreambuf_iterator<char>(file), {}, [](char c) { return c != 0; });
  };
  for (int i = 0; i < 100 && !isHeard(); ++i) SDL_Delay(50);
  EXPECT_TRUE(isHeard());
  SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
}

}  // namespace
}  // namespace morvane::engine
