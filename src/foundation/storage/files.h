#pragma once
// The files of the game's data folder. Tests use one in memory that fails or loses power at any step.
#include <cstdint>
#include <filesystem>
#include <functional>
#include <future>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

// Names are relative to the folder and hold no separators. What fails answers false and is logged by the caller.
class Files {
 public:
  virtual ~Files() = default;
  virtual bool Exists(const std::string& name) const = 0;
  // Whether a link, a folder or a pipe has a name with this beginning. None of them is ever read or written.
  virtual bool HasLink(std::string_view beginning) const = 0;
  virtual std::optional<std::string> Read(const std::string& name) const = 0;  // none when missing or unreadable
  // As much as there is of `size` bytes from that place on. For files that grow long.
  virtual std::optional<std::string> ReadPart(const std::string& name, uint64_t from, size_t size) const = 0;
  // Both return when the bytes are forced to disk.
  [[nodiscard]] virtual bool Write(const std::string& name, std::string_view bytes) = 0;
  [[nodiscard]] virtual bool Append(const std::string& name, std::string_view bytes) = 0;
  [[nodiscard]] virtual bool Resize(const std::string& name, uint64_t size) = 0;
  [[nodiscard]] virtual bool Rename(const std::string& from, const std::string& to) = 0;  // replaces `to`
  virtual bool Remove(const std::string& name) = 0;  // true also when there was none
  // Runs work on files without keeping the game waiting: on a disk in a thread of its own, in memory at once.
  virtual std::future<bool> Beside(std::function<bool()> work) = 0;

  // The old content or the new one, whatever happens: writes beside it, then renames.
  [[nodiscard]] bool Replace(const std::string& name, std::string_view bytes);
};

class DiskFiles final : public Files {
 public:
  explicit DiskFiles(std::filesystem::path folder);  // makes the folder, for the user alone
  ~DiskFiles() override;
  const std::filesystem::path& Folder() const { return folder_; }
  // Two games at once would write over each other. False when another process has the folder.
  [[nodiscard]] bool Lock();

  bool Exists(const std::string& name) const override;
  bool HasLink(std::string_view beginning) const override;
  std::optional<std::string> Read(const std::string& name) const override;
  std::optional<std::string> ReadPart(const std::string& name, uint64_t from, size_t size) const override;
  [[nodiscard]] bool Write(const std::string& name, std::string_view bytes) override;
  [[nodiscard]] bool Append(const std::string& name, std::string_view bytes) override;
  [[nodiscard]] bool Resize(const std::string& name, uint64_t size) override;
  [[nodiscard]] bool Rename(const std::string& from, const std::string& to) override;
  bool Remove(const std::string& name) override;
  std::future<bool> Beside(std::function<bool()> work) override;

 private:
  std::filesystem::path folder_;
  int lock_ = -1;
  class Appending;
  std::unique_ptr<Appending> appending_;  // the file that was last appended to stays open
};

}  // namespace morvane::foundation
