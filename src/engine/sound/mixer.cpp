#include "engine/sound/mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <bit>
#include <cmath>

#include "engine/sound/sound_stream.h"
#include "foundation/base/log.h"

namespace morvane::engine {

static const Logger kLog("Mixer");

EnumNames NamesOf(Bus) {
  static constexpr const char* names[] = {"Effects", "Music", "Jingles", "MusicGroup", "MusicA", "MusicB"};
  return MakeNames(names);
}

float ToDecibels(float linear) { return linear > 0 ? 20 * std::log10(linear) : kSilence; }
static float ToLinear(float decibels) { return decibels <= kSilence ? 0 : std::pow(10.f, decibels / 20); }

// ---- the device

static constexpr char kVoid[] = "dummy";  // all sounds last as long, and nobody hears them

// `driver` is one of SDL's, or null for the first that works.
static bool Open(const char* driver) {
  if (driver) SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
  if (Mix_OpenAudioDevice(44100, MIX_DEFAULT_FORMAT, 2, 1024, nullptr, 0) == 0) return true;
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  return false;
}

static void Close() {
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

Mixer::Mixer(bool silent) {
  if (silent || !Open(nullptr)) {
    if (!silent) kLog.Info(std::string("No sound: ") + SDL_GetError());
    Open(kVoid);
  }
  Mix_AllocateChannels(kVoices);
}

Mixer::~Mixer() {
  Mix_HaltChannel(-1);
  for (const auto& [sound, loaded] : sounds_) Mix_FreeChunk(loaded.chunk);
  Close();
}

void Mixer::LoseDevice() {
  lostDriver_ = SDL_GetCurrentAudioDriver();
  stepsOfSilence_ = 0;
  kLog.Info("The sound is gone: " + lostDriver_);
}

void Mixer::LookForDevice() {
  for (int channel = 0; channel < kVoices; ++channel) {
    if (!Mix_Playing(channel)) playing_[static_cast<size_t>(channel)].loop = nullptr;
  }
  Close();
  if (Open(lostDriver_.c_str())) {
    lostDriver_.clear();
  } else {
    Open(kVoid);
  }
  Mix_AllocateChannels(kVoices);
  for (int channel = 0; channel < kVoices; ++channel) {
    Playing& playing = playing_[static_cast<size_t>(channel)];
    playing.set = -1;
    if (playing.loop) Loop(*playing.loop, channel);
  }
}

// ---- sounds

Mixer::Loaded* Mixer::Load(const Sound& sound) {
  const auto [known, isNew] = sounds_.try_emplace(&sound);
  Loaded& loaded = known->second;
  if (isNew) {
    loaded.chunk = Mix_LoadWAV(sound.path.c_str());
    if (!loaded.chunk) kLog.Error("Cannot play " + sound.path + ": " + SDL_GetError());
  }
  return loaded.chunk ? &loaded : nullptr;
}

float Mixer::Length(const Sound& sound) {
  const Loaded* loaded = Load(sound);
  if (!loaded) return 0;
  int frequency = 0, channels = 0;
  uint16_t format = 0;
  Mix_QuerySpec(&frequency, &format, &channels);
  const int bytesPerSecond = frequency * channels * SDL_AUDIO_BITSIZE(format) / 8;
  return static_cast<float>(loaded->chunk->alen) / static_cast<float>(bytesPerSecond);
}

Voice Mixer::Play(const Sound& sound, Bus bus, float volume, bool loop) {
  const int channel = Mix_GroupAvailable(-1);
  if (channel < 0) return {};  // with so many at once nobody misses one more
  const Voice voice{channel, ++lastNumber_};
  playing_[static_cast<size_t>(channel)] = {voice.number, bus, volume, loop ? &sound : nullptr};
  SetVolume(channel);
  if (loop) return Loop(sound, channel) ? voice : Voice{};

  Loaded* const loaded = Load(sound);
  if (!loaded || (loaded->begun == steps_ && IsPlaying(loaded->latest))) return {};
  if (Mix_PlayChannel(channel, loaded->chunk, 0) < 0) return {};
  loaded->latest = voice;
  loaded->begun = steps_;
  return voice;
}

bool Mixer::Loop(const Sound& sound, int channel) {
  if (PlayStream(sound.path, channel)) return true;
  const Loaded* const loaded = Load(sound);
  return loaded && Mix_PlayChannel(channel, loaded->chunk, -1) >= 0;
}

bool Mixer::IsPlaying(Voice voice) const {
  return voice.channel >= 0 && playing_[static_cast<size_t>(voice.channel)].number == voice.number &&
         Mix_Playing(voice.channel);
}

void Mixer::Stop(Voice voice) {
  if (IsPlaying(voice)) Mix_HaltChannel(voice.channel);
}

// ---- buses

void Mixer::SetDecibels(Bus bus, float decibels) {
  const float linear = ToLinear(decibels);
  gains_[Index(bus)] = {.decibels = decibels, .linear = linear, .target = linear};
}

void Mixer::Fade(Bus bus, float linear, float seconds) {
  if (seconds <= 0) return SetDecibels(bus, ToDecibels(linear));
  Gain& gain = gains_[Index(bus)];
  gain.target = linear;
  gain.secondsLeft = seconds;
}

float Mixer::Heard(Bus bus) const {
  const float own = gains_[Index(bus)].linear;
  switch (bus) {
    case Bus::MusicA:
    case Bus::MusicB: return own * Heard(Bus::MusicGroup);
    case Bus::MusicGroup:
    case Bus::Jingles: return own * Heard(Bus::Music);
    default: return own;
  }
}

void Mixer::SetVolume(int channel) {
  Playing& playing = playing_[static_cast<size_t>(channel)];
  const float heard = std::clamp(playing.volume * Heard(playing.bus), 0.f, 1.f);
  const int volume = static_cast<int>(std::lround(heard * MIX_MAX_VOLUME));
  if (volume != std::exchange(playing.set, volume)) Mix_Volume(channel, volume);
}

void Mixer::Step(float gameTime) {
  ++steps_;
  for (Gain& gain : gains_) {
    if (gain.secondsLeft <= 0) continue;
    const float share = std::min(1.f, gameTime / gain.secondsLeft);
    // Ducking sounds even in decibels. Two tracks that cross would leave a hole that way.
    const bool ducks = &gain == &gains_[Index(Bus::MusicGroup)];
    gain.linear = ducks ? ToLinear(std::lerp(gain.decibels, ToDecibels(gain.target), share))
                        : std::lerp(gain.linear, gain.target, share);
    gain.decibels = ToDecibels(gain.linear);
    gain.secondsLeft -= gameTime;
  }
  // After one second, two, four and so on: each time the game stands still for a moment.
  if (!lostDriver_.empty() && ++stepsOfSilence_ >= 64 && std::has_single_bit(stepsOfSilence_)) LookForDevice();
  for (int channel = 0; channel < kVoices; ++channel) {
    if (playing_[static_cast<size_t>(channel)].number != 0) SetVolume(channel);
  }
}

void Mixer::Pause(bool paused) {
  if (paused) {
    Mix_Pause(-1);
  } else {
    Mix_Resume(-1);
  }
}

}  // namespace morvane::engine
