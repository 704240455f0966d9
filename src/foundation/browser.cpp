#include "foundation/browser.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>

#include "foundation/base/log.h"

namespace morvane::foundation {

static const Logger kLog("Browser");
static constexpr pid_t kNotStarted = -1;

bool IsSafeLink(std::string_view link) {
  const bool isWebPage = link.starts_with("https://") || link.starts_with("http://");
  return isWebPage && std::ranges::all_of(link, [](char c) { return c > ' ' && c < 127; });
}

bool Browser::HasPage(std::string_view link) const {
  const size_t scheme = link.find("://");
  if (scheme == std::string_view::npos) return false;
  std::string_view host = link.substr(scheme + 3);
  host = host.substr(0, host.find_first_of("/:?#"));
  return takesExamples || (!host.empty() && !host.ends_with(".example"));
}

// A browser may outlive the game, so it inherits neither its files, among them the lock, nor its terminal.
static pid_t Spawn(std::string program, std::string argument) {
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
  posix_spawnattr_t attributes;
  posix_spawnattr_init(&attributes);
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
  char* const words[] = {program.data(), argument.data(), nullptr};
  pid_t process = 0;
  const int error = posix_spawnp(&process, words[0], &files, &attributes, words, environ);
  posix_spawnattr_destroy(&attributes);
  posix_spawn_file_actions_destroy(&files);
  return error == 0 ? process : kNotStarted;
}

void Browser::Open(const std::string& link) {
  if (!IsSafeLink(link)) return kLog.Warn("Not opened: " + link);
  attempts_.push_back({link, Spawn(opener_, link)});
}

void Browser::Step() {
  // What xdg-open says when it has found no browser, or the one it found has refused. A browser that ends badly hours
  // later has opened the link all the same.
  constexpr int kNoBrowser = 3, kRefused = 4;
  std::vector<std::string> failed;
  std::erase_if(attempts_, [&](const Attempt& attempt) {
    int status = 0;
    const bool hasStarted = attempt.process != kNotStarted;
    if (hasStarted && waitpid(attempt.process, &status, WNOHANG) == 0) return false;
    const int answer = WIFEXITED(status) ? WEXITSTATUS(status) : 0;
    if (!hasStarted || answer == kNoBrowser || answer == kRefused) failed.push_back(attempt.link);
    return true;
  });
  for (const std::string& link : failed) {
    kLog.Warn("Cannot open " + link);
    Failed(link);
  }
}

}  // namespace morvane::foundation
