#include "player.h"

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <thread>

#include "cheats.h"
#include "endurance.h"
#include "engine/animation/animator.h"
#include "foundation/content/content_reader.h"
#include "foundation/storage/binary_archive.h"
#include "foundation/storage/memory_files.h"
#include "monkey.h"
#include "rules/dungeon/balancing_bot.h"
#include "sandbox.h"
#include "services/backend/account/keyring.h"
#include "sheets.h"
#include "showcase.h"
#include "sight.h"
#include "ui/controls/text_fit.h"
#include "views/battle/battle_context.h"
#include "views/dungeon/dungeon_context.h"
#include "views/shop/purchases/purchase_flow.h"

namespace morvane::app {

static constexpr float kFrame = 1 / 30.f;
static constexpr double kPatience = 5;  // seconds of game time
static constexpr double kTap = 0.1;
static constexpr int kCalmFrames = 11;  // a tap that follows sooner could be taken for a double click

const Player::Step Player::kSteps[] = {
    {"tap", &Player::Tap},
    {"double", &Player::ClickTwice},
    {"hold", &Player::Hold},
    {"drag", &Player::Drag},
    {"pinch", &Player::Pinch},
    {"press", &Player::PutFinger},
    {"lift", &Player::LiftFinger},
    {"key", &Player::PressKey},
    {"wait", &Player::Wait},
    {"endure", &Player::Endure},
    {"monkey", &Player::PlayWildly},
    {"follow", &Player::Follow},
    {"pause", &Player::Pause},
    {"sleep", &Player::Sleep},
    {"disk", &Player::SetDisk},
    {"away", &Player::Away},
    {"kill", &Player::Kill},
    {"cheat", &Player::Cheat},
    {"type", &Player::Type},
    {"newcomer", &Player::BeNewcomer},
    {"account", &Player::UseAccount},
    {"addresses", &Player::TakeExamples},
    {"intro", &Player::WatchIntro},
    {"expect", &Player::Expect},
    {"shot", &Player::Shoot},
    {"list", &Player::List},
    {"show", &Player::Show},
    {"apply", &Player::Apply},
    {"remote", &Player::SetRemoteValue},
    {"server", &Player::TellServer},
    {"tolerate", &Player::Tolerate},
    {"device", &Player::ChangeDevice},
    {"seed", &Player::Seed},
    {"bot", &Player::RunBalancingBot},
    {"sheet", &Player::ShowSheet},
    {"moves", &Player::ShowMoves},
    {"window", &Player::SizeWindow},
    {"videos", &Player::ReadyVideos},
    {"language", &Player::SetLanguage},
    {"do", &Player::DoShared},
    {"repeat", &Player::Repeat},
    {"fight", &Player::Fight},
    {"sandbox", &Player::EnterSandbox},
    {"spawn", &Player::Spawn},
};

// ---- words

// The first word; `rest` keeps what follows.
static std::string_view TakeWord(std::string_view& rest) {
  const std::string_view word = rest.substr(0, rest.find(' '));
  rest.remove_prefix(std::min(rest.size(), word.size() + 1));
  return word;
}

template <class T>
static T ToNumber(std::string_view text) {
  const std::optional<T> number = ParseNumber<T>(text);
  if (!number) throw Stuck("'" + std::string(text) + "' is no number or time");
  return *number;
}

static double ToSeconds(std::string_view time) {
  const double seconds = ToNumber<double>(time);
  if (seconds < 0) throw Stuck("time does not run backwards");
  return seconds;
}

static std::string Joined(const std::vector<std::string>& lines, const std::string& between) {
  std::string all;
  for (const std::string& line : lines) all += (all.empty() ? "" : between) + line;
  return all;
}

void Player::Do(std::string_view line) {
  if (!game_ && line != "newcomer") Start();
  longestFrame_ = 0;
  Perform(line);
  if (!loggedError_.empty()) throw Stuck("the log says " + loggedError_);
  if (measuresFrames) std::printf("%6.1f ms  %s\n", longestFrame_, std::string(line).c_str());
  if (game_ && !language.empty()) NoteMisfits();
}

void Player::NoteMisfits() {
  game_->engine.display.LayOut(game_->engine.world);
  for (Label* words : game_->engine.world.Root().AllBelow<Label>()) {
    const std::optional<std::string> misfit = FindMisfit(*words);
    if (!misfit) continue;
    const SceneObject* copy = &words->Object();
    while (!copy->origin && copy->Parent()) copy = copy->Parent();
    misfits.insert((copy->origin ? copy->origin->name + "." : "") + words->Object().name + ": " + *misfit);
  }
}

void Player::Perform(std::string_view line) {
  const std::string_view verb = TakeWord(line);
  const auto step = std::ranges::find(kSteps, verb, &Step::verb);
  if (step == std::end(kSteps)) throw Stuck("there is no step '" + std::string(verb) + "'");
  (this->*step->run)(line);
}

// "repeat 3 tap hero_card.button#%" taps the first three.
void Player::Repeat(std::string_view rest) {
  const int times = ToNumber<int>(TakeWord(rest));
  for (int i = 1; i <= times; ++i) {
    std::string step(rest);
    for (size_t at = 0; (at = step.find('%', at)) != std::string::npos;) step.replace(at, 1, std::to_string(i));
    Perform(step);
  }
}

void Player::DoShared(std::string_view name) {
  std::ifstream steps("tests/play/shared/" + std::string(name) + ".steps");
  if (!steps) throw Stuck("there are no shared steps " + std::string(name));
  for (std::string line; std::getline(steps, line);) {
    if (line.empty() || line[0] == '#') continue;
    try {
      Do(line);
    } catch (const Stuck& stuck) { throw Stuck(line + ": " + stuck.what()); }
  }
}

// ---- the game

Player::Player(std::string dataFolder, std::string realServer)
    : dataFolder_(std::move(dataFolder)), realServer_(std::move(realServer)) {
  log_ = SetLogSink([this](LogSeverity severity, std::string_view line) {
    const auto isSaid = [line](const std::string& words) { return line.find(words) != line.npos; };
    if (severity == LogSeverity::Error && files_.failAt < 0 && std::ranges::none_of(tolerated_, isSaid))
      loggedError_ = line;
    if (severity == LogSeverity::Warning) loggedWarning_ += line;
    log_(severity, line);
  });
  if (!dataFolder_.empty()) {
    std::filesystem::create_directories(dataFolder_);
    const DiskFiles disk(dataFolder_);
    for (const auto& file : std::filesystem::directory_iterator(dataFolder_)) {
      const std::string name = file.path().filename();
      if (std::optional<std::string> bytes = disk.Read(name)) files_.files[name] = std::move(*bytes);
    }
  }
  if (!realServer_.empty()) clock_.SetUtc(SystemClock().UtcNow());
  if (!realServer_.empty() && !dataFolder_.empty()) keyring_ = std::make_unique<Keyring>(dataFolder_, realServer_);
}

Player::~Player() {
  if (game_) Close();
  SetLogSink(log_);
  if (dataFolder_.empty()) return;
  DiskFiles disk(dataFolder_);
  for (const auto& file : std::filesystem::directory_iterator(dataFolder_)) {
    const std::string name = file.path().filename();
    if (!files_.Exists(name)) disk.Remove(name);
  }
  for (const auto& [name, bytes] : files_.files) {
    if (!disk.Replace(name, bytes)) std::fprintf(stderr, "%s could not be written\n", name.c_str());
  }
}

// Returns when the game knows the player's progress.
void Player::OpenGame(bool withIntro) {
  Game::Settings settings = {.size = window_,
                             .offScreen = true,
                             .intro = withIntro,
                             .asNewcomer = isNewcomer_,
                             .desktop = {.account = account_, .takesExamples = takesExamples_}};
  UseServer(settings);
  game_.emplace(clock_, files_, keyring_ ? *keyring_ : secrets_, settings);
  game_->platform.ads.RegisterAdLibrary(videos_);
  game_->desktop.houseAds.SetStocked(hasInterludes_);
  game_->random.Seed(seed_);
  if (!language.empty()) SetLanguage(language);
  for (const auto& [key, typed] : remoteValues_) game_->backend.remote.Set(key, typed.value);
  Await([this] { return game_->database.IsReady() ? "" : "the game does not read its files"; });
}

void Player::Start() {
  OpenGame();
  if (!game_->platform.consent.accepted) return;  // it waits for the player
  Await([this] { return game_->HasStarted() ? "" : "the game does not start"; });
}

void Player::Close() {
  game_->engine.SetPaused(true);
  game_.reset();
}

// What the game's own thread has worked: others may use the machine too.
static double ThreadMilliseconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1000 + static_cast<double>(time.tv_nsec) / 1e6;
}

void Player::Frame() { Frame(kFrame); }

void Player::Frame(float seconds) {
  if (!realServer_.empty()) std::this_thread::sleep_for(std::chrono::duration<float>(seconds));
  clock_.Advance(seconds);
  if (!measuresFrames) return game_->engine.Frame(seconds, false);
  const double begin = ThreadMilliseconds();
  game_->engine.Frame(seconds);
  longestFrame_ = std::max(longestFrame_, ThreadMilliseconds() - begin);
  game_->engine.renderer.Read();  // or frames pile up that a machine without a graphics card has yet to draw
}

void Player::Play(double seconds) {
  for (double left = seconds; left > 0.001; left -= kFrame) Frame();
}

template <class Test>
void Player::Await(const Test& complaint) {
  for (const double end = clock_.SteadySeconds() + kPatience;; Frame()) {
    const std::string what = complaint();
    if (what.empty()) return;
    if (clock_.SteadySeconds() >= end) throw Stuck(what);
  }
}

void Player::Wait(std::string_view time) { Play(ToSeconds(time)); }

// In the longest steps that a frame may take.
void Player::Endure(std::string_view time) {
  constexpr int kRests = 10;
  constexpr float kStep = 1 / 3.f;
  const int steps = static_cast<int>(ToSeconds(time) / kStep);
  Endurance endurance(*game_, files_);
  for (int i = 1; i <= steps; ++i) {
    Frame(kStep);
    if (i % 10 == 0) endurance.Look();
    if (i % std::max(steps / kRests, 1) == 0) endurance.Rest();
  }
  if (const std::string complaint = endurance.Complaint(); !complaint.empty()) throw Stuck(complaint);
}

// Every step is printed before it is done: a crash leaves the text that leads to it.
void Player::PlayWildly(std::string_view steps) {
  Monkey monkey(seed_);
  for (int left = ToNumber<int>(steps); left > 0; --left) {
    const std::string step = monkey.NextStep(game_->engine);
    std::printf("%s%s\n", monkey.aim.empty() ? "" : ("# " + monkey.aim + "\n").c_str(), step.c_str());
    std::fflush(stdout);
    Do(step);
    if (const std::string fault = FindFault(*game_); !fault.empty()) throw Stuck(fault);
    AwaitSomethingToDo();
  }
}

// Some notices have no button and go at the back key. A purchase lets the player go when it has waited long enough.
void Player::AwaitSomethingToDo() {
  const auto complaint = [this] { return FindReachable(game_->engine).empty() ? "nothing can be touched" : ""; };
  for (const double end = clock_.SteadySeconds() + 25; PurchaseFlow::Instance() && clock_.SteadySeconds() < end;) {
    if (*complaint() == '\0') return;
    Frame();
  }
  try {
    Await(complaint);
  } catch (const Stuck&) {
    PressKey("Escape");
    Await(complaint);
  }
}

void Player::RunBalancingBot(std::string_view howFar) {
  Await([] { return DungeonContext::Instance() && DungeonContext::Instance()->Scene() ? "" : "there is no dungeon"; });
  Dungeon& dungeon = *CurrentDungeon();
  const BotReport report = RunBot(dungeon, {.do100Percent = howFar == "all"});
  files_.files["BotLog_" + dungeon.Id() + ".csv"] = report.steps.ToText();
  game_->ui.lifecycle.SwitchState(SceneMapping::Dungeon);
  Play(1);
}

// What the game sends as it is left arrives at once, not when the player is back.
void Player::Deliver() {
  clock_.Advance(kFrame);
  game_->backend.socket.Step();
}

void Player::Pause(std::string_view time) {
  const double seconds = ToSeconds(time);
  game_->engine.SetPaused(true);
  Deliver();
  clock_.Advance(seconds);
  game_->engine.SetPaused(false);
  Frame();
}

void Player::Sleep(std::string_view time) {
  const double seconds = ToSeconds(time);
  clock_.Advance(seconds);
  game_->engine.WakeUp(seconds);
  Frame();
}

void Player::SetDisk(std::string_view state) {
  if (state != "full" && state != "free") throw Stuck("a disk is full or free");
  files_.failAt = state == "full" ? files_.steps : -1;
}

void Player::Away(std::string_view time) {
  const double seconds = ToSeconds(time);
  Close();
  clock_.Advance(seconds);
  Start();
}

void Player::BeNewcomer(std::string_view) {
  if (game_) throw Stuck("it must be the first step");
  isNewcomer_ = true;
  Start();
}

void Player::UseAccount(std::string_view name) {
  account_ = name;
  Away("0");
}

void Player::TakeExamples(std::string_view) {
  takesExamples_ = true;
  Away("0");
}

void Player::WatchIntro(std::string_view) {
  Close();
  OpenGame(true);
}

// The log does not hold how lucky the player was, so a kill may forget it.
static std::string ProgressOf(GameDatabase game) {
  game.statistics.random = {};
  return ToBytes(game);
}

// Nothing that the game still does when it goes reaches its files. Yet all progress must be there.
void Player::Kill(std::string_view) {
  const std::string progress = ProgressOf(game_->database.Live());
  const MemoryFiles left = files_;
  game_.reset();
  files_ = left;
  OpenGame();
  if (ProgressOf(game_->database.Live()) != progress) throw Stuck("the player's progress is another one now");
  Await([this] { return game_->HasStarted() ? "" : "the game does not start"; });
}

// ---- fingers and keys

// "270,480" is a place in the window, whatever is there.
static std::optional<glm::vec2> ToPlace(std::string_view text) {
  const size_t comma = text.find(',');
  if (comma == text.npos) return {};
  return glm::vec2(ToNumber<float>(text.substr(0, comma)), ToNumber<float>(text.substr(comma + 1)));
}

glm::vec2 Player::AwaitReachable(std::string_view name) {
  if (const std::optional<glm::vec2> place = ToPlace(name)) return *place;
  glm::vec2 at(0);
  int framesInReach = 0;  // while a screen still comes, a finger would miss
  Await([&]() -> std::string {
    std::string obstacle;
    if (SceneObject* thing = Find(game_->engine, name, obstacle)) at = Reach(game_->engine, *thing, obstacle);
    framesInReach = obstacle.empty() ? framesInReach + 1 : 0;
    if (framesInReach > kCalmFrames) return "";
    if (framesInReach > 0) return "it does not stay in reach";
    return obstacle + ". Within reach are\n  " + Joined(ListReachable(game_->engine), "\n  ");
  });
  return at;
}

void Player::Press(glm::vec2 at, double seconds) {
  game_->engine.input.Press(0, at);
  Play(seconds);
  game_->engine.input.Lift(0, at);
  Frame();
}

void Player::Tap(std::string_view name) {
  const glm::vec2 at = AwaitReachable(name);
  Press(at, kTap);
  if (!clicksTwice_) return;
  Play(0.07);
  Press(at, 0.07);
}

void Player::Hold(std::string_view rest) {
  const glm::vec2 at = AwaitReachable(TakeWord(rest));
  Press(at, ToSeconds(rest));
}

// "drag hero_card to slot_2" or "drag list 0 -300", in points to the right and down.
void Player::Drag(std::string_view rest) {
  const glm::vec2 from = AwaitReachable(TakeWord(rest));
  const std::string_view way = TakeWord(rest);
  const glm::vec2 to =
      way == "to" ? AwaitReachable(rest)
                  : from + glm::vec2(ToNumber<float>(way), ToNumber<float>(rest)) * game_->engine.renderer.Scale();
  constexpr int kFrames = 10;
  Input& input = game_->engine.input;
  input.Press(0, from);
  Frame();
  for (int i = 1; i <= kFrames; ++i) {
    input.Move(0, from + (to - from) * (static_cast<float>(i) / kFrames));
    Frame();
  }
  input.Lift(0, to);
  Frame();
}

// "pinch fountain 0.5" brings two fingers together until half of the way between them is left; 2 spreads them.
void Player::Pinch(std::string_view rest) {
  const glm::vec2 middle = AwaitReachable(TakeWord(rest));
  const float factor = ToNumber<float>(rest);
  const glm::vec2 start = glm::vec2(60, 0) * game_->engine.renderer.Scale();
  constexpr int kFrames = 10;
  Input& input = game_->engine.input;
  input.Press(0, middle - start);
  input.Press(1, middle + start);
  Frame();
  for (int i = 1; i <= kFrames; ++i) {
    const glm::vec2 reach = start * std::pow(factor, static_cast<float>(i) / kFrames);
    input.Move(0, middle - reach);
    input.Move(1, middle + reach);
    Frame();
  }
  input.Lift(0, middle);
  input.Lift(1, middle);
  Frame();
}

// Not the finger that taps: this one stays while other steps are done.
static constexpr int kRestingFinger = 2;

void Player::PutFinger(std::string_view name) {
  game_->engine.input.Press(kRestingFinger, AwaitReachable(name));
  Frame();
}

void Player::LiftFinger(std::string_view) {
  for (const Touch& touch : game_->engine.input.Touches()) {
    if (touch.finger == kRestingFinger) game_->engine.input.Lift(kRestingFinger, touch.position);
  }
  Frame();
}

void Player::PressKey(std::string_view name) {
  const Key key = name == "Escape" ? kEscapeKey : name.size() == 1 ? name[0] : 0;
  if (key == 0) throw Stuck("a key is Escape or one character");
  game_->engine.input.PressKey(key);
  Frame();
  game_->engine.input.ReleaseKey(key);
  Frame();
}

void Player::Type(std::string_view text) {
  for (const char letter : text) PressKey(std::string(1, letter));
  PressKey("\r");
}

// ---- looking

void Player::Expect(std::string_view rest) {
  const std::string_view name = TakeWord(rest), state = TakeWord(rest);
  if (state != "shown" && state != "hidden" && state != "says") throw Stuck("expect NAME shown, hidden or says TEXT");
  Await([&]() -> std::string {
    std::string why;
    SceneObject* const thing = Find(game_->engine, name, why);
    if (state == "hidden") return thing ? "it is shown" : "";
    if (!thing) return why;
    const std::vector<std::string> texts = TextsOn(*thing);
    if (state == "shown" || !language.empty() || std::ranges::find(texts, rest) != texts.end()) return "";
    return texts.empty() ? "it says nothing" : "it says \"" + Joined(texts, "\" \"") + "\"";
  });
}

void Player::TakePicture(const std::string& file) {
  const std::filesystem::path path = std::filesystem::path("build/shots") / language / file;  // an absolute name stays
  std::filesystem::create_directories(path.parent_path());
  if (!SavePng(game_->engine.TakePicture(), path)) throw Stuck("the picture could not be written");
  std::printf("%s\n", path.c_str());
}

void Player::Shoot(std::string_view file) { TakePicture(std::string(file) + (file.ends_with(".png") ? "" : ".png")); }

void Player::List(std::string_view) {
  for (const std::string& line : ListReachable(game_->engine)) std::printf("%s\n", line.c_str());
}

void Player::Show(std::string_view name) {
  const Template* const which = game_->content.FindTemplate(name);
  if (!which) throw Stuck("there is no template " + std::string(name));
  app::Show(*which, game_->engine, game_->content);
  Play(1);
}

void Player::ShowWritten(std::string_view text) {
  const std::string name = "sheet_" + std::to_string(++written_);
  game_->content.AddFile("ui/" + name + ".yaml", text);
  game_->content.Read();
  Show(name);
}

// "sheet heroes 40", or "sheet heroes 40 black".
void Player::ShowSheet(std::string_view rest) {
  const std::string folder(TakeWord(rest));
  const int height = ToNumber<int>(TakeWord(rest));
  ShowWritten(PictureSheet(folder, height, rest == "black"));
}

// "moves warrior_model", or "moves rat_king_model 2" for a figure that needs more room.
void Player::ShowMoves(std::string_view rest) {
  const std::string_view figure = TakeWord(rest);
  static constexpr const char* kMoves[] = {"stand",   "isWalking", "attack0", "attack1",
                                           "attack2", "cast0",     "Win",     "Death"};
  constexpr int kCount = std::size(kMoves);
  ShowWritten(MoveSheet(figure, kCount, rest.empty() ? 1 : ToNumber<float>(rest)));
  const std::vector<Animator*> all = game_->engine.world.Root().AllBelow<Animator>();
  Animator* const* const figures = &all.at(all.size() - kCount * kMoments);  // the layers of the screen come first
  // The later a moment, the earlier its figure begins.
  for (int moment = kMoments - 1; moment >= 0; --moment) {
    for (int move = 1; move < kCount; ++move) {
      Animator& animator = *figures[move * kMoments + moment];
      if (kMoves[move] == std::string_view("isWalking"))
        animator.SetBool(kMoves[move], true);
      else
        animator.SetTrigger(kMoves[move]);
    }
    if (moment > 0) Play(0.1);
  }
  Frame();
}

// The game starts anew: off screen a window keeps its size.
void Player::SizeWindow(std::string_view rest) {
  const int width = ToNumber<int>(TakeWord(rest));
  window_ = {width, ToNumber<int>(rest)};
  Away("0");
}

// ---- short cuts to a state of the game

static void StopAt(const std::string& complaint) {
  if (!complaint.empty()) throw Stuck(complaint);
}

void Player::Fight(std::string_view battle) {
  StopAt(OpenFight(*game_, battle));
  Await([] { return BattleContext::Instance() ? "" : "no battle opens"; });
}

void Player::EnterSandbox(std::string_view battle) {
  StopAt(OpenSandbox(*game_, battle));
  Await([] {
    BattleContext* const opened = BattleContext::Instance();
    return opened && opened->Director().Simulation() ? "" : "no battle begins";
  });
}

void Player::Spawn(std::string_view fighter) { StopAt(ChooseSpawn(*game_, fighter)); }

void Player::Apply(std::string_view rest) {
  const std::string_view name = TakeWord(rest);
  const TransactionType* const type = FindTransactionType(name);
  if (!type) throw Stuck("there is no transaction " + std::string(name));
  Problems problems;
  std::optional<ContentNode> fields = ParseContent("fields", rest.empty() ? "{}" : rest, problems);
  if (!fields) throw Stuck(Joined(problems.Lines(), "\n"));
  ContentReader reader(game_->content, game_->content.Keep(std::move(*fields)), name, nullptr, &problems);
  Transaction transaction(*type, reader);
  reader.Finish();
  if (!problems.Empty()) throw Stuck(Joined(problems.Lines(), "\n"));
  if (!game_->database.ApplyTransaction(std::move(transaction))) throw Stuck("it was refused");
  Frame();
}

void Player::SetRemoteValue(std::string_view keyAndValue) {
  const std::optional<TypedConfigValue> set = ParseConfigValue(keyAndValue);
  if (!set) throw Stuck("a key and a value are expected");
  remoteValues_.push_back(*set);
  game_->backend.remote.Set(set->id, set->value.value);
}

void Player::ReadyVideos(std::string_view none) {
  videos_.areReady = none != "none";
  hasInterludes_ = videos_.areReady;
  game_->desktop.houseAds.SetStocked(hasInterludes_);
}

void Player::Cheat(std::string_view name) {
  const std::optional<std::string> answer = RunCheat(name);
  if (!answer) throw Stuck("there is no cheat " + std::string(name));
  std::printf("%s\n", answer->c_str());
  name == "resetSavegame" ? Away("0") : Frame();
}

void Player::Seed(std::string_view number) {
  seed_ = ToNumber<uint64_t>(number);
  game_->random.Seed(seed_);
}

void Player::SetLanguage(std::string_view name) { game_->language.SetLanguage(LanguageOfDevice(name)); }

}  // namespace morvane::app
