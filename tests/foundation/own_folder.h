#pragma once
// A folder for the files of one test, which no other run and no other user shares. It goes with its owner.
#include <stdlib.h>

#include <filesystem>
#include <stdexcept>
#include <string>

namespace morvane::foundation {

class OwnFolder {
 public:
  OwnFolder() {
    std::string name = std::filesystem::temp_directory_path() / "morvane_XXXXXX";
    if (!mkdtemp(name.data())) throw std::runtime_error("no folder can be made for the test: " + name);
    path = name;
  }
  ~OwnFolder() {
    std::error_code whoCares;
    std::filesystem::remove_all(path, whoCares);
  }
  OwnFolder(const OwnFolder&) = delete;
  std::filesystem::path operator/(const std::string& name) const { return path / name; }

  std::filesystem::path path;
};

}  // namespace morvane::foundation
