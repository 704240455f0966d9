#pragma once
// Plays the real game from a text, off screen and as fast as it can. README.md tells what the text may say.
#include <glm/vec2.hpp>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "app/game.h"
#include "foundation/base/log.h"
#include "foundation/ports.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"
#include "services/platform/rewarded_ads.h"

namespace morvane::app {

// What kept a step from being done.
struct Stuck : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// What `remote` sets, in place of a server.
class PlayedRemoteValues final : public RemoteValues {
 public:
  std::map<std::string, std::string, std::less<>> values;
  using RemoteValues::GetConfigValue;
  bool GetConfigValue(std::string_view key, bool fallback) const override;
  int32_t GetConfigValue(std::string_view key, int32_t fallback) const override;
  double GetConfigValue(std::string_view key, double fallback) const override;
  std::string GetConfigValue(std::string_view key, const std::string& fallback) const override;

 private:
  const std::string* Find(std::string_view key) const;
};

// What `videos` switches on: each is watched to its end at once.
class PlayedVideos final : public RewardedAdsManager {
 public:
  bool areReady = false;
  bool IsRewardedAdAvailable() const override { return areReady; }
  void ShowRewardedAd(const std::string&, std::function<void(bool)> done) override { done(true); }
};

class Player {
 public:
  // With a folder, the game begins with the data that lies there, and leaves its own there at the end.
  explicit Player(std::string dataFolder);
  ~Player();

  // A line of the text, such as "tap exit_box.okButton".
  void Do(std::string_view line);
  void TakePicture(const std::string& file);

  // Draws every frame, as for a player who watches, and tells how long the longest one of each step took.
  bool measuresFrames = false;

 private:
  struct Step {
    std::string_view verb;
    void (Player::*run)(std::string_view rest);
  };
  static const Step kSteps[];

  void Perform(std::string_view line);
  void Tap(std::string_view name);
  void Hold(std::string_view nameAndTime);
  void Drag(std::string_view nameAndWay);
  void PutFinger(std::string_view name);
  void LiftFinger(std::string_view);
  void PressKey(std::string_view key);
  void Pinch(std::string_view nameAndFactor);
  void Wait(std::string_view time);
  void Endure(std::string_view time);
  void PlayWildly(std::string_view steps);
  void Follow(std::string_view lessonAndHow);
  void Pause(std::string_view time);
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
  void Apply(std::string_view transaction);
  void SetRemoteValue(std::string_view keyAndValue);
  void Seed(std::string_view number);
  void ReadyVideos(std::string_view);
  void SetLanguage(std::string_view name);
  void Repeat(std::string_view timesAndStep);

  void OpenGame(bool withIntro = false);
  void Start();
  void Close();
  void Frame(float seconds);
  void Frame();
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
  LogSink log_;  // that was there before
  std::string loggedError_, loggedWarning_;
  ManualClock clock_;
  MemoryFiles files_;
  SecretStore secrets_;
  PlayedRemoteValues remote_;
  PlayedVideos videos_;
  uint32_t seed_ = 1;
  double longestFrame_ = 0;  // milliseconds
  glm::ivec2 window_{540, 960};
  std::optional<Game> game_;
  int written_ = 0;
};

}  // namespace morvane::app
