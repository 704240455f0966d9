#pragma once
// How the record of a command or condition begins. Each stands alone, so one of a version that its class does not know
// spoils nothing else: it keeps its initial fields, and runs with them.
//
//   if (StoredVersion(ar, 1) == 1) ar.Main("interfaceId", interfaceId);
#include <string>

#include "foundation/base/log.h"
#include "foundation/storage/archive.h"

namespace morvane::foundation {

// The number, known or not.
inline int32_t StoredVersion(Archive& ar, int32_t newest) {
  int32_t version = newest;
  if (ar.GetForm() == Archive::Form::Binary) ar("version", version);
  return version;
}

// For classes that report an unknown version. The answer is 0 then.
inline int32_t StoredVersion(Archive& ar, int32_t newest, const char* className, int32_t newestRead = 0) {
  const int32_t version = StoredVersion(ar, newest);
  if (version >= 1 && (version <= newest || version <= newestRead)) return version;
  Logger(className).Error("Unknown data blob version: " + std::to_string(version));
  return 0;
}

}  // namespace morvane::foundation
