#pragma once
// Every change of the player's progress is a transaction: it is logged, applied, sent to the server and, after a
// restart, applied again. What it does is an action, a plain struct that names its fields once and applies itself:
//
//   struct GearRefineTransaction {
//     std::string gearId;
//     int32_t gemCost = 0;
//
//     void Serialize(Archive& ar) { ... }         // the fields, as stored and as sent
//     void Apply(GameDatabase& db) const { ... }  // skips what is missing and does the rest
//   };
//
//   return db.ApplyTransaction(GearRefineTransaction{.gearId = id, .gemCost = 25});
//
// All actions stand in transactions/, and in one table with the number of each.
#include <algorithm>
#include <cstdint>
#include <memory>
#include <optional>
#include <ranges>
#include <span>
#include <string>
#include <string_view>

#include "foundation/base/type_id.h"
#include "foundation/storage/archive.h"

namespace morvane::gamestate {

struct GameDatabase;

// A row of the table. Old logs and the server know an action by its number: it never changes its fields or what it
// does. What has to be different becomes a new action, and the old one stays for the logs.
struct TransactionType {
  int32_t id;
  const char* name;
  TypeId action;
  std::shared_ptr<void> (*make)();
  void (*serialize)(void* action, Archive& ar);
  void (*apply)(const void* action, GameDatabase& db, bool again);
};
std::span<const TransactionType> AllTransactionTypes();
const TransactionType* FindTransactionType(int32_t id);
const TransactionType* FindTransactionType(std::string_view name);
// The newest, where several share one struct.
template <class T>
const TransactionType* TransactionTypeOf() {
  const auto types = AllTransactionTypes() | std::views::reverse;
  const auto found = std::ranges::find(types, TypeIdOf<T>(), &TransactionType::action);
  return found == types.end() ? nullptr : &*found;
}

template <class T>
concept TransactionAction = Record<T> && requires {
  &T::Apply;
};

// An action with the header that chains it to the one before. Copies share the action.
class Transaction {
 public:
  Transaction() = default;  // to be read
  template <TransactionAction T>
  Transaction(T action) : Transaction(TransactionTypeOf<T>(), std::make_shared<T>(std::move(action))) {}
  // For tools, which know the action by name and read its fields.
  Transaction(const TransactionType& type, Archive& fields) : Transaction(&type, type.make()) {
    type.serialize(action_.get(), fields);
  }

  int32_t Id() const { return type_ ? type_->id : 0; }  // 0: not in the table, cannot be applied
  std::string Name() const;                             // in full, for the log
  template <class T>
  T* As() const {  // null when it is another action
    return type_ && type_->action == TypeIdOf<T>() ? static_cast<T*>(action_.get()) : nullptr;
  }

  // Notes the token of the last transaction, and draws a new one for the next.
  void SetPreviousToken(const std::optional<std::string>& token);
  // `again`: the player's game has seen it before.
  void Apply(GameDatabase& db, bool again) const;
  void Serialize(Archive& ar);

  uint64_t databaseVersion = 0;  // how many transactions were applied before it
  int64_t timestamp = 0;         // when it was made, in ticks
  std::string gameVersion;
  std::string buildHash;
  std::optional<std::string> previousToken;
  std::optional<std::string> nextToken;

 private:
  Transaction(const TransactionType* type, std::shared_ptr<void> action);  // stamps it

  const TransactionType* type_ = nullptr;
  std::shared_ptr<void> action_;
};

}  // namespace morvane::gamestate
