#include "views/common/countdown.h"

#include "engine/scene/scene_object.h"
#include "foundation/text/time_format.h"
#include "ui/controls/localizable_text.h"

namespace morvane::views {

void Countdown::Show(TimeSpan left, Form form) {
  const int64_t seconds = std::max<int64_t>(left.Ticks(), 0) / TimeSpan::kTicksPerSecond;
  if (seconds == std::exchange(shownSeconds_, seconds)) return;
  Object().Get<LocalizableText>()->SetText(form == Form::Short ? TimespanToShortFormattedString(left, 2)
                                                               : TimespanToTrimmedFormattedString(left, true));
}

}  // namespace morvane::views
