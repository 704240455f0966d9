#pragma once
// The player's web browser, in which links open. Nothing but web pages is let through, since links also stand in texts.
#include <sys/types.h>

#include <string>
#include <string_view>
#include <vector>

#include "foundation/base/one.h"
#include "foundation/base/signal.h"

namespace morvane::foundation {

bool IsSafeLink(std::string_view link);

class Browser : public One<Browser> {
 public:
  // The link is the opener's one argument: no shell ever sees it.
  explicit Browser(std::string opener = "xdg-open") : opener_(std::move(opener)) {}

  // Whether a studio has set this address. Until then it ends in ".example", where nothing can ever be.
  bool HasPage(std::string_view link) const;
  bool takesExamples = false;  // tests have no other addresses

  void Open(const std::string& link);
  // Nothing could open it, so the player wants to know the address.
  Signal<const std::string&> Failed;
  void Step();  // once a frame: an opener takes a moment to find that there is no browser

 private:
  struct Attempt {
    std::string link;
    pid_t process;
  };
  const std::string opener_;
  std::vector<Attempt> attempts_;
};

}  // namespace morvane::foundation
