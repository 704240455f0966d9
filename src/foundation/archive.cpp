#include "foundation/archive.h"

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
  if (!OpenList(name, n)) return;
  for (size_t i = 0; i < count; ++i) write(*this, static_cast<char*>(items) + i * size);
  CloseList();
}

bool Archive::ReadList(const char* name, void* list, void (*add)(Archive&, void*)) {
  int32_t count = 0;
  if (!OpenList(name, count)) return false;
  for (int32_t i = 0; i < count && ok_; ++i) add(*this, list);
  CloseList();
  return ok_;
}

}  // namespace morvane::foundation
