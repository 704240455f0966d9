#include "measure.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

struct Biquad {
  double b0, b1, b2, a1, a2;
  double s1 = 0, s2 = 0;

  double Next(double in) {
    const double out = b0 * in + s1;
    s1 = b1 * in - a1 * out + s2;
    s2 = b2 * in - a2 * out;
    return out;
  }
};

// The two filters of BS.1770: the head makes high tones louder, and very low ones hardly count.
Biquad HeadFilter() {
  const double k = std::tan(std::numbers::pi * 1681.974450955533 / kRate), q = 0.7071752369554196;
  const double high = std::pow(10, 3.999843853973347 / 20), band = std::pow(high, 0.4996667741545416);
  const double a0 = 1 + k / q + k * k;
  return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
          2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

Biquad CutBelow(double hertz, double q) {
  const double k = std::tan(std::numbers::pi * hertz / kRate);
  const double a0 = 1 + k / q + k * k;
  return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}
Biquad LowCut() { return CutBelow(38.13547087602444, 0.5003270373238773); }

float Step(const Frame& a, const Frame& b) { return std::abs(a[0] - b[0]) + std::abs(a[1] - b[1]); }

}  // namespace

float ToDecibels(float value) { return 20 * std::log10(std::max(value, 1e-6f)); }

float Peak(const Audio& audio) {
  float peak = 1e-6f;
  for (const Frame& frame : audio) peak = std::max({peak, std::abs(frame[0]), std::abs(frame[1])});
  return peak;
}

float Loudness(const Audio& audio) {
  const size_t part = ToFrames(100);
  std::vector<double> energy(audio.size() / part + 4);
  for (int side : {0, 1}) {
    Biquad head = HeadFilter(), cut = LowCut();
    for (size_t i = 0; i < audio.size(); ++i) {
      const double value = cut.Next(head.Next(audio[i][side]));
      energy[i / part] += value * value;
    }
  }
  double loudest = 1e-9;
  for (size_t i = 0; i + 4 <= energy.size(); ++i) {
    loudest = std::max(loudest, (energy[i] + energy[i + 1] + energy[i + 2] + energy[i + 3]) / (4 * part));
  }
  return static_cast<float>(-0.691 + 10 * std::log10(loudest));
}

float LoudnessOnPhone(const Audio& audio) {
  constexpr double kHertz = 500;
  const double half = std::tan(std::numbers::pi * kHertz / kRate);
  const float gain = static_cast<float>(1 / (1 + half / std::numbers::sqrt2 * 2 + half * half));
  Audio heard = audio;
  for (int side : {0, 1}) {
    Biquad speaker = CutBelow(kHertz, 1 / std::numbers::sqrt2);
    for (Frame& frame : heard) frame[side] = gain * static_cast<float>(speaker.Next(frame[side]));
  }
  return Loudness(heard);
}

float Brightness(const Audio& audio) {
  double change = 0, all = 1e-12;
  for (size_t i = 1; i < audio.size(); ++i) {
    for (int side : {0, 1}) {
      change += std::pow(audio[i][side] - audio[i - 1][side], 2);
      all += std::pow(audio[i][side], 2);
    }
  }
  return static_cast<float>(std::sqrt(change / all) * kRate / (2 * std::numbers::pi));
}

float LoopStep(const Audio& audio) {
  const size_t around = std::min(audio.size() / 2, ToFrames(20));
  float usual = 1e-6f;
  for (size_t i = 1; i < around; ++i) {
    usual = std::max({usual, Step(audio[i], audio[i - 1]), Step(audio[audio.size() - i], audio[audio.size() - i - 1])});
  }
  return Step(audio.back(), audio.front()) / usual;
}
