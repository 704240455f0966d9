#include "services/backend/socket/secret_mask.h"

#include "services/backend/socket/utf8.h"

namespace morvane::services {

static constexpr size_t kMostSecrets = 32;
static constexpr size_t kMostCharacters = 300;

void SecretMask::LearnFrom(std::string_view sentJson) {
  for (const std::string_view field : {R"("authToken":")", R"("password":")", R"("idToken":")", R"("signature":")"}) {
    const size_t at = sentJson.find(field);
    if (at == sentJson.npos) continue;
    const std::string_view rest = sentJson.substr(at + field.size());
    const std::string_view secret = rest.substr(0, rest.find_first_of("\"\\"));
    if (secret.empty()) continue;
    std::erase(secrets_, secret);
    secrets_.emplace_back(secret);
    if (secrets_.size() > kMostSecrets) secrets_.pop_front();
  }
}

std::string SecretMask::Apply(std::string_view text) const {
  std::string masked;
  for (size_t count = 0; count < kMostCharacters && !text.empty(); ++count) {
    const auto secret = std::ranges::find_if(secrets_, [&](const std::string& one) { return text.starts_with(one); });
    const bool isSecret = secret != secrets_.end();
    const std::string_view next = isSecret ? std::string_view(*secret) : FirstCharacters(text, 1);
    const bool isControl = static_cast<uint8_t>(next[0]) < ' ';  // would forge a line, or steer the terminal
    masked += isSecret ? "***" : isControl ? " " : next;
    text.remove_prefix(next.size());
  }
  return masked;
}

}  // namespace morvane::services
