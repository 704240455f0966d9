#include "foundation/storage/archive.h"

#include <algorithm>

namespace morvane::foundation {

std::string_view EnumNames::NameOf(int32_t value) const {
  for (int i = 0; i < count; ++i) {
    if (ValueAt(i) == value) return names[i];
  }
  return {};
}
std::optional<int32_t> EnumNames::Find(std::string_view name) const {
  for (int i = 0; i < count; ++i) {
    if (names[i] == name) return ValueAt(i);
  }
  return {};
}

const Kind* Kinds::Find(const std::type_info* type) const {
  const auto found = std::find_if(begin(), end(), [type](const Kind& kind) { return type && *kind.type == *type; });
  return found == end() ? nullptr : found;
}
const Kind* Kinds::Find(std::string_view id) const {
  const auto found = std::find_if(begin(), end(), [id](const Kind& kind) { return kind.Id() == id; });
  return found == end() ? nullptr : found;
}

void Archive::Fail(std::string why) {
  if (ok_) failure_ = std::move(why);
  ok_ = false;
}

void Archive::OnlyVersion(const char* typeName) {
  int32_t version = 1;
  if (form_ == Form::Binary) Value(nullptr, version);
  if (version != 1)
    Fail("Could not deserialize " + std::string(typeName) + " with streamVersion: " + std::to_string(version));
}

void Archive::WriteList(const char* name, void* items, size_t count, size_t size, void (*write)(Archive&, void*)) {
  auto n = static_cast<int32_t>(count);
  if (!OpenList(name, n, {})) return;
  for (size_t i = 0; i < count; ++i) write(*this, static_cast<char*>(items) + i * size);
  CloseList();
}

bool Archive::ReadList(const char* name, Elements elements, void* list, void (*add)(Archive&, void*)) {
  int32_t count = 0;
  if (!OpenList(name, count, elements)) return false;
  for (int32_t i = 0; i < count && ok_; ++i) add(*this, list);
  CloseList();
  return ok_;
}

// Stored as its four bytes.
void Archive::Value(const char* name, Color& v) {
  auto bytes = static_cast<int32_t>(uint32_t{v.r} << 24 | uint32_t{v.g} << 16 | uint32_t{v.b} << 8 | v.a);
  Value(name, bytes);
  const auto read = static_cast<uint32_t>(bytes);
  if (reading_) v = {uint8_t(read >> 24), uint8_t(read >> 16), uint8_t(read >> 8), uint8_t(read)};
}

}  // namespace morvane::foundation
