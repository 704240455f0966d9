#pragma once
// What the player chose on this device. Never sent to the server, and written with every change.
#include "foundation/base/one.h"
#include "foundation/storage/archive.h"
#include "foundation/storage/record_file.h"

namespace morvane::foundation {

enum class GraphicsLevel : int32_t { None, Low, Medium, High };
EnumNames NamesOf(GraphicsLevel);
enum class FrameRateLevel : int32_t { Low, Medium, High };

class LocalSettingsManager : public One<LocalSettingsManager> {
 public:
  explicit LocalSettingsManager(Files& files);

  bool Music() const { return !musicOff_; }
  bool SFX() const { return !sfxOff_; }
  bool SleepMode() const { return !sleepModeOff_; }
  bool Vibration() const { return !vibrationOff_; }
  GraphicsLevel GetGraphicsLevel() const { return graphicsLevel_; }
  FrameRateLevel GetFrameRateLevel() const { return frameRateLevel_; }

  void SetMusic(bool on) { Set(musicOff_, !on); }
  void SetSFX(bool on) { Set(sfxOff_, !on); }
  void SetSleepMode(bool on) { Set(sleepModeOff_, !on); }
  void SetVibration(bool on) { Set(vibrationOff_, !on); }
  void SetGraphicsLevel(GraphicsLevel level) { Set(graphicsLevel_, level); }
  void SetFrameRateLevel(FrameRateLevel level) { Set(frameRateLevel_, level); }
  void SaveWhatWaits() { file_.SaveWhatWaits(); }

  void Serialize(Archive& ar);

 private:
  template <class T>
  void Set(T& field, T value);

  ChoiceFile file_;
  bool musicOff_ = false;
  bool sfxOff_ = false;
  bool sleepModeOff_ = false;
  bool vibrationOff_ = false;
  GraphicsLevel graphicsLevel_ = GraphicsLevel::Medium;
  FrameRateLevel frameRateLevel_ = FrameRateLevel::Medium;
};

class BattleSettingsManager : public One<BattleSettingsManager> {
 public:
  explicit BattleSettingsManager(Files& files);

  // Heroes use their abilities by themselves: always, unless the server lets players trigger them.
  bool AutoBattle() const { return autoBattleOn_ || !HasManualAbilities(); }
  static bool HasManualAbilities();
  bool BattleSpeedActive() const { return battleSpeedActive_; }
  void SetAutoBattle(bool on) { Set(autoBattleOn_, on); }
  void SetBattleSpeedActive(bool on) { Set(battleSpeedActive_, on); }
  void SaveWhatWaits() { file_.SaveWhatWaits(); }

  void Serialize(Archive& ar);

 private:
  void Set(bool& field, bool value);

  ChoiceFile file_;
  bool autoBattleOn_ = true;
  bool battleSpeedActive_ = false;
};

}  // namespace morvane::foundation
