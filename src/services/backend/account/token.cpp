#include "services/backend/account/token.h"

#include "foundation/storage/base64.h"
#include "foundation/storage/json_archive.h"

namespace morvane::services {

// In either alphabet of Base64, and without its padding.
std::optional<TokenPayload> TokenPayload::Of(const std::string& token) {
  const size_t dot = token.find('.');
  if (dot == token.npos) return {};
  std::string part = token.substr(dot + 1, token.find('.', dot + 1) - dot - 1);
  std::ranges::replace(part, '-', '+');
  std::ranges::replace(part, '_', '/');
  part.resize((part.size() + 3) / 4 * 4, '=');
  TokenPayload payload;
  if (!FromJson(FromBase64(part).value_or(""), payload)) return {};
  return payload;
}

void TokenPayload::Serialize(Archive& ar) {
  ar("userId", userId);
  ar("clanId", clanId);
  ar("exp", exp);
}

}  // namespace morvane::services
