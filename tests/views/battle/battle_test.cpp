// The roads through a battle.
#include "battle_test.h"

#include "foundation/base/context_store.h"
#include "rules/battle/actions/support.h"
#include "views/battle/effects/floating_texts.h"
#include "views/battle/effects/projectiles.h"
#include "views/battle/fighters/bars.h"
#include "views/battle/scene/sandbox.h"

#ifdef __SANITIZE_ADDRESS__
extern "C" size_t __sanitizer_get_current_allocated_bytes();
static size_t UsedMemory() { return __sanitizer_get_current_allocated_bytes(); }
#else
static size_t UsedMemory() { return 0; }
#endif

namespace morvane::views {
namespace {

TEST_F(BattleTest, Won) {
  BattleContextConfig record = MakeRecord(MakeWaves({{"rat", "bat", "rat"}, {"cup_crab", "rat", "bat", "candle_imp"}}));
  battle->rewards->AddReward(ItemAmount{InventoryItemType::Gold, 25});
  battle->rewards->AddCurrency(db.Live(), InventoryCurrencyType::XP, 1234);
  battle->rewards->AddReward(content.Find<GearItemConfig>("twig_wand")->GenerateGearData(random));
  battle->dungeonReward = {true, true};
  Open(std::move(record));
  Play(1);
  Shot("selection");
  Tap("battle_selection.fightBtn");
  Play(1);
  Shot("fight_1");
  for (int i = 2; i < 8; ++i) {
    Play(1.1f);
    Shot("fight_" + std::to_string(i));
  }
  for (int i = 0; i < 90 && Battle().State() == BattleContext::BattleState::Running; ++i) Play(1);
  EXPECT_EQ(log, "started won ");
  Play(3.5f);
  Shot("rewards_1");
  const SceneObject& done = Part("battle_rewards.doneButton");
  for (int i = 0; i < 50 && !done.IsActive(); ++i) {
    Tap("battle_rewards.skipRewardButton");  // a finger that still plays abilities
    Play(0.2f);
  }
  Tap("battle_rewards.doneButton");
  Play(1);
  EXPECT_EQ(ui->lifecycle.State(), SceneMapping::Battle);
  Shot("rewards");
  Tap("battle_rewards.doneButton");
  Play(1);
  EXPECT_EQ(ui->lifecycle.State(), SceneMapping::Dungeon);
}

TEST_F(BattleTest, TheBarOfASideDoesNotRiseWhenOneOfItFalls) {
  Open(MakeRecord(MakeWaves({{"rat", "rat", "rat"}}, 14)));
  Play(1);
  Tap("battle_selection.fightBtn");
  Play(1);
  const DynamicBar& bar = *FindPart(engine.world.Root(), "wave_hud.enemy")->GetBelow<DynamicBar>();
  for (float before = 1; Battle().State() == BattleContext::BattleState::Running; Play(0.1f)) {
    ASSERT_LE(bar.Fill(), std::exchange(before, bar.Fill()));
  }
  EXPECT_EQ(bar.Fill(), 0);
}

TEST_F(BattleTest, ABattleWhosePriceIsRefusedDoesNotBegin) {
  BattleContextConfig record = MakeRecord(MakeWaves({{"rat"}}));
  battle->canStart = false;
  Open(std::move(record));
  Play(1);
  Tap("battle_selection.fightBtn");
  Play(1);
  EXPECT_EQ(Battle().State(), BattleContext::BattleState::Prepare);
  battle->canStart = true;
  Tap("battle_selection.fightBtn");
  EXPECT_EQ(Battle().State(), BattleContext::BattleState::Running);
}

TEST_F(BattleTest, ACardThatIsDraggedOntoTheStageLeavesTheCameraAlone) {
  Open(MakeRecord(MakeWaves({{"rat"}})));
  Play(1);
  const glm::vec2 before = SimpleCamera::Instance()->GetRotation();
  glm::vec2 at = FindPart(engine.world.Root(), "hero_card")->Get<Widget>()->ScreenPosition();
  engine.input.Press(0, at);
  for (int i = 0; i < 20; ++i) {
    Play(0.04f);
    engine.input.Move(0, at += glm::vec2(8, -16));
  }
  engine.input.Lift(0, at);
  Play(0.5f);
  EXPECT_EQ(SimpleCamera::Instance()->GetRotation(), before);
}

TEST_F(BattleTest, InTheSandboxATapBringsInAFighterAndTheFightGoesOn) {
  ContextConfigStore& records = *ContextConfigStore::Instance();
  records.StoreConfig(CustomBattleConfig{.team0 = MakeWaves({{"archer", "mage"}}, 30).front()});
  BattleContextConfig record = MakeRecord(MakeWaves({{"rat"}}));
  record.sandboxModeEnabled = true;
  Open(std::move(record));
  Play(1);
  const auto tapGround = [this](bool enabled) {
    ContextConfigStore::Instance()->StoreConfig(BattleSandboxSpawnConfig{.enabled = enabled, .teamId = kEnemyTeam});
    engine.input.Press(0, {430, 500});
    Play(0.04f);
    engine.input.Lift(0, {430, 500});
    Play(0.04f);
    return Battle().Director().GetCurrentEnemies();
  };
  EXPECT_TRUE(tapGround(false).empty());
  const std::vector<BattleEntity*> enemies = tapGround(true);
  ASSERT_EQ(enemies.size(), 1u);
  EXPECT_EQ(&enemies[0]->config, content.Find<HeroConfig>("dummy"));
  EXPECT_GT(enemies[0]->position.x, 2);
  Play(10);
  EXPECT_FALSE(enemies[0]->IsAlive());
  EXPECT_EQ(log, "");  // nobody hears of a start or of a win
}

TEST_F(BattleTest, ABossIsIntroduced) {
  server.Set("ui.battle.manualAbilities.enabled", true);
  battleSettings.SetAutoBattle(false);
  Open(MakeRecord(MakeWaves({{"rat", "rat_king", "cup_crab", "bat", "candle_imp"}}, 12), 14));
  Play(1);
  Shot("boss_selection");
  Tap("battle_selection.fightBtn");
  Play(1.2f);
  Shot("boss_comes");
  EXPECT_FALSE(Battle().Director().IsTimeRunning());
  Play(2.5f);
  EXPECT_TRUE(Battle().Director().IsTimeRunning());
  Shot("boss_1");
  for (int i = 2; i < 7; ++i) {
    Play(3);
    Shot("boss_" + std::to_string(i));
  }
}

TEST_F(BattleTest, ABattleThatHasBegunIsNotBegunAgain) {
  Open(MakeRecord(MakeWaves({{"rat"}, {"rat"}})));
  Play(1);
  const glm::vec2 at = Part("battle_selection.fightBtn").Get<Widget>()->ScreenPosition();
  for (int i = 0; i < 2; ++i) {  // both within the fade
    engine.input.Press(0, at);
    Play(0.02f);
    engine.input.Lift(0, at);
    Play(0.02f);
  }
  ui->backButton.Notify();
  Play(0.4f);
  EXPECT_EQ(log, "started ");
  EXPECT_EQ(Battle().Director().CurrentWaveIndex(), 1);
  EXPECT_EQ(ui->lifecycle.State(), SceneMapping::Battle);
}

TEST_F(BattleTest, ALostBattleIsTriedAgainAndLeftOnce) {
  Open(MakeRecord(MakeWaves({{"rat_king"}}, 60), 1));
  Play(1);
  Tap("battle_selection.fightBtn");
  Play(0.06f);
  for (int i = 0; i < 100 && Battle().State() != BattleContext::BattleState::Finished; ++i) Play(1);
  Play(3);
  Shot("retry");
  EXPECT_EQ(log, "started lost ");
  std::string scenes;
  const Connection heard = ui->lifecycle.LifecycleStateSwitch.Connect(
      [&](SceneMapping to) { scenes += std::to_string(static_cast<int>(to)) + " "; });
  Tap("battle_retry.okButton");
  PressBack();
  Play(1.5f);
  EXPECT_EQ(scenes, "2 ");
  EXPECT_EQ(Battle().Heroes().BattleEntities().size(), 5u);  // as they stood
  PressBack();
  PressBack();
  Play(1.5f);
  EXPECT_EQ(scenes, "2 1 ");
  EXPECT_EQ(log, "started lost ");
}

TEST_F(BattleTest, AProjectileComesWithItsBlowInDoubleSpeed) {
  battleSettings.SetBattleSpeedActive(true);
  BattleContextConfig record = MakeRecord(MakeWaves({{"cup_crab"}}, 60));
  record.formation = {"archer_1"};
  Open(std::move(record));
  Play(1);
  Tap("battle_selection.fightBtn");
  const EntityId archer = Battle().Heroes().BattleEntities().front()->id;
  int shots = 0, blows = 0, late = 0;
  const Connection told = Battle().Director().Message.Connect([&](const BattleMessage& message) {
    shots += std::holds_alternative<ProjectileMessage>(message);
    if (const auto* hit = std::get_if<DamageMessage::Result>(&message)) blows += hit->damageMessage.entityId == archer;
    if (const auto* miss = std::get_if<DamageMessage::Dodge>(&message)) blows += miss->damageMessage.entityId == archer;
  });
  for (int frame = 0; frame < 1000 && blows < 4; ++frame) {
    Play(0.02f);
    late += std::ssize(engine.world.Root().AllBelow<ProjectileInstance>()) > shots - blows;
  }
  EXPECT_EQ(blows, 4);
  EXPECT_LE(late, blows);  // at most for the frame of the blow
}

TEST_F(BattleTest, ALightLiesOnAFighterUntilTheLastOfItsEffectsEnds) {
  BattleContextConfig record = MakeRecord(MakeWaves({{"cup_crab"}}, 60));
  record.formation = {"warrior_1"};
  record.tutorialBattle = true;  // she lives
  Open(std::move(record));
  Play(1);
  Tap("battle_selection.fightBtn");
  Play(1);
  BattleEntity& warrior = *Battle().Heroes().BattleEntities().front();
  const auto& drum = dynamic_cast<const HealTotemAction&>(*content.Find<HeroConfig>("drummer")->specialAttack);
  const auto beat = [&] { warrior.Apply(*Battle().Director().Simulation(), *drum.statusEffects[0], warrior); };
  const auto countLights = [&] {
    return std::ranges::count_if(
        Battle().Views().GetView(warrior).Object().AllBelow<BattleFxInstance>(),
        [](const BattleFxInstance* fx) { return fx->Object().origin && fx->Object().origin->name == "stronger_fx"; });
  };
  beat();  // for 6 seconds
  Play(3);
  beat();
  Play(4);
  EXPECT_EQ(countLights(), 1);
  Play(3);
  EXPECT_EQ(countLights(), 0);
}

TEST_F(BattleTest, NumbersStayOnTheStageAndApart) {
  Open(MakeRecord(MakeWaves({{"rat"}})));
  Play(1);
  auto& numbers = *BattleUiTextFxManager::Instance();
  for (int i = 0; i < 2; ++i) numbers.SpawnDamageFx(1.05e6, 1, true, {20, 0, 0});
  engine.display.LayOut(engine.world);
  std::vector<glm::vec2> middles;
  for (const BattleUiTextFxInstance* number : numbers.Object().AllBelow<BattleUiTextFxInstance>()) {
    middles.push_back(number->Object().Get<Widget>()->ScreenPosition());
    EXPECT_LE(middles.back().x + number->Width() / 2, kStageWidth + 1);
  }
  ASSERT_EQ(middles.size(), 2);
  EXPECT_GT(glm::distance(middles[0], middles[1]), 50);
}

TEST_F(BattleTest, WhoGivesUpHasLost) {
  Open(MakeRecord(MakeWaves({{"cup_crab", "cup_crab"}}, 20)));
  Play(1);
  Tap("battle_selection.fightBtn");
  Play(1);
  Tap("battle_hud.pauseButton");
  Play(0.5f);
  Shot("pause");
  const double time = Battle().Director().Simulation()->State().Time();
  Play(3);
  EXPECT_EQ(Battle().Director().Simulation()->State().Time(), time);
  Tap("battle_pause.cancelButton");
  PressBack();
  Play(1.5f);
  EXPECT_EQ(log, "started lost ");
  EXPECT_EQ(ui->lifecycle.State(), SceneMapping::Dungeon);
}

TEST_F(BattleTest, TimeRunsOut) {
  BattleContextConfig record = MakeRecord(MakeWaves({{"cup_crab", "cup_crab"}}, 200), 1);
  record.tutorialBattle = true;  // nobody dies
  Open(std::move(record));
  Play(1);
  Tap("battle_selection.fightBtn");
  Play(91);
  Shot("timeout");
  EXPECT_EQ(log, "started lost ");
  EXPECT_FALSE(battle->after);
  Tap("battle_timeout.cancelButton");
  Play(1);
  EXPECT_EQ(ui->lifecycle.State(), SceneMapping::Dungeon);
}

TEST_F(BattleTest, InALabyrinthTheDeadStayAwayAndTheWoundedStayWounded) {
  Waves waves = MakeWaves({{"rat"}, {"rat", "bat"}, {"cup_crab"}});
  for (size_t i = 0; i < waves.size(); ++i) {
    for (size_t k = 0; k < waves[i].size(); ++k) waves[i][k].id = std::to_string(i) + std::to_string(k);
  }
  BattleContextConfig record = MakeRecord(std::move(waves));
  battle->before = {{"00", 0, 0}, {"10", 0, 0}, {"11", 0.5f, 0}, {"mage_1", 0, 0}};
  Open(std::move(record));
  Play(1);
  EXPECT_EQ(Battle().Director().Waves().size(), 2u);
  EXPECT_EQ(Battle().Heroes().BattleEntities().size(), 4u);
  Tap("battle_selection.fightBtn");
  Play(0.3f);
  const auto enemies = Battle().Director().GetCurrentEnemies();
  ASSERT_EQ(enemies.size(), 1u);
  EXPECT_LE(enemies.front()->HealthFraction(), 0.5);
  for (int i = 0; i < 100 && Battle().State() == BattleContext::BattleState::Running; ++i) Play(1);
  for (const HeroStateData& state : *battle->after) EXPECT_TRUE(state.hp >= 0 && state.hp <= 1) << state.id;
  EXPECT_EQ(battle->after->size(), 6u);          // four heroes, a bat and a crab
  EXPECT_EQ(battle->formation.at(3), "mage_1");  // her place is kept until she is woken
}

TEST_F(BattleTest, WithoutAPlaceToFightThePlayerComesBack) {
  BattleContextConfig record = MakeRecord(MakeWaves({{"rat"}}));
  record.sceneReference = {};
  Open(std::move(record));
  Play(2);
  EXPECT_EQ(ui->lifecycle.State(), SceneMapping::Dungeon);
  EXPECT_EQ(log, "");
}

TEST_F(BattleTest, WhoIsUnknownOrFindsNoPlaceStaysOut) {
  Waves waves = MakeWaves({{"rat", "rat", "rat", "rat", "rat", "rat"}});  // there are five places
  waves.front()[2].config = nullptr;
  BattleContextConfig record = MakeRecord(std::move(waves));
  record.availableHeroes.push_back(std::make_shared<HeroData>("ghost", "nobody", 1, Rarity::Common));
  record.formation.front() = "ghost";
  Open(std::move(record));
  Play(1);
  Tap("battle_selection.fightBtn");
  Play(0.3f);
  EXPECT_EQ(Battle().Director().GetCurrentEnemies().size(), 4u);
  int heroes = 0;
  for (const BattleEntity& each : Battle().Director().Simulation()->State().Entities())
    heroes += each.teamId == kPlayerTeam;
  EXPECT_EQ(heroes, 4);
}

// Whatever the player does, every battle is begun once and ends once.
TEST_F(BattleTest, RandomFingersAndKeys) {
  for (uint32_t seed = 1; seed <= 10; ++seed) {
    SCOPED_TRACE(seed);
    random.Seed(seed);
    log.clear();
    Open(MakeRecord(MakeWaves({{"rat", "bat"}, {"rat_king"}}, random.Between(1, 30))));
    for (int i = 0; i < 150 && ui->lifecycle.State() == SceneMapping::Battle; ++i) {
      const int32_t what = random.Below(20);
      if (what == 0) PressBack();
      if (what == 1) engine.SetPaused(true);
      engine.SetPaused(false);
      const glm::vec2 at(random.Between(0.f, 540.f),
                         what < 10 ? random.Between(880.f, 950.f) : random.Between(0.f, 960.f));
      engine.input.Press(0, at);
      Play(random.Between(0.02f, 0.1f));
      engine.input.Lift(0, at);
      Play(what == 2 ? 5.f : random.Between(0.02f, 0.8f));
    }
    std::istringstream told(log);
    bool isFighting = false;
    for (std::string word; told >> word;) {
      EXPECT_EQ(isFighting, word != "started") << log;
      isFighting = word == "started";
    }
  }
}

TEST_F(BattleTest, TwentyBattlesLeaveNothingBehind) {
  size_t objects = 0, memory = 0;
  for (int i = 0; i < 20; ++i) {
    Open(MakeRecord(MakeWaves({{"rat", "rat"}})));
    Play(0.7f);
    Tap("battle_selection.fightBtn");
    Play(1.5f);
    ui->lifecycle.SwitchState(SceneMapping::Dungeon);
    Play(0.1f);
    size_t now = 0;
    engine.world.Root().Walk([&now](const SceneObject&) { ++now; });
    if (i == 0) objects = now;
    EXPECT_EQ(now, objects) << i;
    if (i == 9) memory = UsedMemory();
  }
  EXPECT_LT(UsedMemory(), memory + 50'000);  // pools and tables have their size by then
}

}  // namespace
}  // namespace morvane::views
