#pragma once
// What a token says of itself, behind its first dot. Only the server can tell whether it is true.
#include <optional>
#include <string>

#include "foundation/storage/archive.h"

namespace morvane::services {

struct TokenPayload {
  std::string userId;
  std::string clanId;
  int32_t exp = 0;  // when it expires, in unix seconds

  static std::optional<TokenPayload> Of(const std::string& token);  // none when it cannot be read
  void Serialize(Archive& ar);
};

}  // namespace morvane::services
