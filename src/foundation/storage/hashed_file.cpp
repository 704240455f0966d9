#include "foundation/storage/hashed_file.h"

#include "foundation/storage/digest.h"

namespace morvane::foundation {

bool SaveSecure(Files& files, const std::string& name, std::string_view data) {
  const std::string block = Seal(data);
  return files.Replace(name + "_A.dat", block) && files.Replace(name + "_B.dat", block);
}

std::optional<std::string> LoadSecure(const Files& files, const std::string& name) {
  for (const char* ending : {"_A.dat", "_B.dat"}) {
    const std::optional<std::string> file = files.Read(name + ending);
    if (!file) continue;
    std::string_view bytes = *file;
    if (const auto data = Unseal(bytes)) return std::string(*data);
  }
  return {};
}

}  // namespace morvane::foundation
