#include "foundation/storage/memory_files.h"

#include <algorithm>

namespace morvane::foundation {

MemoryFiles::Power MemoryFiles::NextStep() {
  const int step = steps++;
  if (failAt < 0 || step < failAt) return Power::On;
  if (step == failAt) return Power::Failing;
  return failOnce ? Power::On : Power::Off;
}

std::optional<std::string> MemoryFiles::Read(const std::string& name) const { return ReadPart(name, 0, SIZE_MAX); }

std::optional<std::string> MemoryFiles::ReadPart(const std::string& name, uint64_t from, size_t size) const {
  const auto file = files.find(name);
  if (file == files.end() || unreadable.contains(name)) return {};
  return from < file->second.size() ? file->second.substr(from, size) : "";
}

bool MemoryFiles::Write(const std::string& name, std::string_view bytes) {
  const Power power = NextStep();
  if (power == Power::Off) return false;
  files[name] = power == Power::On ? bytes : bytes.substr(0, bytes.size() / 2);
  return power == Power::On;
}

bool MemoryFiles::Append(const std::string& name, std::string_view bytes) {
  const Power power = NextStep();
  if (power == Power::Off) return false;
  files[name] += power == Power::On ? bytes : bytes.substr(0, bytes.size() / 2);
  return power == Power::On;
}

// These two happen whole or not at all.
bool MemoryFiles::Resize(const std::string& name, uint64_t size) {
  const auto file = files.find(name);
  if (NextStep() != Power::On || file == files.end()) return false;
  file->second.resize(size);
  return true;
}

bool MemoryFiles::Rename(const std::string& from, const std::string& to) {
  const auto file = files.find(from);
  if (NextStep() != Power::On || file == files.end()) return false;
  if (from != to) {
    files[to] = std::move(file->second);
    files.erase(from);
  }
  return true;
}

bool MemoryFiles::Remove(const std::string& name) {
  if (NextStep() != Power::On) return false;
  files.erase(name);
  return true;
}

std::future<bool> MemoryFiles::Beside(std::function<bool()> work) {
  std::promise<bool> result;
  result.set_value(work());
  return result.get_future();
}

}  // namespace morvane::foundation
