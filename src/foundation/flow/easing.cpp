#include "foundation/flow/easing.h"

#include <cmath>
#include <numbers>

namespace morvane::foundation {
namespace {

enum class Family : uint8_t { Linear, Quad, Cubic, Quart, Quint, Sine, Expo, Circ, Back, Elastic, Bounce };
enum class Variant : uint8_t { In, Out, InOut, OutIn };
struct Curve {
  const char* name;
  Family family;
  Variant variant;
};

// In the order of `SplineEasing`.
constexpr Curve kCurves[] = {
    {"Linear", Family::Linear, Variant::In},
    {"QuadOut", Family::Quad, Variant::Out},
    {"QuadIn", Family::Quad, Variant::In},
    {"QuadOutIn", Family::Quad, Variant::OutIn},
    {"QuadInOut", Family::Quad, Variant::InOut},
    {"ExpoOut", Family::Expo, Variant::Out},
    {"ExpoIn", Family::Expo, Variant::In},
    {"ExpoOutIn", Family::Expo, Variant::OutIn},
    {"ExpoInOut", Family::Expo, Variant::InOut},
    {"CircOut", Family::Circ, Variant::Out},
    {"CircIn", Family::Circ, Variant::In},
    {"CircOutIn", Family::Circ, Variant::OutIn},
    {"CircInOut", Family::Circ, Variant::InOut},
    {"BounceIn", Family::Bounce, Variant::In},
    {"BounceOut", Family::Bounce, Variant::Out},
    {"BounceInOut", Family::Bounce, Variant::InOut},
    {"BounceOutIn", Family::Bounce, Variant::OutIn},
    {"BackIn", Family::Back, Variant::In},
    {"BackOut", Family::Back, Variant::Out},
    {"BackInOut", Family::Back, Variant::InOut},
    {"BackOutIn", Family::Back, Variant::OutIn},
    {"SineIn", Family::Sine, Variant::In},
    {"SineOut", Family::Sine, Variant::Out},
    {"SineInOut", Family::Sine, Variant::OutIn},  // unlike the others of that name: fast, slow, fast
    {"SineOutIn", Family::Sine, Variant::OutIn},
    {"CubicIn", Family::Cubic, Variant::In},
    {"CubicOut", Family::Cubic, Variant::Out},
    {"CubicInOut", Family::Cubic, Variant::InOut},
    {"CubicOutIn", Family::Cubic, Variant::OutIn},
    {"QuartIn", Family::Quart, Variant::In},
    {"QuartOut", Family::Quart, Variant::Out},
    {"QuartInOut", Family::Quart, Variant::InOut},
    {"QuartOutIn", Family::Quart, Variant::OutIn},
    {"QuintIn", Family::Quint, Variant::In},
    {"QuintOut", Family::Quint, Variant::Out},
    {"QuintInOut", Family::Quint, Variant::InOut},
    {"QuintOutIn", Family::Quint, Variant::OutIn},
    {"ElasticIn", Family::Elastic, Variant::In},
    {"ElasticOut", Family::Elastic, Variant::Out},
    {"ElasticInOut", Family::Elastic, Variant::InOut},
    {"ElasticOutIn", Family::Elastic, Variant::OutIn},
};
static_assert(std::size(kCurves) == static_cast<size_t>(SplineEasing::ElasticOutIn) + 1);

// These constants have single precision, for `double` too.
constexpr float kOvershoot = 1.70158f;
constexpr float kOvershootInOut = 2.5949095f;

template <class Real>
Real BounceOut(Real x) {
  constexpr float breaks[] = {1 / 2.75f, 2 / 2.75f, 2.5f / 2.75f, 2};
  constexpr float offsets[] = {0, 1.5f / 2.75f, 2.25f / 2.75f, 2.625f / 2.75f};
  constexpr float additions[] = {0, 0.75f, 0.9375f, 0.984375f};
  size_t i = 0;
  while (i < 3 && x >= Real{breaks[i]}) ++i;
  x -= Real{offsets[i]};
  return Real{7.5625f} * x * x + Real{additions[i]};
}

// The curve that begins slowly. All others are made of it by mirroring and joining halves.
template <class Real>
Real In(Family family, Real x, bool half) {
  constexpr Real pi = std::numbers::pi_v<Real>;
  if (x <= 0) return 0;
  if (x >= 1) return 1;
  switch (family) {
    case Family::Linear: return x;
    case Family::Quad: return x * x;
    case Family::Cubic: return x * x * x;
    case Family::Quart: return x * x * x * x;
    case Family::Quint: return x * x * x * x * x;
    case Family::Sine: return 1 - std::cos(x * pi / 2);
    case Family::Expo: return std::pow(Real{2}, 10 * (x - 1));
    case Family::Circ: return 1 - std::sqrt(1 - x * x);
    case Family::Back: {
      const Real overshoot = half ? kOvershootInOut : kOvershoot;
      return x * x * ((overshoot + 1) * x - overshoot);
    }
    case Family::Elastic: {
      const Real period = half ? Real{0.45} : Real{0.3};
      return -std::pow(Real{2}, 10 * (x - 1)) * std::sin((x - 1 - period / 4) * 2 * pi / period);
    }
    case Family::Bounce: return 1 - BounceOut(1 - x);
  }
  return x;
}

}  // namespace

EnumNames NamesOf(SplineEasing) {
  static const auto names = [] {
    std::array<const char*, std::size(kCurves)> all{};
    std::ranges::transform(kCurves, all.begin(), &Curve::name);
    return all;
  }();
  return {names.data(), static_cast<int>(names.size())};
}

template <class Real>
Real Ease(SplineEasing easing, Real x) {
  const auto index = static_cast<size_t>(easing);
  if (index >= std::size(kCurves)) return x;
  const auto [name, family, variant] = kCurves[index];
  const auto in = [family](Real t) { return In(family, t, false); };
  const auto out = [in](Real t) { return 1 - in(1 - t); };
  const auto inHalf = [family](Real t) { return In(family, t, true) / 2; };
  switch (variant) {
    case Variant::In: return in(x);
    case Variant::Out: return out(x);
    case Variant::InOut: return x < Real{0.5} ? inHalf(2 * x) : 1 - inHalf(2 - 2 * x);
    case Variant::OutIn: return x < Real{0.5} ? out(2 * x) / 2 : (1 + in(2 * x - 1)) / 2;
  }
  return x;
}
template float Ease(SplineEasing, float);
template double Ease(SplineEasing, double);

}  // namespace morvane::foundation
