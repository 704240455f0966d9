#include "services/platform/developer/savegame_reset.h"

#include "foundation/base/log.h"

namespace morvane::services {

// The data folder may hold other files as well, so the game's own are deleted by their names.
static constexpr const char* kOwnFiles[] = {
    // progress
    "v1_LIVEa.db", "v1_LIVEb.db", "v1_ACKa.db", "v1_ACKb.db", "v1_transactions.dat", "v1_transactions.lost",
    "v1_transactions.bak", "v1_RESTORE.db", "v1_DAMAGED", "v1_WHOSE", "v1_LOGGED", "storePurchases.dat",
    // settings and marks
    "settings.dat", "window.dat", "battleSettings.dat", "lang.dat", "lastSession.dat", "local_tutorial.dat",
    "adBubbleLimiter.dat", "villageHuntSettings.dat", "cloudServiceNotSyncedTracker.dat", "serverRefusals.dat",
    "gpgs_settings.dat",
    // pairs
    "dsgvo_A.dat", "dsgvo_B.dat", "ServerConfig_A.dat", "ServerConfig_B.dat", "NotificationScheduleData_A.dat",
    "NotificationScheduleData_B.dat"};

SavegameReset::~SavegameReset() {
  if (!isRequested_) return;
  const auto remove = [this](const std::string& file) {
    const bool existed = files_.Exists(file);
    if (!files_.Remove(file)) Logger("SavegameReset").Error("Could not delete " + file);
    return existed;
  };
  for (const std::string name : kOwnFiles) {
    for (const char* ending : {"", ".new", ".old"}) remove(name + ending);
    for (int number = 2; remove(name + ".old" + std::to_string(number));) ++number;
  }
  for (int backup = 1; remove("v1_REPLACED_" + std::to_string(backup) + ".db");) ++backup;
}

}  // namespace morvane::services
