#include "ui/effects/effect.h"

#include "ui/controls/localizable_text.h"
#include "ui/sound/audio_manager.h"

namespace morvane::ui {

void FullScreenFX::OnPooledInit() {
  timer_ = 0;
  finished_.clear();
}

void FullScreenFX::OnPlaybackFinished() {
  for (const auto& callback : std::exchange(finished_, {})) callback();
}

void FullScreenFX::Update() {
  timer_ += FrameTime();
  if (!IsOver()) return;
  OnPlaybackFinished();
  Release();
}

// ---- words

void FullScreenTextFx::OnPooledInit() {
  FullScreenFX::OnPooledInit();
  if (auto* audio = AudioManager::Instance()) audio->PlayMusicOneShot(audio_);
}

void FullScreenTextFx::SetText(const std::string& text) { text1_->SetText(text); }

void FullScreenTextFx::SetText(const std::string& first, const std::string& second) {
  text1_->SetText(first);
  if (text2_) text2_->SetText(second);
}

void FullScreenTextFx::Serialize(Archive& ar) {
  FullScreenFX::Serialize(ar);
  ar("text1", text1_);
  ar.Optional("text2", text2_);
  ar("audio", audio_);
}

void MessageBoxScreenFx::SetText(const std::string& header, const std::string& text) {
  header_->SetText(header);
  text_->SetText(text);
}

void MessageBoxScreenFx::Serialize(Archive& ar) {
  FullScreenFX::Serialize(ar);
  ar("header", header_);
  ar("text", text_);
}

}  // namespace morvane::ui
