#pragma once
// Digests that notice damage, and random bytes that nobody can guess.
#include <optional>
#include <string>
#include <string_view>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

std::string Md5(std::string_view data);  // 16 bytes
std::string SecureRandomBytes(int count);

// A sealed block is the length of the data (int32), the data and its MD5. Files and the transaction log are made of
// them.
std::string Seal(std::string_view data);
// Takes the block at the start of `bytes` off and gives its data, which lies in the same memory. None, and nothing
// taken, when it was cut short or altered.
std::optional<std::string_view> Unseal(std::string_view& bytes);

}  // namespace morvane::foundation
