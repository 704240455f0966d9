#include "engine/sound/audio_source.h"

namespace morvane::engine {

void AudioSource::Play() {
  Stop();
  if (Mixer* mixer = Mixer::Instance(); mixer && clip && IsRunning()) voice_ = mixer->Play(*clip, bus, volume, loop);
}

void AudioSource::Stop() {
  if (Mixer* mixer = Mixer::Instance()) mixer->Stop(voice_);
}

bool AudioSource::IsPlaying() const {
  const Mixer* mixer = Mixer::Instance();
  return mixer && mixer->IsPlaying(voice_);
}

void AudioSource::PlayOneShot(SoundRef sound, float soundVolume) {
  Mixer* mixer = Mixer::Instance();
  if (!mixer || !sound || !IsRunning()) return;
  std::erase_if(oneShots_, [mixer](Voice voice) { return !mixer->IsPlaying(voice); });
  oneShots_.push_back(mixer->Play(*sound, bus, volume * soundVolume));
}

void AudioSource::OnEnable() {
  if (playsAtOnce) Play();
}

void AudioSource::OnDisable() {
  Stop();
  if (Mixer* mixer = Mixer::Instance()) {
    for (const Voice voice : oneShots_) mixer->Stop(voice);
  }
  oneShots_.clear();
}

void AudioSource::Serialize(Archive& ar) {
  ar.Main("clip", clip);
  ar("volume", volume);
  ar("loop", loop);
  ar("playsAtOnce", playsAtOnce);
  ar("bus", bus);
}

}  // namespace morvane::engine
