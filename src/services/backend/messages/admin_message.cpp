#include "services/backend/messages/admin_message.h"

#include "foundation/storage/base64.h"
#include "foundation/storage/binary_archive.h"

namespace morvane::services {

std::optional<AdminMessage> AdminMessage::FromPayload(std::string_view payload) {
  const std::optional<std::string> bytes = FromBase64(payload);
  AdminMessage read;
  if (!bytes || !FromBytes(*bytes, read)) return {};
  return read;
}

std::string AdminMessage::ToPayload() const { return ToBase64(ToBytes(*this)); }

const ExchangeUserCmd* AdminMessage::ExchangedUser() const {
  const ExchangeUserCmd* last = nullptr;
  for (const AdminCommand& any : commands) {
    if (const auto* exchange = std::get_if<ExchangeUserCmd>(&any.command)) last = exchange;
  }
  return last;
}

void AdminMessage::Serialize(Archive& ar) {
  ar.Version(1);
  ar("message", message);
  ar("commands", commands);
}

}  // namespace morvane::services
