#include "tutorial/classes.h"

#include "tutorial/battle_commands.h"
#include "tutorial/camera_commands.h"
#include "tutorial/dungeon_commands.h"
#include "tutorial/records.h"
#include "tutorial/runner.h"

namespace morvane::tutorial {

ComponentClasses TutorialComponents() {
  static const ComponentClass classes[] = {ComponentClassOf<TutorialContext>("TutorialContext")};
  return classes;
}

AssetClasses TutorialAssets() {
  static const AssetClass classes[] = {AssetClassOf<TutorialConfig>("TutorialConfig")};
  return classes;
}

template <class T>
static constexpr Kind Command(const char* name, const char* id) {
  return KindOf<ICommand, T>(name, id);
}

Kinds TutorialCommands() {
  static const Kind kinds[] = {
      Command<SetCameraState>("SetCameraState", "6FFE6913-F257-4BAF-A054-4E458D625ADB"),
      Command<MoveCameraToTutorialAnchor>("MoveCameraToTutorialAnchor", "F4F4766C-9534-4E45-BA1B-B13EF7F36CD4"),
      Command<MoveCameraToLatestArea>("MoveCameraToLatestArea", "2D26AD27-80FD-4708-A0F8-D769C9F991D7"),
      Command<MoveCameraToLatestDungeon>("MoveCameraToLatestDungeon", "4A26EA65-3EF4-4F91-9B43-894581BC32E1"),
      Command<MapMoveCameraToDungeon>("MapMoveCameraToDungeon", "A0C3CB58-3407-44F4-BFC5-26309198A09B"),
      Command<FollowWispTutorialStartCommand>("FollowWispTutorialStartCommand", "175E7F5A-4571-4D89-BC6A-07F01362A0A2"),
      Command<FollowWispTutorialEndCommand>("FollowWispTutorialEndCommand", "164D72B5-F88D-44AE-8BB6-131EEF8AA39D"),
      Command<SetDungeonBattleStateLatestArea>("SetDungeonBattleStateLatestArea",
                                               "ddf76d5b-157a-4c6c-b00e-f26a88e3ce81"),
      Command<PlayFxAtTutorialAnchor>("PlayFxAtTutorialAnchor", "BCF415D6-E74F-46C1-81D1-B5A72AEB8548"),
      Command<PlayUnlockAreaFx>("PlayUnlockAreaFx", "92478678-2BED-4F8F-B53E-E8F23BDD6E93"),
      Command<PlayUnlockDungeonFx>("PlayUnlockDungeonFx", "5918705A-C2A4-4E57-A7B3-8A2B95F3F118"),
      Command<SetTutorialIdCmd>("SetTutorialIdCmd", "5AAED8B0-1896-4A7A-9315-83A7DB72C291"),
      Command<BattlePause>("BattlePause", "6b90e191-2a45-479c-8b40-f64ed967546b"),
      Command<SelectHeroCommand>("SelectHeroCommand", "D3AA70B4-F953-424F-8C8A-D16E585A6791"),
      Command<ShowFormationTutorial>("ShowFormationTutorial", "FFCD6526-5599-44FF-9D8B-B09C9A29BA74"),
      Command<WaitForAbility>("WaitForAbility", "a617677c-74f4-44a0-b39b-46afff012d39"),
  };
  return MakeKinds(kinds);
}

Kinds TutorialConditions() {
  static const Kind kinds[] = {
      KindOf<ICondition, TutorialIdCondition>("TutorialIdCondition", "296EE1B4-FF11-4844-99D5-47D4A5B6AFB7"),
      KindOf<ICondition, UIManagerCondition>("UIManagerCondition", "A94B0A00-4A8A-4695-8578-42867152535F"),
  };
  return MakeKinds(kinds);
}

}  // namespace morvane::tutorial
