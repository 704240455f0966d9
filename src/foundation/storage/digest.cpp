#include "foundation/storage/digest.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <cstring>
#include <memory>
#include <stdexcept>

namespace morvane::foundation {

constexpr size_t kDigestSize = 16;

std::string Md5(std::string_view data) {
  // Looking the algorithm up anew would take longer than a small digest.
  static const std::unique_ptr<EVP_MD, decltype(&EVP_MD_free)> md5(EVP_MD_fetch(nullptr, "MD5", nullptr), EVP_MD_free);
  std::string digest(kDigestSize, '\0');
  auto* out = reinterpret_cast<unsigned char*>(digest.data());
  if (!md5 || !EVP_Digest(data.data(), data.size(), out, nullptr, md5.get(), nullptr)) {
    throw std::runtime_error("MD5 is not available");
  }
  return digest;
}

std::string SecureRandomBytes(int count) {
  std::string bytes(static_cast<size_t>(count), '\0');
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), count) != 1) {
    throw std::runtime_error("No secure random source");
  }
  return bytes;
}

std::string Seal(std::string_view data) {
  const auto size = static_cast<int32_t>(data.size());
  std::string block(sizeof size, '\0');
  block.reserve(sizeof size + data.size() + kDigestSize);
  std::memcpy(block.data(), &size, sizeof size);
  return block.append(data).append(Md5(data));
}

std::optional<std::string_view> Unseal(std::string_view& bytes) {
  int32_t size = 0;
  if (bytes.size() < sizeof size + kDigestSize) return {};
  std::memcpy(&size, bytes.data(), sizeof size);
  const size_t room = bytes.size() - sizeof size - kDigestSize;
  if (size < 0 || static_cast<size_t>(size) > room) return {};
  const std::string_view data = bytes.substr(sizeof size, static_cast<size_t>(size));
  if (bytes.substr(sizeof size + data.size(), kDigestSize) != Md5(data)) return {};
  bytes.remove_prefix(sizeof size + data.size() + kDigestSize);
  return data;
}

}  // namespace morvane::foundation
