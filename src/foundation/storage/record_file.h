#pragma once
// One record in one small file, such as the settings.
#include "foundation/base/log.h"
#include "foundation/storage/binary_archive.h"
#include "foundation/storage/files.h"

namespace morvane::foundation {

// What the file does not hold keeps its value. False when the file is there but damaged or of an unknown version.
template <class T>
bool LoadRecord(const Files& files, const std::string& name, T& record) {
  const std::optional<std::string> bytes = files.Read(name);
  return !bytes || FromBytes(*bytes, record);
}

// A failure is only logged: the value holds as long as the game runs.
template <class T>
void SaveRecord(Files& files, const std::string& name, const T& record) {
  if (!files.Replace(name, ToBytes(record))) Logger("Files").Error("Could not write " + name);
}

// Holds what the player chose. What the disk refuses is written when he leaves the game.
class ChoiceFile {
 public:
  ChoiceFile(Files& files, std::string name) : files_(files), name_(std::move(name)) {}

  void Save(std::string bytes) {
    waiting_.reset();
    if (files_.Replace(name_, bytes)) return;
    Logger("Files").Error("Could not write " + name_);
    waiting_ = std::move(bytes);
  }
  void SaveWhatWaits() {
    if (waiting_) Save(*std::exchange(waiting_, {}));
  }

 private:
  Files& files_;
  std::string name_;
  std::optional<std::string> waiting_;
};

}  // namespace morvane::foundation
