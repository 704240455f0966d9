#include "gamestate/transaction.h"

#include "foundation/base64.h"
#include "foundation/binary_archive.h"
#include "foundation/build_info.h"
#include "foundation/clock.h"
#include "foundation/digest.h"
#include "foundation/log.h"

namespace morvane::gamestate {

void Transaction::Stamp() {
  timestamp = (Clock::Instance() ? Clock::Instance()->UtcNow() : SystemClock().UtcNow()).Ticks();
  gameVersion = kGameVersion;
  buildHash = BuildHash();
  if (buildHash.empty()) LogPlain(LogSeverity::Error, "No buildHash defined!");
}

std::string Transaction::Name() const {
  return std::string("morvane.transactions.") + (type_ ? type_->name : "<unknown>");
}

void Transaction::SetPreviousToken(const std::optional<std::string>& token) {
  previousToken = token;
  nextToken = ToBase64(SecureRandomBytes(8));
}

void Transaction::Serialize(Archive& ar) {
  ar("db", databaseVersion);
  ar("ts", timestamp);
  ar("gv", gameVersion);
  ar("gh", buildHash);
  ar("preTok", previousToken);
  ar("seqTok", nextToken);
  type_->serialize(action_.get(), ar);
}

std::string Transaction::ToBytes() const {
  BinaryWriter writer;
  int32_t id = Id();
  writer("cmd", id);
  Transaction(*this).Serialize(writer);
  return std::move(writer.bytes);
}

std::optional<Transaction> Transaction::FromBytes(std::string_view bytes) {
  BinaryReader reader(bytes);
  int32_t id = 0;
  reader("cmd", id);
  const TransactionType* type = FindTransactionType(id);
  if (!type) {
    Logger("TransactionRegistry").Error("Unknown transaction type code: " + std::to_string(id));
    return {};
  }
  Transaction transaction(type, type->make());
  transaction.Serialize(reader);
  if (!reader.Ok()) return {};
  return transaction;
}

}  // namespace morvane::gamestate
