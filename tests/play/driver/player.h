#pragma once
// Plays the real game from a text, off screen and as fast as it can. README.md tells what the text may say.
#include <glm/vec2.hpp>
#include <map>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>

#include "app/game.h"
#include "foundation/base/log.h"
#include "foundation/ports.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"
#include "services/platform/ads/rewarded_ads.h"

namespace morvane::app {

// What kept a step from being done.
struct Stuck : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// What `videos` switches on: each is watched to its end at once.
class PlayedVideos final : public IMorvaneAdLibrary {
 public:
  bool areReady = false;
  bool RewardedAdAvailable() const override { return areReady; }
  void ShowRewardedAd(RewardCallback done) override { done(true); }
  void SetUserId(const std::string&) override {}
  int32_t GetPriority() const override { return 0; }
};

struct PlayedServer;

class Player {
 public:
  // With a folder, the game begins with the data that lies there, and leaves its own there at the end.
  // With the address of a server, the frames follow the real clock.
  Player(std::string dataFolder, std::string realServer);
  ~Player();

  // A line of the text, such as "tap exit_box.okButton".
  void Do(std::string_view line);
  void TakePicture(const std::string& file);

  // Draws every frame, as for a player who watches, and tells how long the longest one of each step took.
  bool measuresFrames = false;
  // Plays in that language: `says` then takes any words, and after each step those are noted that do not fit.
  std::string language;
  std::set<std::string> misfits;

 private:
  struct Step {
    std::string_view verb;
    void (Player::*run)(std::string_view rest);
  };
  static const Step kSteps[];

  void Perform(std::string_view line);
  void Tap(std::string_view name);
  void ClickTwice(std::string_view) { clicksTwice_ = true; }
  void Hold(std::string_view nameAndTime);
  void Drag(std::string_view nameAndWay);
  void PutFinger(std::string_view name);
  void LiftFinger(std::string_view);
  void PressKey(std::string_view key);
  void Pinch(std::string_view nameAndFactor);
  void Wait(std::string_view time);
  void Endure(std::string_view time);
  void PlayWildly(std::string_view steps);
  void RunBalancingBot(std::string_view howFar);
  void Follow(std::string_view lessonAndHow);
  void Pause(std::string_view time);
  void Sleep(std::string_view time);
  void SetDisk(std::string_view state);
  void Away(std::string_view time);
  void Kill(std::string_view);
  void WatchIntro(std::string_view);
  void Expect(std::string_view nameAndState);
  void Shoot(std::string_view file);
  void List(std::string_view);
  void Show(std::string_view name);
  void ShowSheet(std::string_view folderAndHeight);
  void ShowMoves(std::string_view figureAndRoom);
  void SizeWindow(std::string_view widthAndHeight);
  void Fight(std::string_view battle);
  void EnterSandbox(std::string_view battle);
  void Spawn(std::string_view fighter);
  void Apply(std::string_view transaction);
  void SetRemoteValue(std::string_view keyAndValue);
  void Seed(std::string_view number);
  void ReadyVideos(std::string_view none);
  void Cheat(std::string_view name);
  void Type(std::string_view text);
  void BeNewcomer(std::string_view);
  void UseAccount(std::string_view name);
  void TakeExamples(std::string_view);
  void SetLanguage(std::string_view name);
  void TellServer(std::string_view what);
  void Tolerate(std::string_view words);
  void ChangeDevice(std::string_view name);
  void DoShared(std::string_view name);
  void Repeat(std::string_view timesAndStep);

  void OpenGame(bool withIntro = false);
  void Start();
  void Close();
  void StartServer();
  void UseServer(Game::Settings& settings) const;
  void AwaitSync();
  void NoteMisfits();
  void Frame(float seconds);
  void Frame();
  void Deliver();
  void Play(double seconds);
  void ShowWritten(std::string_view text);  // a template that no file holds
  // Frames until the test has nothing to complain of any more. A player waits for a few seconds, not for ever.
  template <class Test>
  void Await(const Test& complaint);
  void AwaitSomethingToDo();
  bool AwaitLesson(std::string_view name, double seconds);
  int FollowLesson(int mostSteps, bool takesPictures);
  glm::vec2 AwaitReachable(std::string_view name);
  void Press(glm::vec2 at, double seconds);

  const std::string dataFolder_;
  const std::string realServer_;
  LogSink log_;                         // that was there before
  std::vector<std::string> tolerated_;  // errors with these words are expected
  std::string loggedError_, loggedWarning_;
  ManualClock clock_;
  MemoryFiles files_;
  SecretStore secrets_;
  std::unique_ptr<SecretStore> keyring_;  // in their place, when the account outlives the run
  std::shared_ptr<PlayedServer> server_;
  std::string device_ = "first";
  std::map<std::string, std::pair<MemoryFiles, SecretStore>> otherDevices_;
  std::vector<TypedConfigValue> remoteValues_;  // what `remote` has set
  PlayedVideos videos_;
  bool isNewcomer_ = false, hasInterludes_ = true;
  std::string account_;
  bool takesExamples_ = false;  // the addresses that stand for the studio's
  uint32_t seed_ = 1;
  bool clicksTwice_ = false;
  double longestFrame_ = 0;  // milliseconds
  glm::ivec2 window_{540, 960};
  std::optional<Game> game_;
  int written_ = 0;
};

}  // namespace morvane::app
