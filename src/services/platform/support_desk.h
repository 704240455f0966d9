#pragma once
// Where players write to the studio, and get an answer. This one has no letters: a library of such a desk takes its
// place.
#include <cstdint>

#include "foundation/base/one.h"

namespace morvane::services {

class SupportDesk : public One<SupportDesk> {
 public:
  virtual ~SupportDesk() = default;
  virtual void ShowConversation() {}
  virtual void ShowFAQs() {}
  virtual void RequestUnreadMessageCount() {}  // the answer comes later
  int32_t unreadMessages = 0;                  // as far as the desk has told
};

}  // namespace morvane::services
