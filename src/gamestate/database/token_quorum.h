#pragma once
// Whether the partitions of a database agree on the transaction that they have seen last.
#include <optional>
#include <set>
#include <string>

#include "foundation/base/namespaces.h"

namespace morvane::gamestate {

class TokenQuorum {
 public:
  void AddToken(const std::optional<std::string>& token) {
    if (token) tokens_.insert(*token);
  }
  // None when there was none, or more than one.
  std::optional<std::string> Token() const {
    return tokens_.size() == 1 ? std::optional(*tokens_.begin()) : std::nullopt;
  }

 private:
  std::set<std::string> tokens_;
};

}  // namespace morvane::gamestate
