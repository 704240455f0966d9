#include "services/platform/library_base.h"

#include "foundation/base/log.h"

namespace morvane::services {

static const Logger kLog("LibraryBase");

void LibraryBase::Add(const std::string& className, const std::string& functionName, InitializerFunction function) {
  classes_[className][functionName] = std::move(function);
}

const InitializerFunction* LibraryBase::Resolve(const LibraryInitializerFunctionsConfig::Entry& entry) const {
  const auto type = classes_.find(entry.className);
  if (type == classes_.end()) {
    kLog.Error("Could not get Type from Name: " + entry.className);
    return nullptr;
  }
  const auto function = type->second.find(entry.functionName);
  if (function != type->second.end()) return &function->second;
  kLog.Error("Could not get Method with Name: " + entry.functionName + " in Type: " + entry.className);
  return nullptr;
}

void LibraryBase::InitializeLibsByTag(const std::string& tag, Done done) const {
  kLog.Info("Initializing Libs with Tag: " + tag);
  std::string asset = "mvlib_" + tag + "_config";
  for (char& letter : asset) letter = static_cast<char>(std::tolower(letter));
  const auto& entries = LibraryConfig<LibraryInitializerFunctionsConfig>(content_, asset).functions;
  kLog.Info("config file contains " + std::to_string(entries.size()) + " methods.");

  const auto running = std::make_shared<int>(1);  // this function counts too, so that an empty list ends as well
  const Done finish = [running, tag, done = std::move(done)] {
    if (--*running > 0) return;
    kLog.Info("Initializing Libs completed for Tag: " + tag + ".");
    done();
  };
  for (const auto& entry : entries) {
    const InitializerFunction* const initialize = Resolve(entry);
    if (!initialize) continue;
    ++*running;
    const Done finishOnce = [finish, hasFinished = std::make_shared<bool>()] {
      if (!std::exchange(*hasFinished, true)) finish();
    };
    const std::string name = entry.className + "." + entry.functionName;
    kLog.Info("Calling " + name);
    try {
      (*initialize)(finishOnce);
    } catch (const std::exception& e) {
      kLog.Error(name + " failed: " + e.what());
      finishOnce();
    }
  }
  finish();
}

void LibraryInitializerFunctionsConfig::Entry::Serialize(Archive& ar) {
  ar("className", className);
  ar("functionName", functionName);
}

void LibraryInitializerFunctionsConfig::Serialize(Archive& ar) { ar("functions", functions); }

}  // namespace morvane::services
