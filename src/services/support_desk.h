#pragma once
// Where players ask the studio for help. There is no desk yet: one that can be reached takes this place.
#include "foundation/one.h"

namespace morvane::services {

class SupportDesk : public One<SupportDesk> {
 public:
  virtual ~SupportDesk() = default;
  // What is known of the answers that wait for the player, and a request to look again.
  virtual int UnreadMessageCount() const { return 0; }
  virtual void RequestUnreadMessageCount() {}
  virtual void ShowConversation() {}
  virtual void ShowFAQs() {}
};

}  // namespace morvane::services
