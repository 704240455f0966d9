#pragma once
// Movements and numbers that follow a curve from one value to another (Robert Penner's equations).
//
//   DoubleEasing easing(shown, cash, 0.25, SplineEasing::SineOut);
//   easing.Increase(frameTime);
//   Show(easing.Current());
#include <algorithm>
#include <type_traits>

#include "foundation/storage/archive.h"

namespace morvane::foundation {

// clang-format off
enum class SplineEasing : int32_t {
  Linear,
  QuadOut, QuadIn, QuadOutIn, QuadInOut,
  ExpoOut, ExpoIn, ExpoOutIn, ExpoInOut,
  CircOut, CircIn, CircOutIn, CircInOut,
  BounceIn, BounceOut, BounceInOut, BounceOutIn,
  BackIn, BackOut, BackInOut, BackOutIn,
  SineIn, SineOut, SineInOut, SineOutIn,
  CubicIn, CubicOut, CubicInOut, CubicOutIn,
  QuartIn, QuartOut, QuartInOut, QuartOutIn,
  QuintIn, QuintOut, QuintInOut, QuintOutIn,
  ElasticIn, ElasticOut, ElasticInOut, ElasticOutIn,
};
// clang-format on
EnumNames NamesOf(SplineEasing);

// How far the change has come, 0 at the start and 1 at the end, after this part of the time (0 to 1).
template <class Real>
Real Ease(SplineEasing easing, Real time);
extern template float Ease(SplineEasing, float);
extern template double Ease(SplineEasing, double);

// `Value` is a number or a vector; `Real` is the precision of its time.
template <class Value, class Real = float>
class Easing {
 public:
  Easing(Value from, Value to, Real duration, SplineEasing easing)
      : from_(from), change_(to - from), duration_(duration), easing_(easing), current_(from) {
    // A double without duration stays at its start: set the number itself where nothing is eased.
    if constexpr (!std::is_same_v<Value, double>) {
      if (duration <= 0) current_ = to;
    }
  }

  void Increase(Real seconds) {
    if (duration_ > 0) SetTime(elapsed_ + seconds);
  }
  void SetTime(Real elapsed) {
    elapsed_ = std::min(elapsed, duration_);
    if (duration_ > 0) current_ = change_ * Ease(easing_, elapsed_ / duration_) + from_;
  }
  bool EndReached() const { return duration_ <= elapsed_; }
  const Value& Current() const { return current_; }

 private:
  Value from_;
  Value change_;
  Real duration_;
  Real elapsed_ = 0;
  SplineEasing easing_;
  Value current_;
};
using ValueEasing = Easing<float>;
using DoubleEasing = Easing<double, double>;

}  // namespace morvane::foundation
