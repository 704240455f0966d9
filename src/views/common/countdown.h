#pragma once
// Says how much time is left, in the "##1##" of the text that it is put on. Tell it in each frame: it writes only when
// the second has changed, and stops at zero.
//
//   text timer: "Ends in ##1##"          Part<Countdown> timer_;
//                                        timer_->Show(end - now);
#include "engine/scene/component.h"
#include "foundation/time/date_time.h"

namespace morvane::views {

class Countdown final : public Component {
 public:
  enum class Form { Short, Clock };  // "3h 4m" and "03:04:05"
  void Show(TimeSpan left, Form form = Form::Short);

 private:
  int64_t shownSeconds_ = -1;
};

}  // namespace morvane::views
