#pragma once
// What the game and the server say to each other: a JSON object with the fields of `SocketDatagram`, and behind them
// those of its kind. A kind is a struct in datagrams.h and a line in the table in datagram.cpp.
//
//   if (const auto* result = reply.As<RegisterResult>()) SetCredentials(result->userId, result->password);
#include <any>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/storage/json_archive.h"

namespace morvane::services {

inline constexpr size_t kLongestDatagram = 32'000;  // bytes that the server takes at once

struct DatagramKind {
  std::string_view type;
  std::string_view subType;
  bool isAuthenticated = false;  // it carries the user's token
};

struct SocketDatagram {
  int32_t datagramId = -1;  // a reply carries that of its request
  std::string type;
  std::string subType;
  std::string errorText;
  int32_t errorCode = -1;
  std::string authToken;
  std::any fields;  // the struct of its kind; empty when the kind has none, or when they did not fit

  template <class T>
  static SocketDatagram Of(T fields) {
    return {.type = std::string(T::kKind.type), .subType = std::string(T::kKind.subType), .fields = std::move(fields)};
  }
  static SocketDatagram Error(std::string text, int32_t code = -1);

  bool IsError() const { return type == "error"; }
  template <class T>
  const T* As() const {  // null when it is something else
    return std::any_cast<T>(&fields);
  }
  std::string KindName() const { return type + ":" + subType; }
  bool IsOfKnownKind() const;
  void Serialize(Archive& ar);  // without `fields`
};

// Always UTF-8. None when a number is infinite or not a number.
std::optional<std::string> WriteDatagram(const SocketDatagram& datagram);
// None when the text is no datagram. Any thread may call it.
std::optional<SocketDatagram> ReadDatagram(std::string_view text);

}  // namespace morvane::services
