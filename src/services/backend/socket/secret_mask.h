#pragma once
// A server may quote what it was told: "Wrong password: ...". This remembers the secrets that were sent last, and takes
// them out of a text before it is logged.
#include <deque>
#include <string>
#include <string_view>

#include "foundation/base/namespaces.h"

namespace morvane::services {

class SecretMask {
 public:
  void LearnFrom(std::string_view sentJson);
  std::string Apply(std::string_view text) const;  // also cuts it to a few lines' length

 private:
  std::deque<std::string> secrets_;  // the newest last
};

}  // namespace morvane::services
