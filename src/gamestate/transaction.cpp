#include "gamestate/transaction.h"

#include "foundation/base/log.h"
#include "foundation/build_info.h"
#include "foundation/storage/base64.h"
#include "foundation/storage/digest.h"
#include "foundation/time/clock.h"
#include "gamestate/records/game_database.h"

namespace morvane::gamestate {

Transaction::Transaction(const TransactionType* type, std::shared_ptr<void> action)
    : gameVersion(kGameVersion), buildHash(BuildHash()), type_(type), action_(std::move(action)) {
  timestamp = (Clock::Instance() ? Clock::Instance()->UtcNow() : SystemClock().UtcNow()).Ticks();
  if (buildHash.empty()) LogPlain(LogSeverity::Error, "No buildHash defined!");
}

std::string Transaction::Name() const {
  return std::string("morvane.transactions.") + (type_ ? type_->name : "<unknown>");
}

void Transaction::SetPreviousToken(const std::optional<std::string>& token) {
  previousToken = token;
  nextToken = ToBase64(SecureRandomBytes(8));
}

void Transaction::Apply(GameDatabase& db, bool again) const {
  type_->apply(action_.get(), db, again);
  db.CorrectTimes(DateTime::FromTicks(timestamp, DateTime::Kind::Utc));
}

void Transaction::Serialize(Archive& ar) {
  int32_t id = Id();
  ar("cmd", id);
  if (ar.Reading()) {
    type_ = FindTransactionType(id);
    if (!type_) {
      Logger("TransactionV1Manager").Error("Unknown transaction type code: " + std::to_string(id));
      return ar.Fail();
    }
    action_ = type_->make();
  }
  ar("db", databaseVersion);
  ar("ts", timestamp);
  ar("gv", gameVersion);
  ar("gh", buildHash);
  ar("preTok", previousToken);
  ar("seqTok", nextToken);
  type_->serialize(action_.get(), ar);
}

}  // namespace morvane::gamestate
