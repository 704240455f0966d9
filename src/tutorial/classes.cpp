#include "tutorial/classes.h"

#include "tutorial/commands/battle_commands.h"
#include "tutorial/commands/button_commands.h"
#include "tutorial/commands/camera_commands.h"
#include "tutorial/commands/dungeon_commands.h"
#include "tutorial/commands/flow_commands.h"
#include "tutorial/commands/hero_commands.h"
#include "tutorial/commands/labyrinth_commands.h"
#include "tutorial/commands/record_commands.h"
#include "tutorial/commands/screen_commands.h"
#include "tutorial/commands/service_commands.h"
#include "tutorial/conditions/mode_conditions.h"
#include "tutorial/conditions/record_conditions.h"
#include "tutorial/conditions/screen_conditions.h"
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

template <class T>
static constexpr Kind Condition(const char* name, const char* id) {
  return KindOf<ICondition, T>(name, id);
}

Kinds TutorialCommands() {
  static const Kind kinds[] = {
      Command<WaitForSubTutorial>("WaitForSubTutorial", "26586A01-65C5-4FA4-968B-254C49182A95"),
      Command<WaitForDungeonLoaded>("WaitForDungeonLoaded", "F8C0C628-B223-4DE8-B881-1EF41AD5AEFA"),
      Command<WaitForSceneSwitch>("WaitForSceneSwitch", "5E88EE44-5A70-4976-B608-3CE65F9BC88B"),

      Command<BlockButtonCmd>("BlockButtonCmd", "40BD9C0F-8E99-4059-BC27-76C9C7E9D39F"),
      Command<UnblockButtonCmd>("UnblockButtonCmd", "F5287520-9202-4F3A-AE53-D188DF54A191"),
      Command<HighlightUICmd>("HighlightUICmd", "F5C52ABA-DEE0-484F-A966-FA9ED7C1D757"),
      Command<UnhighlightUICmd>("UnhighlightUICmd", "95A1F3CB-D5BB-409E-9E64-78FB5C84E6DF"),
      Command<WaitForButtonCmd>("WaitForButtonCmd", "A7122A06-AA5F-474B-AAF5-43E4FEE01064"),
      Command<BlockHighlightWaitButtonCmd>("BlockHighlightWaitButtonCmd", "F484DF9D-ECC7-42C4-B323-1FC0FD63E2C9"),

      Command<WaitForTutorialDialog>("WaitForTutorialDialog", "BE9CF5D3-2D3F-47D3-9DE0-FE0D6C4248C1"),
      Command<PushTutorialScreenCmd>("PushTutorialScreenCmd", "AA063434-F700-4DE3-B956-78FD1268CA85"),
      Command<PopTutorialScreenCmd>("PopTutorialScreenCmd", "49242D26-185D-4C1E-B389-9DDC10059EA0"),
      Command<ShowRewardScreenCmd>("ShowRewardScreenCmd", "4A8CBD48-B306-429A-9148-A5A0C12087EF"),

      Command<SetTutorialIdCmd>("SetTutorialIdCmd", "5AAED8B0-1896-4A7A-9315-83A7DB72C291"),
      Command<SetTutorialIdWithRewardCmd>("SetTutorialIdWithRewardCmd", "2A1AD4BE-FA25-4FE3-A571-0EEF6EA78051"),
      Command<SetLocalTutorialIdCmd>("SetLocalTutorialIdCmd", "C6CEB61E-71FD-4ECA-A98A-48EA4357EFCF"),
      Command<GearMigrationPrepareCommand>("GearMigrationPrepareCommand", "9705B4AF-B971-4406-A6A4-8DE42EDE2BCA"),
      Command<GearMigrationTriggerCommand>("GearMigrationTriggerCommand", "1B958FB1-4699-4F85-9B3C-6C1B5177F993"),

      Command<SetCameraState>("SetCameraState", "6FFE6913-F257-4BAF-A054-4E458D625ADB"),
      Command<MoveCameraToTutorialAnchor>("MoveCameraToTutorialAnchor", "F4F4766C-9534-4E45-BA1B-B13EF7F36CD4"),
      Command<MoveCameraToLatestArea>("MoveCameraToLatestArea", "2D26AD27-80FD-4708-A0F8-D769C9F991D7"),
      Command<MoveCameraToLatestDungeon>("MoveCameraToLatestDungeon", "4A26EA65-3EF4-4F91-9B43-894581BC32E1"),
      Command<MapMoveCameraToDungeon>("MapMoveCameraToDungeon", "A0C3CB58-3407-44F4-BFC5-26309198A09B"),
      Command<PlayFxAtTutorialAnchor>("PlayFxAtTutorialAnchor", "BCF415D6-E74F-46C1-81D1-B5A72AEB8548"),
      Command<PlayUnlockAreaFx>("PlayUnlockAreaFx", "92478678-2BED-4F8F-B53E-E8F23BDD6E93"),
      Command<PlayUnlockDungeonFx>("PlayUnlockDungeonFx", "5918705A-C2A4-4E57-A7B3-8A2B95F3F118"),

      Command<FollowWispTutorialStartCommand>("FollowWispTutorialStartCommand", "175E7F5A-4571-4D89-BC6A-07F01362A0A2"),
      Command<FollowWispTutorialEndCommand>("FollowWispTutorialEndCommand", "164D72B5-F88D-44AE-8BB6-131EEF8AA39D"),
      Command<SetDungeonBattleStateLatestArea>("SetDungeonBattleStateLatestArea",
                                               "ddf76d5b-157a-4c6c-b00e-f26a88e3ce81"),
      Command<UpgradeAreaUntilLevel>("UpgradeAreaUntilLevel", "6F2BA3A8-FD7D-4E31-9E49-2437F2BDC341"),

      Command<MoveCameraToNode>("MoveCameraToNode", "0506E5CA-7BF1-483A-85AE-CAEFD8C1D7E7"),

      Command<BattlePause>("BattlePause", "6b90e191-2a45-479c-8b40-f64ed967546b"),
      Command<SelectHeroCommand>("SelectHeroCommand", "D3AA70B4-F953-424F-8C8A-D16E585A6791"),
      Command<ShowFormationTutorial>("ShowFormationTutorial", "FFCD6526-5599-44FF-9D8B-B09C9A29BA74"),
      Command<WaitForAbility>("WaitForAbility", "a617677c-74f4-44a0-b39b-46afff012d39"),

      Command<DynamicFusingTutorial>("DynamicFusingTutorial", "6AA4E5BB-50A2-4180-B81A-4E272B354634"),
      Command<DynamicDismissTutorial>("DynamicDismissTutorial", "E3419496-49F8-42D1-96AF-720BCB790190"),

      Command<TelemetryTrackCmd>("TelemetryTrackCmd", "6D36ABB9-2720-43E0-B509-08191A7A7231"),
      Command<PerformanceMonitoringResetFrameSamples>("PerformanceMonitoringResetFrameSamples",
                                                      "E7BFCB7A-AE34-45EC-9C21-4E9C760EEBC5"),
      Command<PerformanceMonitoringApplySettings>("PerformanceMonitoringApplySettings",
                                                  "437F6A7A-4433-491C-9007-A07038DB2866"),
      Command<PrepareReviewFlow>("PrepareReviewFlow", "B691E86F-0CB6-47FB-8F61-AEAD0E0DF188"),
      Command<ShowReviewFlow>("ShowReviewFlow", "A82CBB58-A780-41EF-B9BE-AEE65ED6CE6C"),
  };
  return MakeKinds(kinds);
}

Kinds TutorialConditions() {
  static const Kind kinds[] = {
      Condition<TutorialIdCondition>("TutorialIdCondition", "296EE1B4-FF11-4844-99D5-47D4A5B6AFB7"),
      Condition<LocalTutorialIdCondition>("LocalTutorialIdCondition", "FD3F8F43-5812-415B-B14E-0E848C494273"),
      Condition<LocalRepeatableTutorialIdCondition>("LocalRepeatableTutorialIdCondition",
                                                    "A9B2BF1A-4C8C-4A81-A4B3-9A3B44040B58"),
      Condition<TutorialActiveCondition>("TutorialActiveCondition", "451FBBA1-1DF3-44E6-BC8A-97D4F6A1A6E0"),

      Condition<CanWatchFreeGemsCondition>("CanWatchFreeGemsCondition", "1C7B33C2-5F59-40B5-ACE1-2D40F5DAB66E"),
      Condition<VillageSiegeXpFullCondition>("VillageSiegeXpFullCondition", "e18e0569-a0a3-4d1b-9c45-e9425777d038"),
      Condition<VillageSiegeHuntEnabledCondition>("VillageSiegeHuntEnabledCondition",
                                                  "B6BEC7A0-F374-4898-B8B3-D2246888452B"),
      Condition<VillageSiegeHuntUnlockedCondition>("VillageSiegeHuntUnlockedCondition",
                                                   "C1331027-7969-4817-8100-1763B53E9706"),
      Condition<VillageSiegeStaminaFullCondition>("VillageSiegeStaminaFullCondition",
                                                  "A8DF2595-3B81-475A-828D-9AB5A6E84533"),
      Condition<LabyrinthResetOrUnlockedCondition>("LabyrinthResetOrUnlockedCondition",
                                                   "84496F92-2BED-43C4-9AB9-EFE6E4DCC239"),

      Condition<UIManagerCondition>("UIManagerCondition", "A94B0A00-4A8A-4695-8578-42867152535F"),
      Condition<CurrentScreenCondition>("CurrentScreenCondition", "825D0DDC-E7EF-4A0C-8D5F-A97A6567A458"),
      Condition<MenuCondition>("MenuCondition", "E8EA7D64-4A54-4CC3-A1FB-910EF68BEB4D"),
      Condition<QuietMomentCondition>("QuietMomentCondition", "7D3F0B52-6C1E-4A89-9E47-2B85C0D4F1A3"),
      Condition<CanEquipGearInHeroScreen>("CanEquipGearInHeroScreen", "9EF06577-64EE-433E-9687-CD109BD04839"),
      Condition<HasGearEquippedInHeroScreen>("HasGearEquippedInHeroScreen", "D78C63B9-5F9D-411B-BD28-233DB99670C7"),
  };
  return MakeKinds(kinds);
}

}  // namespace morvane::tutorial
