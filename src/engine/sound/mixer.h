#pragma once
// Plays sounds on buses whose gains fade. Without a sound card everything is silent and nothing else changes.
// The two tracks of music lead to their group, which jingles duck; the group and the jingles lead to the player's
// switch for music, all other sounds to the one for effects.
#include <array>
#include <cstdint>
#include <string>
#include <unordered_map>

#include "foundation/base/one.h"
#include "foundation/storage/archive.h"

struct Mix_Chunk;

namespace morvane::engine {

enum class Bus : uint8_t { Effects, Music, Jingles, MusicGroup, MusicA, MusicB };
EnumNames NamesOf(Bus);

inline constexpr float kSilence = -144;  // decibels
float ToDecibels(float linear);

// One sound that is being played.
struct Voice {
  int channel = -1;
  uint32_t number = 0;
};

class Mixer : public One<Mixer> {
 public:
  // A silent one plays all the same, but nobody hears it: for a game without a window.
  explicit Mixer(bool silent = false);
  ~Mixer();

  // Heard once, however often it is asked for between two steps: five equal blows are not five times as loud.
  Voice Play(const Sound& sound, Bus bus, float volume = 1, bool loop = false);
  void Stop(Voice voice);
  bool IsPlaying(Voice voice) const;
  float Length(const Sound& sound);  // in seconds; 0 when it cannot be played

  float Decibels(Bus bus) const { return gains_[Index(bus)].decibels; }
  void SetDecibels(Bus bus, float decibels);
  // To a gain from 0 to 1, from how loud it is now.
  void Fade(Bus bus, float linear, float seconds);
  // What is left of a sound after its bus and all that this one leads to, from 0 to 1.
  float Heard(Bus bus) const;

  // The device is gone, mostly with its sound server. It is looked for until it is back, and music goes on.
  void LoseDevice();
  void Step(float gameTime);
  void Pause(bool paused);

 private:
  struct Gain {
    float decibels = 0;
    float linear = 1;
    float target = 1;
    float secondsLeft = 0;
  };
  struct Playing {
    uint32_t number = 0;
    Bus bus = Bus::Effects;
    float volume = 1;
    const Sound* loop = nullptr;
    int set = -1;  // the volume that the device was given
  };
  static constexpr int kVoices = 32;

  struct Loaded {
    Mix_Chunk* chunk = nullptr;
    Voice latest;
    int begun = 0;  // the step in which that was
  };

  static size_t Index(Bus bus) { return static_cast<size_t>(bus); }
  Loaded* Load(const Sound& sound);  // null when it cannot be played
  void LookForDevice();
  bool Loop(const Sound& sound, int channel);
  void SetVolume(int channel);

  std::string lostDriver_;  // empty while all is well
  uint32_t stepsOfSilence_ = 0;
  std::array<Gain, 6> gains_;
  std::array<Playing, kVoices> playing_;
  uint32_t lastNumber_ = 0;
  int steps_ = 0;
  std::unordered_map<const Sound*, Loaded> sounds_;
};

}  // namespace morvane::engine
