#include "ui/sound/sounds.h"

#include "engine/sound/audio_source.h"
#include "ui/sound/audio_manager.h"

namespace morvane::ui {

void AudioClipWithVolumeConfig::Serialize(Archive& ar) {
  ar.Main("clip", clip);
  ar("volume", volume);
}

static const AudioClipWithVolumeConfig* PickOne(const std::vector<AudioClipWithVolumeConfig>& clips) {
  const AudioManager* audio = AudioManager::Instance();
  return audio && !clips.empty() ? &clips[audio->Choose(clips.size())] : nullptr;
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
