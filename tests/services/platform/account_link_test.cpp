// Signing in to a games service, and whose account the server says it is.
#include "platform_test.h"

namespace morvane::services {
namespace {

using namespace std::string_literals;

// The fixture is the account server itself: it notes what it is asked and answers within the call,
// so no frame passes before the answer.
struct LinkTest : PlatformTest, AccountDirectory, Listener {
  static std::string NameIn(const PlatformIdentity& identity) {
    const IdToken* id = std::get_if<IdToken>(&identity);
    return id ? id->token : std::get<GameCenterPlayer>(identity).playerId;
  }
  std::string CurrentUserId() const override { return "me"; }
  void Recognize(const LinkedAccount& currentUser) override { Note("Recognize", currentUser.userId); }
  void Lookup(const PlatformIdentity& identity, std::function<void(const LinkedAccount&)> answer) override {
    Note("Lookup", NameIn(identity));
    answer({.isKnownUser = !owner.empty(), .userId = owner});
  }
  void Assign(const PlatformIdentity& identity) override { Note("Assign", NameIn(identity)); }
  void FetchLocations(const LinkedAccount& of, std::function<void(const Locations&)> answer) override {
    Note("Fetch", of.userId);
    answer({});
  }

  void SignIn(const std::string& account, bool isFirstStart = false) {
    bool isDone = false;
    Start({}, account).SignIn(*this, isFirstStart, [&] { isDone = true; });
    for (int frame = 0; frame < 3; ++frame) Pass(0.1);
    EXPECT_TRUE(isDone);
  }
  // Whom the looked up account belongs to. Empty means nobody, and "me" is the current user.
  std::string owner;
};

TEST_F(LinkTest, OnlyAnotherUsersAccountIsAConflict) {
  // When ann belongs to you, nothing is assigned; that user's locations are fetched, and only the
  // link of the service in use shows a conflict. The prefix center: selects the other service.
  const struct {
    std::string account, owner;
    std::vector<std::string> calls;
    bool games, center;
  } cases[] = {
      {"", "", {}, false, false},
      {"ann", "", {"Lookup stand-in:ann", "Assign stand-in:ann"}, false, false},
      {"ann", "me", {"Lookup stand-in:ann", "Recognize me"}, false, false},
      {"ann", "you", {"Lookup stand-in:ann", "Fetch you"}, true, false},
      {"center:ann", "", {"Lookup ann", "Assign ann"}, false, false},
      {"center:ann", "you", {"Lookup ann", "Fetch you"}, false, true},
  };
  for (const auto& c : cases) {
    owner = c.owner;
    SignIn(c.account);
    platform->OnResume(false);  // the same token once more
    Pass(0.1);
    // This also covers the resume: the same token must not cause a second Lookup.
    EXPECT_EQ(Take(), c.calls);
    EXPECT_EQ(platform->gamesLink.HasAccountConflict(), c.games);
    EXPECT_EQ(platform->gameCenterLink.HasAccountConflict(), c.center);
  }
}

TEST_F(LinkTest, WhoSignedOutStaysSignedOut) {
  SignIn("ann", true);
  platform->games.SignOut();
  // The s suffix keeps the zero bytes; a plain literal would end at the first.
  EXPECT_EQ(files.Read("gpgs_settings.dat"), "\1\0\0\0\1\0"s);
  // The device still has the account, but the stored refusal outlasts both the new start and the
  // resume.
  SignIn("ann");
  platform->OnResume(false);
  Pass(0.1);
  EXPECT_FALSE(platform->games.IsSignedIn());
  EXPECT_EQ(platform->games.UserId(), "");

  // Asking for it again lifts the refusal, and the next start then signs in by itself.
  platform->games.SignIn();
  Pass(0.1);
  SignIn("ann");
  EXPECT_TRUE(platform->games.IsSignedIn());
  EXPECT_EQ(platform->games.UserId(), "ann");
}

}  // namespace
}  // namespace morvane::services
