#pragma once
// What plays for a moment above all screens: bursts, banners, notices. The effect layer starts them, and they go by
// themselves.
#include <functional>
#include <string>
#include <vector>

#include "engine/stage/burst.h"
#include "foundation/content/part.h"
#include "ui/effects/object_pool.h"
#include "ui/sound/sounds.h"

namespace morvane::ui {

class LocalizableText;

class FullScreenFX : public Poolable {
 public:
  // Runs once, when the effect is over.
  void AddPlaybackFinishedCallback(std::function<void()> callback) { finished_.push_back(std::move(callback)); }

  void Serialize(Archive& ar) override { ar("lifetime", lifetime_); }

 protected:
  virtual bool IsOver() const { return timer_ > lifetime_; }
  void OnPlaybackFinished();

  void OnPooledInit() override;
  void Update() override;

  float timer_ = 0;

 private:
  float lifetime_ = 2;
  std::vector<std::function<void()>> finished_;
};

// The burst of a pressed button.
class ButtonFX final : public FullScreenFX {
 public:
  void Serialize(Archive& ar) override { ar("burst", burst_); }

 private:
  bool IsOver() const override { return timer_ > 0 && !burst_->particles.IsPlaying(); }
  void OnEnable() override { burst_->particles.Play(); }
  Part<Burst> burst_;
};

// Large words over everything, with a jingle.
class FullScreenTextFx final : public FullScreenFX {
 public:
  void SetText(const std::string& text);
  void SetText(const std::string& first, const std::string& second);
  void Serialize(Archive& ar) override;

 private:
  void OnPooledInit() override;
  Part<LocalizableText> text1_, text2_;
  AudioClipWithVolumeConfig audio_;
};

// A notice that needs no answer. Short ones have a small box, long ones wrap.
class MessageBoxScreenFx final : public FullScreenFX {
 public:
  void SetText(const std::string& header, const std::string& text);
  void Serialize(Archive& ar) override;

 private:
  Part<LocalizableText> header_, text_;
};

}  // namespace morvane::ui
