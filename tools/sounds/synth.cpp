#include "synth.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numbers>
#include <random>

#include "measure.h"

namespace {

constexpr float kTau = 2 * std::numbers::pi_v<float>;
constexpr float kHighestPeak = 0.7f;        // -3 dB
constexpr float kInstrumentLoudness = -10;  // of a middle c at volume 1

float At(const Glide& glide, float progress, float note) {
  return (glide.timesNote ? note : 1) * glide.from * std::pow(glide.to / glide.from, progress);
}

// Rounds the corner of a saw or square wave, which would whistle otherwise. `phase` and `step` are parts of a turn.
float Corner(float phase, float step) {
  if (phase < step) return -std::pow(phase / step - 1, 2.0f);
  if (phase > 1 - step) return std::pow((phase - 1) / step + 1, 2.0f);
  return 0;
}

float Sine(float phase, float) { return std::sin(kTau * phase); }
float Triangle(float phase, float) { return 1 - 4 * std::abs(std::fmod(phase + 0.25f, 1.0f) - 0.5f); }
float Saw(float phase, float step) { return 2 * phase - 1 - Corner(phase, step); }
float Square(float phase, float step) { return Saw(std::fmod(phase + 0.5f, 1.0f), step) - Saw(phase, step); }

const std::map<std::string, float (*)(float phase, float step)> kShapes = {
    {"sine", Sine}, {"triangle", Triangle}, {"saw", Saw}, {"square", Square}};

// Low, high and band pass in one (state variable filter).
class Filter {
 public:
  enum Kind { kLow, kHigh, kBand };

  Filter(Kind kind, float ring) : kind_(kind), damping_(1 / (0.7f + ring)) {}

  void Tune(float hertz) { g_ = std::tan(std::numbers::pi_v<float> * std::clamp(hertz, 10.0f, 0.45f * kRate) / kRate); }

  float Next(float in) {
    const float band = (g_ * (in - low_) + band_) / (1 + g_ * (g_ + damping_));
    const float low = low_ + g_ * band;
    band_ = 2 * band - band_;
    low_ = 2 * low - low_;
    if (kind_ == kLow) return low;
    return kind_ == kBand ? band * damping_ : in - damping_ * band - low;
  }

 private:
  Kind kind_;
  float damping_, g_ = 0, low_ = 0, band_ = 0;
};

// A plucked string: a short burst of noise runs round and loses its edge.
class String {
 public:
  String(float hertz, float fade, std::mt19937& random) {
    const float period = kRate / hertz - 0.5f;  // the averaging below takes half a step
    line_.resize(static_cast<size_t>(period));
    const float rest = period - line_.size();
    allpass_ = (1 - rest) / (1 + rest);
    loss_ = std::pow(10.0f, -3 * period / std::max<float>(ToFrames(fade), 1));
    float last = 0;
    for (float& value : line_) last = value = 0.5f * last + std::uniform_real_distribution<float>(-1, 1)(random);
  }

  float Next() {
    const float out = line_[at_];
    const float soft = loss_ * 0.5f * (out + last_);
    last_ = out;
    const float tuned = allpass_ * (soft - tunedLast_) + softLast_;
    softLast_ = soft;
    tunedLast_ = tuned;
    line_[at_] = tuned;
    at_ = (at_ + 1) % line_.size();
    return out;
  }

 private:
  std::vector<float> line_;
  size_t at_ = 0;
  float allpass_, loss_, last_ = 0, softLast_ = 0, tunedLast_ = 0;
};

// Eight delay lines that feed each other: the room around the stage.
class Room {
 public:
  explicit Room(float length) {
    for (size_t i = 0; i < kLines; ++i) {
      lines_[i].assign(ToFrames(kDelays[i]), 0);
      gains_[i] = std::pow(10.0f, -3 * kDelays[i] / length);
    }
    for (size_t i = 0; i < spreads_.size(); ++i) spreads_[i].assign(ToFrames(kSpreads[i]), 0);
  }

  Frame Next(Frame in) {
    for (size_t i = 0; i < spreads_.size(); ++i) {
      float& old = spreads_[i][time_ % spreads_[i].size()];
      float& value = in[i % 2];
      const float fresh = value + 0.6f * old;
      value = old - 0.6f * fresh;
      old = fresh;
    }
    std::array<float, kLines> out;
    float sum = 0;
    for (size_t i = 0; i < kLines; ++i) {
      dull_[i] += 0.45f * (lines_[i][time_ % lines_[i].size()] - dull_[i]);
      out[i] = dull_[i] * gains_[i];
      sum += out[i];
    }
    Frame heard{};
    for (size_t i = 0; i < kLines; ++i) {
      lines_[i][time_ % lines_[i].size()] = in[i % 2] + out[i] - sum * 2 / kLines;
      heard[i % 2] += out[i] * (i % 4 < 2 ? 0.5f : -0.5f);
    }
    ++time_;
    return heard;
  }

 private:
  static constexpr size_t kLines = 8;
  static constexpr float kDelays[kLines] = {31.7f, 37.1f, 41.3f, 43.9f, 53.3f, 59.9f, 67.3f, 73.1f};
  static constexpr float kSpreads[] = {5.1f, 5.7f, 11.9f, 12.7f};

  std::array<std::vector<float>, kLines> lines_;
  std::array<std::vector<float>, 4> spreads_;
  std::array<float, kLines> gains_, dull_{};
  size_t time_ = 0;
};

class Renderer {
 public:
  Renderer(const Sound& sound, const std::map<std::string, Sound>& sounds) : sound_(sound) {
    if (sound.loops) dry_.resize(ToFrames(sound.bar * sound.bars)), wet_.resize(dry_.size());
    for (const Layer& layer : sound.layers) Play(layer, {}, {});
    for (Voice voice : sound.voices) {
      const Sound& instrument = sounds.at(voice.instrument);
      voice.volume *= EvenGain(instrument);
      for (const Note& note : voice.notes) {
        for (const Layer& layer : instrument.layers) Play(layer, note, voice);
      }
    }
  }

  Audio Finish() {
    if (sound_.drive > 0) {
      for (Frame& frame : dry_) {
        for (float& value : frame) value = std::tanh(value * sound_.drive) / sound_.drive;
      }
    }
    if (!sound_.loops) {
      dry_.resize(dry_.size() + ToFrames(sound_.room > 0 ? sound_.roomLength : 0) +
                  ToFrames(sound_.echo > 0 ? 6 * sound_.echoTime : 0));
      wet_.resize(dry_.size());
    }
    AddEcho();
    AddRoom();
    SetLevel();
    if (!sound_.loops) CutSilence();
    return std::move(dry_);
  }

 private:
  // Makes all instruments equally loud, so that a volume means the same for each.
  static float EvenGain(const Sound& instrument) {
    const Sound nothing;
    Renderer alone(nothing, {});
    for (const Layer& layer : instrument.layers) alone.Play(layer, {0, 500, 261.6f, 1}, {});
    return std::pow(10.0f, (kInstrumentLoudness - Loudness(alone.dry_)) / 20);
  }

  void Play(const Layer& layer, const Note& note, const Voice& voice) {
    const float hold = layer.holdsNote ? std::max(note.length - layer.attack, 0.0f) : layer.hold;
    const size_t attack = ToFrames(layer.attack), held = attack + ToFrames(hold), length = held + ToFrames(layer.fade);
    const size_t start = ToFrames(note.start + layer.at);
    const float pan = std::clamp(layer.pan + voice.pan, -1.0f, 1.0f);
    const float volume = layer.volume * note.volume * voice.volume;
    const Frame sides{volume * std::sqrt(0.5f * (1 - pan)), volume * std::sqrt(0.5f * (1 + pan))};
    const float room = layer.room * voice.room;

    std::vector<std::pair<Filter, Glide>> filters;
    if (layer.low) filters.emplace_back(Filter(Filter::kLow, layer.ring), *layer.low);
    if (layer.high) filters.emplace_back(Filter(Filter::kHigh, layer.ring), *layer.high);
    if (layer.band) filters.emplace_back(Filter(Filter::kBand, layer.ring), *layer.band);

    const auto wave = MakeWave(layer, note.hertz);
    const float fall = std::pow(10.0f, -3.0f / std::max<size_t>(length - held, 1));  // by 60 dB
    float level = 1, hertz = 0;
    for (size_t i = 0; i < length; ++i) {
      if (i % 32 == 0) {
        const float progress = static_cast<float>(i) / length;
        const float wobble = std::sin(kTau * layer.vibratoRate * i / kRate) * std::min(1.0f, i / (0.3f * kRate));
        hertz = At(layer.pitch, progress, note.hertz) * std::exp2(layer.vibrato * wobble / 1200);
        for (auto& [filter, glide] : filters) filter.Tune(At(glide, progress, note.hertz));
      }
      if (i >= held) level *= fall;
      float value = wave(hertz) * (i < attack ? static_cast<float>(i) / attack : level);
      for (auto& [filter, glide] : filters) value = filter.Next(value);
      Add(start + i, {value * sides[0], value * sides[1]}, room);
    }
  }

  std::function<float(float)> MakeWave(const Layer& layer, float note) {
    if (layer.source == "noise") {
      return [this](float) { return std::uniform_real_distribution<float>(-1, 1)(random_); };
    }
    if (layer.source == "string") {
      return [string = String(At(layer.pitch, 0, note), layer.fade, random_)](float) mutable { return string.Next(); };
    }
    return [shape = kShapes.at(layer.source), phase = 0.0f](float hertz) mutable {
      const float now = phase, step = hertz / kRate;
      phase = std::fmod(phase + step, 1.0f);
      return shape(now, step);
    };
  }

  // In a loop, what rings on after the end is heard at the beginning.
  void Add(size_t at, Frame frame, float room) {
    if (sound_.loops) {
      at %= dry_.size();
    } else if (at >= dry_.size()) {
      dry_.resize(at + 1), wet_.resize(at + 1);
    }
    for (int side : {0, 1}) {
      dry_[at][side] += frame[side];
      wet_[at][side] += frame[side] * room;
    }
  }

  void AddEcho() {
    if (sound_.echo <= 0) return;
    const size_t delay = ToFrames(sound_.echoTime);
    for (Audio* audio : {&dry_, &wet_}) {
      const Audio clean = *audio;
      float volume = sound_.echo;
      for (int turn = 1; turn <= 6; ++turn, volume *= sound_.echo) {
        for (size_t i = 0; i < clean.size(); ++i) {
          const size_t at = i + turn * delay;
          if (at >= clean.size() && !sound_.loops) break;
          for (int side : {0, 1}) (*audio)[at % clean.size()][side] += volume * clean[i][(side + turn) % 2];
        }
      }
    }
  }

  // A loop goes through the room twice: the second time, the end of the first is still in the air.
  void AddRoom() {
    if (sound_.room <= 0) return;
    Room room(sound_.roomLength);
    if (sound_.loops) {
      for (const Frame& frame : wet_) room.Next(frame);
    }
    for (size_t i = 0; i < dry_.size(); ++i) {
      const Frame heard = room.Next(wet_[i]);
      for (int side : {0, 1}) dry_[i][side] += sound_.room * heard[side];
    }
  }

  void SetLevel() {
    const float wanted = std::pow(10.0f, (sound_.loudness - Loudness(dry_)) / 20);
    const float gain = std::min(wanted, kHighestPeak / Peak(dry_));
    for (Frame& frame : dry_) {
      for (float& value : frame) value *= gain;
    }
  }

  void CutSilence() {
    const float silence = Peak(dry_) / 250;
    while (!dry_.empty() && std::abs(dry_.back()[0]) + std::abs(dry_.back()[1]) < silence) dry_.pop_back();
    const size_t fade = std::min(dry_.size(), ToFrames(30));
    for (size_t i = 0; i < fade; ++i) {
      for (float& value : dry_[dry_.size() - 1 - i]) value *= static_cast<float>(i) / fade;
    }
  }

  const Sound& sound_;
  Audio dry_, wet_;  // wet: what the room hears
  std::mt19937 random_{1};
};

}  // namespace

Audio Render(const Sound& sound, const std::map<std::string, Sound>& sounds) {
  return Renderer(sound, sounds).Finish();
}
