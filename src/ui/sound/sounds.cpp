#include "ui/sound/sounds.h"

#include "engine/sound/audio_source.h"
#include "foundation/base/random.h"

namespace morvane::ui {

void AudioClipWithVolumeConfig::Serialize(Archive& ar) {
  ar.Main("clip", clip);
  ar("volume", volume);
}

static const AudioClipWithVolumeConfig* PickOne(const std::vector<AudioClipWithVolumeConfig>& clips) {
  if (clips.empty()) return nullptr;
  Random* random = Random::Instance();
  return &clips[random ? static_cast<size_t>(random->Below(static_cast<int32_t>(clips.size()))) : 0];
}

void SoundEvent::PlaySound(AudioSource& source) const {
  if (const auto* sound = PickOne(audioClips)) source.PlayOneShot(sound->clip, sound->volume);
}

void SoundEvent::PlayAsMenuSound() const {
  if (const auto* sound = PickOne(audioClips)) PlayMenuSound(*sound);
}

void SoundEvent::Serialize(Archive& ar) { ar.Main("audioClips", audioClips); }

void PlayMenuSound(const AudioClipWithVolumeConfig& sound) {
  Mixer* mixer = Mixer::Instance();
  if (mixer && sound.clip) mixer->Play(*sound.clip, Bus::Effects, sound.volume);
}

}  // namespace morvane::ui
