#include "services/backend/socket/address.h"

#include <arpa/inet.h>

#include <charconv>

#include "foundation/content/problems.h"

namespace morvane::services {

void ConnectionConfig::Serialize(Archive& ar) {
  ar("gameId", gameId);
  ar("webSocketURL", webSocketURL);
}

void ConnectionConfig::Check(Problems& problems) const {
  if (!webSocketURL.empty() && !Address::Parse(webSocketURL)) problems.Add("webSocketURL", "wss://... is expected");
}

std::string GetSocketURL(std::string_view webSocketURL, bool live) {
  if (webSocketURL.ends_with('/')) webSocketURL.remove_suffix(1);
  return webSocketURL.empty() ? "" : std::string(webSocketURL) + (live ? "/live" : "/test");
}

bool Address::IsOnThisMachine() const {
  in_addr address{};
  if (inet_pton(AF_INET, host.c_str(), &address) == 1) return ntohl(address.s_addr) >> 24 == 127;
  return host == "localhost" || host == "::1";
}

std::optional<Address> Address::Parse(std::string_view url) {
  Address address = {.isSecure = url.starts_with("wss://")};
  if (!address.isSecure && !url.starts_with("ws://")) return {};
  if (std::ranges::any_of(url, [](char c) { return c <= ' ' || c == '@'; })) return {};
  url.remove_prefix(url.find("//") + 2);

  std::string_view host = url.substr(0, url.find('/'));
  address.path = host.size() < url.size() ? url.substr(host.size()) : "/";
  address.port = address.isSecure ? "443" : "80";
  if (const size_t colon = host.rfind(':'); colon != host.npos && !host.ends_with(']')) {
    address.port = host.substr(colon + 1);
    host = host.substr(0, colon);
  }
  if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
  address.host = host;

  uint16_t number = 0;
  const char* const end = address.port.data() + address.port.size();
  const auto read = std::from_chars(address.port.data(), end, number);
  if (host.empty() || read.ptr != end || number == 0) return {};
  if (!address.isSecure && !address.IsOnThisMachine()) return {};
  return address;
}

}  // namespace morvane::services
