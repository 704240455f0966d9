#include "foundation/storage/settings.h"

#include "foundation/ports.h"

namespace morvane::foundation {

constexpr char kSettingsFile[] = "settings.dat";
constexpr char kBattleSettingsFile[] = "battleSettings.dat";

EnumNames NamesOf(GraphicsLevel) {
  static constexpr const char* names[] = {"None", "Low", "Medium", "High"};
  return MakeNames(names);
}

LocalSettingsManager::LocalSettingsManager(Files& files) : file_(files, kSettingsFile) {
  LoadRecord(files, kSettingsFile, *this);
}

template <class T>
void LocalSettingsManager::Set(T& field, T value) {
  field = value;
  file_.Save(ToBytes(*this));
}
template void LocalSettingsManager::Set(bool&, bool);
template void LocalSettingsManager::Set(GraphicsLevel&, GraphicsLevel);
template void LocalSettingsManager::Set(FrameRateLevel&, FrameRateLevel);

void LocalSettingsManager::Serialize(Archive& ar) {
  const int32_t version = ar.Version(4, "LocalSettingsManager");
  ar("musicOff", musicOff_);
  ar("sfxOff", sfxOff_);
  ar("sleepModeOff", sleepModeOff_);
  if (version >= 2) ar("vibrationOff", vibrationOff_);
  if (version >= 3) ar("graphicsLevel", graphicsLevel_);
  if (version >= 4) ar("frameRateLevel", frameRateLevel_);
  if (graphicsLevel_ < GraphicsLevel::Low || graphicsLevel_ > GraphicsLevel::High)
    graphicsLevel_ = GraphicsLevel::Medium;
  if (frameRateLevel_ < FrameRateLevel::Low || frameRateLevel_ > FrameRateLevel::High) {
    frameRateLevel_ = FrameRateLevel::Medium;
  }
}

BattleSettingsManager::BattleSettingsManager(Files& files) : file_(files, kBattleSettingsFile) {
  LoadRecord(files, kBattleSettingsFile, *this);
}

bool BattleSettingsManager::HasManualAbilities() { return RemoteValue("ui.battle.manualAbilities.enabled", false); }

void BattleSettingsManager::Set(bool& field, bool value) {
  field = value;
  file_.Save(ToBytes(*this));
}

void BattleSettingsManager::Serialize(Archive& ar) {
  const int32_t version = ar.Version(2, "BattleSettingsManager");
  ar("autoBattleOn", autoBattleOn_);
  if (version >= 2) ar("battleSpeedActive", battleSpeedActive_);
}

}  // namespace morvane::foundation
