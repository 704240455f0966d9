#pragma once
// A data folder in memory, which fails or loses power at any step.
#include <map>
#include <set>

#include "foundation/storage/files.h"

namespace morvane::foundation {

// For tests. `failAt` counts the changing calls: the n-th does half its work and fails, and so does every later one, as
// when the power goes. Set it back to -1 to go on with what is left. With `failOnce` the later ones work again, as when
// the disk was full for a moment.
class MemoryFiles final : public Files {
 public:
  std::map<std::string, std::string> files;
  int failAt = -1;
  bool failOnce = false;
  int steps = 0;
  std::set<std::string> unreadable;  // they are there, but the disk does not hand them out

  bool Exists(const std::string& name) const override { return files.contains(name); }
  bool HasLink(std::string_view) const override { return false; }
  std::optional<std::string> Read(const std::string& name) const override;
  std::optional<std::string> ReadPart(const std::string& name, uint64_t from, size_t size) const override;
  [[nodiscard]] bool Write(const std::string& name, std::string_view bytes) override;
  [[nodiscard]] bool Append(const std::string& name, std::string_view bytes) override;
  [[nodiscard]] bool Resize(const std::string& name, uint64_t size) override;
  [[nodiscard]] bool Rename(const std::string& from, const std::string& to) override;
  bool Remove(const std::string& name) override;
  std::future<bool> Beside(std::function<bool()> work) override;

 private:
  enum class Power { On, Failing, Off };
  Power NextStep();
};

}  // namespace morvane::foundation
