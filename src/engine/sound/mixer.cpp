#include "engine/sound/mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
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

Mixer::Mixer(bool silent) {
  if (silent) SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
    kLog.Info(std::string("No sound: ") + SDL_GetError());
    return;
  }
  if (Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) {
    kLog.Info(std::string("No sound: ") + SDL_GetError());
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return;
  }
  hasDevice_ = true;
  Mix_AllocateChannels(kVoices);
}

Mixer::~Mixer() {
  if (!hasDevice_) return;
  Mix_HaltChannel(-1);
  for (const auto& [sound, loaded] : sounds_) Mix_FreeChunk(loaded.chunk);
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

// ---- sounds

Mixer::Loaded* Mixer::Load(const Sound& sound) {
  if (!hasDevice_) return nullptr;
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
  const int channel = hasDevice_ ? Mix_GroupAvailable(-1) : -1;
  if (channel < 0) return {};  // with so many at once nobody misses one more
  const Voice voice{channel, ++lastNumber_};
  playing_[static_cast<size_t>(channel)] = {voice.number, bus, volume};
  SetVolume(channel);
  if (loop && PlayStream(sound.path, channel)) return voice;

  Loaded* const loaded = Load(sound);
  if (!loaded || (loaded->begun == steps_ && IsPlaying(loaded->latest))) return {};
  if (Mix_PlayChannel(channel, loaded->chunk, loop ? -1 : 0) < 0) return {};
  loaded->latest = voice;
  loaded->begun = steps_;
  return voice;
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
  if (!hasDevice_) return;
  for (int channel = 0; channel < kVoices; ++channel) {
    if (playing_[static_cast<size_t>(channel)].number != 0) SetVolume(channel);
  }
}

void Mixer::Pause(bool paused) {
  if (!hasDevice_) return;
  if (paused) {
    Mix_Pause(-1);
  } else {
    Mix_Resume(-1);
  }
}

}  // namespace morvane::engine
