#include "foundation/storage/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>

namespace morvane::foundation {
namespace {

// A save from somebody else could lead the game to any file of the player by a link, or to a pipe that never answers.
bool IsFile(const struct stat& found) { return S_ISREG(found.st_mode); }

// An open file; closed when it goes. Only the data folder itself may be reached through a link.
class Descriptor {
 public:
  Descriptor(const std::filesystem::path& path, int flags) {
    const bool isFolder = flags & O_DIRECTORY;
    fd_ = open(path.c_str(), flags | O_CLOEXEC | O_NONBLOCK | (isFolder ? 0 : O_NOFOLLOW), 0600);
    struct stat file {};
    if (fd_ >= 0 && !isFolder && (fstat(fd_, &file) != 0 || !IsFile(file))) Close();
  }
  ~Descriptor() { Close(); }
  Descriptor(const Descriptor&) = delete;
  Descriptor& operator=(const Descriptor&) = delete;

  explicit operator bool() const { return fd_ >= 0; }
  int Get() const { return fd_; }

  bool WriteAll(std::string_view bytes) const {
    while (!bytes.empty()) {
      const ssize_t count = write(fd_, bytes.data(), bytes.size());
      if (count < 0 && errno == EINTR) continue;
      if (count <= 0) return false;
      bytes.remove_prefix(static_cast<size_t>(count));
    }
    return true;
  }
  bool Sync() const { return fsync(fd_) == 0; }

 private:
  void Close() {
    if (fd_ >= 0) close(fd_);
    fd_ = -1;
  }
  int fd_;
};

// A new or renamed file is only sure to be found again once its folder is on disk too.
bool SyncFolder(const std::filesystem::path& folder) {
  const Descriptor descriptor(folder, O_RDONLY | O_DIRECTORY);
  return descriptor && descriptor.Sync();
}

// A backup, or a tool that merges equal files, may have made hard links to a file. This name gets a copy of its own
// before it is changed, or the others would change too. False when the disk refuses.
bool PartFromTwins(DiskFiles& files, const std::string& name) {
  struct stat file {};
  if (lstat((files.Folder() / name).c_str(), &file) != 0 || file.st_nlink <= 1) return true;
  const std::optional<std::string> bytes = files.Read(name);
  return bytes && files.Replace(name, *bytes);
}

}  // namespace

bool Files::Replace(const std::string& name, std::string_view bytes) {
  const std::string fresh = name + ".new";
  return Write(fresh, bytes) && Rename(fresh, name);
}

// ---- on disk

class DiskFiles::Appending {
 public:
  explicit Appending(const std::filesystem::path& path) : file_(path, O_WRONLY | O_CREAT | O_APPEND) {
    if (file_) fstat(file_.Get(), &opened_);
  }
  // False when somebody has removed or replaced the file since.
  bool Is(const struct stat& file) const {
    return file_ && file.st_dev == opened_.st_dev && file.st_ino == opened_.st_ino;
  }
  bool Append(std::string_view bytes) const { return file_ && file_.WriteAll(bytes) && fdatasync(file_.Get()) == 0; }

 private:
  Descriptor file_;
  struct stat opened_ {};
};

DiskFiles::DiskFiles(std::filesystem::path folder) : folder_(std::move(folder)) {
  std::error_code error;
  if (std::filesystem::create_directories(folder_, error)) {
    std::filesystem::permissions(folder_, std::filesystem::perms::owner_all, error);
  }
}

DiskFiles::~DiskFiles() {
  if (lock_ >= 0) close(lock_);
}

bool DiskFiles::Lock() {
  if (lock_ < 0) lock_ = open(folder_.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  return flock(lock_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;  // some file systems know no locks
}

// True also when the disk cannot tell, and for a link that leads nowhere: neither may pass for a missing save.
bool DiskFiles::Exists(const std::string& name) const {
  std::error_code error;
  return std::filesystem::symlink_status(folder_ / name, error).type() != std::filesystem::file_type::not_found;
}

bool DiskFiles::HasLink(std::string_view beginning) const {
  std::error_code error;
  for (std::filesystem::directory_iterator entry(folder_, error), end; !error && entry != end; entry.increment(error)) {
    const std::filesystem::path& path = entry->path();
    struct stat file {};
    const bool isMeant = path.filename().native().starts_with(beginning);
    if (isMeant && lstat(path.c_str(), &file) == 0 && !IsFile(file)) return true;
  }
  return false;
}

std::optional<std::string> DiskFiles::Read(const std::string& name) const { return ReadPart(name, 0, SIZE_MAX); }

std::optional<std::string> DiskFiles::ReadPart(const std::string& name, uint64_t from, size_t size) const {
  const Descriptor file(folder_ / name, O_RDONLY);
  struct stat info {};
  if (!file || fstat(file.Get(), &info) != 0) return {};
  const uint64_t end = static_cast<uint64_t>(info.st_size);
  std::string bytes(from < end ? std::min<uint64_t>(size, end - from) : 0, '\0');
  size_t done = 0;
  while (done < bytes.size()) {
    const ssize_t count = pread(file.Get(), bytes.data() + done, bytes.size() - done, static_cast<off_t>(from + done));
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) return {};
    if (count == 0) break;
    done += static_cast<size_t>(count);
  }
  bytes.resize(done);
  return bytes;
}

bool DiskFiles::Write(const std::string& name, std::string_view bytes) {
  if (!PartFromTwins(*this, name)) return false;
  const bool isNew = !Exists(name);
  const Descriptor file(folder_ / name, O_WRONLY | O_CREAT);  // not emptied before it is known to be a plain file
  return file && ftruncate(file.Get(), 0) == 0 && file.WriteAll(bytes) && file.Sync() &&
         (!isNew || SyncFolder(folder_));
}

bool DiskFiles::Append(const std::string& name, std::string_view bytes) {
  if (!PartFromTwins(*this, name)) return false;
  const std::filesystem::path path = folder_ / name;
  struct stat file {};
  const bool isOpen = appending_ && lstat(path.c_str(), &file) == 0 && appending_->Is(file);
  if (!isOpen) appending_ = std::make_unique<Appending>(path);
  if (appending_->Append(bytes) && (isOpen || SyncFolder(folder_))) return true;
  appending_.reset();
  return false;
}

bool DiskFiles::Resize(const std::string& name, uint64_t size) {
  if (!PartFromTwins(*this, name)) return false;
  const Descriptor file(folder_ / name, O_WRONLY);
  return file && ftruncate(file.Get(), static_cast<off_t>(size)) == 0 && file.Sync();
}

bool DiskFiles::Rename(const std::string& from, const std::string& to) {
  return std::rename((folder_ / from).c_str(), (folder_ / to).c_str()) == 0 && SyncFolder(folder_);
}

bool DiskFiles::Remove(const std::string& name) {
  std::error_code error;
  std::filesystem::remove(folder_ / name, error);
  return !error;
}

std::future<bool> DiskFiles::Beside(std::function<bool()> work) {
  return std::async(std::launch::async, std::move(work));
}

}  // namespace morvane::foundation
