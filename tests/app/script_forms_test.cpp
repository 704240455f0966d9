// The stored forms of all commands and conditions: they must never change.
#include <gmock/gmock.h>

#include <sstream>

#include "foundation/base/log.h"
#include "foundation/content/content_reader.h"
#include "foundation/flow/command.h"
#include "game_test.h"

namespace morvane::app {
namespace {

constexpr bool kLogs = true, kSilent = false;  // about a version that it does not know

// Records are written as words: 1 is an int32, 1f a float, 1d a double, 'a a text, @ a reference.
struct Form {
  const char *name, *id, *content, *record;
  bool logs = kSilent;
  std::vector<const char*> sameInOtherVersions = {};
};

const Form kCommands[] = {
    {"WaitForButtonCmd", "A7122A06-AA5F-474B-AAF5-43E4FEE01064", "a", "1 'a", kLogs},
    {"WaitForTutorialDialog",
     "BE9CF5D3-2D3F-47D3-9DE0-FE0D6C4248C1",
     "tutorial_panel",
     "3 @",
     kLogs,
     {"1 @", "2 @ 2 7 8"}},
    {"WaitForSubTutorial", "26586A01-65C5-4FA4-968B-254C49182A95", "formation", "1 @", kLogs},
    {"WaitForDungeonLoaded", "F8C0C628-B223-4DE8-B881-1EF41AD5AEFA", "", "1", kLogs},
    {"WaitForSceneSwitch", "5E88EE44-5A70-4976-B608-3CE65F9BC88B", "", "1", kLogs},
    {"BlockButtonCmd", "40BD9C0F-8E99-4059-BC27-76C9C7E9D39F", "{ignoreBackButton: true, interfaceIds: [a, b]}",
     "2 yes 2 'a 'b", kLogs},
    {"BlockButtonCmd", "40BD9C0F-8E99-4059-BC27-76C9C7E9D39F", "[a]", "2 no 1 'a", kLogs, {"1 1 'a"}},
    {"UnblockButtonCmd", "F5287520-9202-4F3A-AE53-D188DF54A191", "", "1", kLogs},
    {"HighlightUICmd", "F5C52ABA-DEE0-484F-A966-FA9ED7C1D757", "a", "1 'a", kLogs},
    {"UnhighlightUICmd", "95A1F3CB-D5BB-409E-9E64-78FB5C84E6DF", "a", "1 'a", kLogs},
    {"BlockHighlightWaitButtonCmd", "F484DF9D-ECC7-42C4-B323-1FC0FD63E2C9",
     "{ignoreBackButton: true, interfaceIds: [a]}", "1 yes 1 'a", kLogs},
    {"UpgradeAreaUntilLevel", "6F2BA3A8-FD7D-4E31-9E49-2437F2BDC341",
     "{locationId: l, dungeonId: d, areaId: a, comparator: equals, level: 5, interfaceIds: [b]}",
     "1 'l 'd 'a 2 5 no 1 'b", kLogs},
    {"PushTutorialScreenCmd", "AA063434-F700-4DE3-B956-78FD1268CA85", "tutorial_panel", "1 @", kLogs, {"2 @"}},
    {"PopTutorialScreenCmd", "49242D26-185D-4C1E-B389-9DDC10059EA0", "", "1", kLogs},
    {"ShowRewardScreenCmd", "4A8CBD48-B306-429A-9148-A5A0C12087EF",
     "{rewardScreen: reward_screen, rewardConfig: some_xp}", "1 @ @"},
    {"SetTutorialIdCmd", "5AAED8B0-1896-4A7A-9315-83A7DB72C291", "formation", "1 @"},
    {"SetTutorialIdWithRewardCmd", "2A1AD4BE-FA25-4FE3-A571-0EEF6EA78051",
     "{tutorial: formation, rewardConfig: some_xp}", "1 @ @"},
    {"SetLocalTutorialIdCmd", "C6CEB61E-71FD-4ECA-A98A-48EA4357EFCF", "formation", "1 @"},
    {"TelemetryTrackCmd", "6D36ABB9-2720-43E0-B509-08191A7A7231", "a", "2 'a", kSilent, {"1 'a 2.5f"}},
    {"PerformanceMonitoringApplySettings", "437F6A7A-4433-491C-9007-A07038DB2866", "", "1", kLogs},
    {"PerformanceMonitoringResetFrameSamples", "E7BFCB7A-AE34-45EC-9C21-4E9C760EEBC5", "", "1", kLogs},
    {"PrepareReviewFlow", "B691E86F-0CB6-47FB-8F61-AEAD0E0DF188", "", "1"},
    {"ShowReviewFlow", "A82CBB58-A780-41EF-B9BE-AEE65ED6CE6C", "", "1"},
    {"DynamicFusingTutorial", "6AA4E5BB-50A2-4180-B81A-4E272B354634", "SelectSacrifice", "2 1"},
    {"DynamicFusingTutorial", "6AA4E5BB-50A2-4180-B81A-4E272B354634", "SelectHero", "2 0", kSilent, {"1 1"}},
    {"DynamicDismissTutorial", "E3419496-49F8-42D1-96AF-720BCB790190", "", "1"},
    {"SetCameraState", "6FFE6913-F257-4BAF-A054-4E458D625ADB", "Disable", "1 1", kLogs},
    {"MoveCameraToTutorialAnchor", "F4F4766C-9534-4E45-BA1B-B13EF7F36CD4", "a", "1 'a"},
    {"MoveCameraToLatestArea", "2D26AD27-80FD-4708-A0F8-D769C9F991D7",
     "{targetAreaId: a, targetType: BeforeLastUnlocked, targetWaitTime: 1.5}", "2 'a 2 1.5f"},
    {"MoveCameraToLatestArea", "2D26AD27-80FD-4708-A0F8-D769C9F991D7", "", "2 ' 0 0f", kSilent, {"1 'a 2 1.5f"}},
    {"MoveCameraToLatestDungeon", "4A26EA65-3EF4-4F91-9B43-894581BC32E1",
     "{targetDungeonId: a, targetType: Current, targetWaitTime: 1.5}", "2 'a 2 1.5f"},
    {"MapMoveCameraToDungeon", "A0C3CB58-3407-44F4-BFC5-26309198A09B", "LastUnlocked", "2 1"},
    {"MoveCameraToNode", "0506E5CA-7BF1-483A-85AE-CAEFD8C1D7E7", "{nodeId: a, nodeType: FloorEnd, targetWaitTime: 1.5}",
     "1 'a 2 1.5f 1f"},
    {"FollowWispTutorialStartCommand", "175E7F5A-4571-4D89-BC6A-07F01362A0A2", "", "1"},
    {"FollowWispTutorialEndCommand", "164D72B5-F88D-44AE-8BB6-131EEF8AA39D", "", "1"},
    {"PlayFxAtTutorialAnchor", "BCF415D6-E74F-46C1-81D1-B5A72AEB8548",
     "{targetAnchorId: a, worldFxInstance: unlock_burst}", "1 'a @"},
    {"PlayUnlockAreaFx", "92478678-2BED-4F8F-B53E-E8F23BDD6E93", "unlock_burst", "1 @"},
    {"PlayUnlockDungeonFx", "5918705A-C2A4-4E57-A7B3-8A2B95F3F118", "unlock_burst", "1 @"},
    {"SetDungeonBattleStateLatestArea", "ddf76d5b-157a-4c6c-b00e-f26a88e3ce81", "true", "1 yes"},
    {"BattlePause", "6b90e191-2a45-479c-8b40-f64ed967546b", "true", "1 yes", kLogs},
    {"SelectHeroCommand", "D3AA70B4-F953-424F-8C8A-D16E585A6791", "a", "1 'a", kLogs},
    {"ShowFormationTutorial", "FFCD6526-5599-44FF-9D8B-B09C9A29BA74", "", "1", kLogs},
    {"WaitForAbility", "a617677c-74f4-44a0-b39b-46afff012d39", "", "1", kLogs},
    {"GearMigrationPrepareCommand", "9705B4AF-B971-4406-A6A4-8DE42EDE2BCA", "", "1"},
    {"GearMigrationTriggerCommand", "1B958FB1-4699-4F85-9B3C-6C1B5177F993", "", "1"},
};

const Form kConditions[] = {
    {"TutorialIdCondition", "296EE1B4-FF11-4844-99D5-47D4A5B6AFB7", "{tutorial: formation, comp: isFalse}", "1 @ 1"},
    {"LocalTutorialIdCondition", "FD3F8F43-5812-415B-B14E-0E848C494273", "{tutorial: formation, comp: isFalse}",
     "1 @ 1"},
    {"LocalRepeatableTutorialIdCondition", "A9B2BF1A-4C8C-4A81-A4B3-9A3B44040B58",
     "{tutorial: formation, delayMinutes: 1.5}", "1 @ 1.5d"},
    {"TutorialActiveCondition", "451FBBA1-1DF3-44E6-BC8A-97D4F6A1A6E0", "isFalse", "1 1"},
    {"UIManagerCondition", "A94B0A00-4A8A-4695-8578-42867152535F", "{comp: isFalse, interfaceId: a}", "1 1 'a"},
    {"CurrentScreenCondition", "825D0DDC-E7EF-4A0C-8D5F-A97A6567A458",
     "{comp: isFalse, screens: [exit_box, reward_screen]}", "1 1 2 @ @"},
    {"MenuCondition", "E8EA7D64-4A54-4CC3-A1FB-910EF68BEB4D", "{comp: greater, intValue: 3}", "1 0 4 3"},
    {"ABGroupCondition",
     "BA41B2D1-441F-4016-9D97-0BCEA4D2AD6B",
     "{comp: isFalse, values: [a]}",
     "2 1 1 'a",
     kSilent,
     {"1 1 'a"}},
    {"ConfigCondition", "1C4B96CC-7576-49C5-BF22-0B3B4FE1430B", "{comp: isFalse, config: main_config}", "1 1 @"},
    {"InstallVersionCondition",
     "C5566E6D-B6EC-4D41-B3AF-5138FF8AD1BB",
     "{check: Lower, majorVersion: 3, minorVersion: 4}",
     "2 1 3 4",
     kSilent,
     {"1 1 3 4", "9 1 3 4"}},
    {"BetweenDate", "116BA206-0B05-4E6B-A766-E1D951E2F271", "{fromMonth: 3, fromDay: 4, toMonth: 5, toDay: 6}",
     "1 3 4 5 6"},
    {"ServerConfigBooleanCondition", "97147EB1-0531-444B-8CB2-6A61A24D6DA8", "{configId: a, defaultValue: true}",
     "2 'a 0 yes"},
    {"ServerConfigBooleanCondition",
     "97147EB1-0531-444B-8CB2-6A61A24D6DA8",
     "{configId: a, comp: isFalse}",
     "2 'a 1 no",
     kSilent,
     {"1 'a 1"}},
    {"ServerConfigTimeframeCondition", "BE1CA8F5-DC22-4ED6-8C7F-6F3314EA6E97", "a", "1 'a"},
    {"ServerConfigTimingV2Condition", "22009958-472B-4B29-BD98-6A38C8253C28", "a", "1 'a"},
    {"BoostActiveCondition", "40428ee5-2034-4498-bb5e-9540c839c0da", "{boostType: Boost_XP, shouldBe: isFalse}",
     "2 2 1"},
    {"BoostActiveCondition", "40428ee5-2034-4498-bb5e-9540c839c0da", "Boost_XP", "2 2 0", kSilent, {"1 2"}},
    {"CanWatchFreeGemsCondition", "1C7B33C2-5F59-40B5-ACE1-2D40F5DAB66E", "", "1"},
    {"VillageSiegeXpFullCondition", "e18e0569-a0a3-4d1b-9c45-e9425777d038", "", "1"},
    {"VillageSiegeHuntEnabledCondition", "B6BEC7A0-F374-4898-B8B3-D2246888452B", "isFalse", "1 1"},
    {"VillageSiegeHuntUnlockedCondition", "C1331027-7969-4817-8100-1763B53E9706", "isFalse", "1 1"},
    {"VillageSiegeStaminaFullCondition", "A8DF2595-3B81-475A-828D-9AB5A6E84533", "isFalse", "1 1"},
    {"VillageSiegeProgressCondition", "C7531FA3-E991-4571-9975-9A22975C8D63",
     "{campaign: 2, level: 5, checkType: NotReached}", "1 2 5 1"},
    {"CanDismissUntrainedHero", "570D8B0E-6385-4E06-9C8C-AB33C6EB5E19", "", "1"},
    {"HasDoneCondition", "6103640B-9441-4158-B1EB-5F23E846F9AD", "{deed: EquipGear, comp: isFalse}", "1 3 1"},
    {"AdventureProgressCondition", "AED8EB99-208E-4EC0-A0EC-D8FD7D2090B0",
     "{locationId: l, dungeonId: d, pathId: p, comparator: equals, progress: 3}", "1 'l 'd 'p 2 3"},
    {"CanUnlockDungeonCondition", "8b9b99d9-bf50-4e6f-9d37-6e59615dc7cd", "", "1"},
    {"CanUpgradeCrystal", "E4FD6EBE-B090-47D0-87F9-1EE64B7CA4EC", "", "1 1"},
    {"CanUpgradeCrystalAndWisps", "25E73E62-6550-4748-B48D-FE713868CF91", "3", "1 3"},
    {"CanUpgradeWisps", "C0CAD94A-5823-495E-92A6-BEC3E54660A0", "3", "1 3"},
    {"CurrentlyInDungeonCondition", "AF822BA2-0CA2-4E29-9EDD-451CECC4DE66",
     "{locationId: l, dungeonId: d, comparator: isFalse}", "1 'l 'd 1"},
    {"DungeonAreaCrystalPileSizeCondition", "5397F1F7-0464-4A06-9D6C-D7006CB0BD40",
     "{wispCarryMultiplier: 1.5, comparator: greater}", "1 1.5d 4"},
    {"DungeonBottleneckCondition", "D2C772BA-2390-4C48-9D2B-C58A27552A9E", "Crystal", "1 2"},
    {"DungeonCrystalConverterPileSizeCondition", "47F2C0F9-93CF-4296-87E8-0AD42DD1A9A1",
     "{conversionAmountMultiplier: 1.5, comparator: greater}", "1 1.5d 4"},
    {"DungeonEfficiencyCondition", "9096D469-7D7A-4C60-8742-83E42B9B104B",
     "{bottleneckType: Wisps, threshold: 0.5, comp: greater}", "1 1 0.5f 4"},
    {"DungeonFinishedCondition", "EEAC1CFD-E8F6-4999-BF7C-99435E032597", "isFalse", "1 1"},
    {"KeyCondition", "557301d8-b13d-4f51-9695-1cbc4515ddc2",
     "{locationId: l, dungeonId: d, comparator: equals, keys: 3}", "1 'l 'd 2 3"},
    {"LocationDungeonAreaProgressCondition", "61AEC94F-F3DA-439C-B488-C0D85D8866DB",
     "{locationId: l, dungeonId: d, areaId: a, compareType: LevelOvercome, comparator: equals, level: 3}",
     "1 'l 'd 'a 1 2 3"},
    {"MapPieceCondition", "f0fe29c8-bfb3-4a6c-8b49-47e031458bc6", "{locationId: l, comparator: equals, mapPieces: 3}",
     "1 'l 2 3"},
    {"UnlockedDungeonCondition", "D7C68329-3C3C-4B4B-A833-85EF9973BB2F",
     "{locationId: l, dungeonId: d, comparator: isFalse}", "1 'l 'd 1"},
    {"CanFuseAnyRareHero", "ABA83FB4-2F67-4AE8-94D0-F2864917782F", "", "1"},
    {"CanUpgradeEquippedHero", "08fdcaac-3f18-4c97-a99e-93d3f23acc5f", "", "1"},
    {"HasFuseHeroHighlight", "f9f59c54-95cf-4117-a951-036b11cf8aa1", "", "1"},
    {"HasNewHeroTypeCondition", "b6d675c0-2690-4b26-a22f-c4545cd6f86d", "", "1"},
    {"SummonScrollsAvailable", "55922f67-a65b-4589-9297-11a463e429be", "", "1"},
    {"CommonHeroCounter", "14C28DD1-89C6-4FF9-A94A-4C0834908570", "", "1 7"},
    {"HeroCountCondition", "3330A485-5C6F-49F3-B37B-E1832832AFCF",
     "{heroId: a, comparator: equals, count: 4, rarity: Rare}", "2 'a 2 4 3"},
    {"HeroCountCondition",
     "3330A485-5C6F-49F3-B37B-E1832832AFCF",
     "{heroId: a, comparator: equals, count: 4}",
     "2 'a 2 4 0",
     kSilent,
     {"1 'a 2 4"}},
    {"LabyrinthResetOrUnlockedCondition", "84496F92-2BED-43C4-9AB9-EFE6E4DCC239", "first_labyrinth", "1 @"},
    {"HighlightCondition", "FEEBF114-D441-4BBA-81FD-EE63EB7A642E", "village", "1 'village"},
    {"GearMigrationCondition", "55668C06-6BDE-4EC3-82EB-AA2AEC7BDE64", "", "1"},
    {"GearMigrationHasReward", "8D6A69D2-BF4A-4406-9889-186536333757", "", "1"},
    {"CanEquipGearInHeroScreen", "9EF06577-64EE-433E-9687-CD109BD04839", "", "1"},
    {"HasGearEquippedInHeroScreen", "D78C63B9-5F9D-411B-BD28-233DB99670C7", "", "1"},
};

std::string Bytes(const std::string& record) {
  BinaryWriter writer;
  const auto put = [&writer](auto value) { writer("", value); };
  std::istringstream words(record);
  for (std::string word; words >> word;) {
    if (word == "@") continue;
    if (word.starts_with("'")) {
      put(word.substr(1));
    } else if (word == "yes" || word == "no") {
      put(word == "yes");
    } else {
      word.ends_with("f") ? put(std::stof(word)) : word.ends_with("d") ? put(std::stod(word)) : put(std::stoi(word));
    }
  }
  return writer.bytes;
}

struct ScriptFormsTest : GameTest {
  template <class Base>
  void Check(const Form& form) {
    SCOPED_TRACE(form.name);
    const Kind* kind = KindsOf(static_cast<const Base*>(nullptr)).Find(std::string_view(form.id));
    ASSERT_TRUE(kind);
    EXPECT_STREQ(kind->name, form.name);

    const std::string item = std::string(form.name) + (*form.content ? ": " : "") + form.content;
    Problems problems;
    const ContentNode& text = game->content.Keep(*ParseContent("test", "list: [" + item + "]", problems));
    ContentReader content(game->content, text, "test", nullptr, &problems);
    std::vector<std::unique_ptr<Base>> written;
    content("list", written);
    content.Finish();
    ASSERT_THAT(problems.Lines(), testing::IsEmpty());
    BinaryWriter stored;
    written.at(0)->Serialize(stored);
    EXPECT_EQ(stored.bytes, Bytes(form.record));
    EXPECT_EQ(std::ssize(stored.assets), std::ranges::count(std::string_view(form.record), '@'));

    const auto make = [kind] { return std::unique_ptr<Base>(static_cast<Base*>(kind->make())); };
    const auto readAndStore = [&](const std::string& bytes) {
      BinaryReader reader(bytes, &stored.assets);
      const auto read = make();
      read->Serialize(reader);
      EXPECT_TRUE(reader.Ok());
      return ToBytes(*read);
    };
    EXPECT_EQ(readAndStore(stored.bytes), stored.bytes);
    for (const char* other : form.sameInOtherVersions) EXPECT_EQ(readAndStore(Bytes(other)), stored.bytes) << other;

    std::vector<std::string> log;
    const LogSink before = SetLogSink([&log](LogSeverity, std::string_view line) { log.emplace_back(line); });
    EXPECT_EQ(readAndStore(Bytes("9 0 0 0")), ToBytes(*make()));
    SetLogSink(before);
    ASSERT_EQ(log.size(), form.logs ? 1u : 0u);
    if (form.logs) { EXPECT_THAT(log[0], testing::EndsWith("] Unknown data blob version: 9")); }
  }
};

TEST_F(ScriptFormsTest, AreWrittenInContentAndReadInEveryVersion) {
  Start();
  for (const Form& form : kCommands) Check<ICommand>(form);
  for (const Form& form : kConditions) Check<ICondition>(form);
}

}  // namespace
}  // namespace morvane::app
