// The stand-in server as a program, which tools/server/run builds and starts:
//
//   stand_in_server [FOLDER [PORT]]
#include <unistd.h>

#include <cstdio>
#include <iostream>

#include "foundation/text/printable.h"
#include "server/listener.h"
#include "services/backend/account/user_service.h"
#include "services/classes.h"

using namespace morvane::server;

static ServerConfigData AuthoredValues() {
  AssetStore content;
  content.AddClasses(ServiceAssets());
  content.AddFolder("content");
  content.Read();
  const ServerConfigData* values = content.Find<ServerConfigData>("remote_values");
  if (!values) throw std::runtime_error("There is no content/game/remote_values.yaml here.");
  return *values;
}

static void Print(const std::string& line) { std::printf("%s\n", Printable(line).c_str()); }

// No password and no token is shown.
static void Show(const SocketDatagram& datagram) {
  if (const auto* delivered = datagram.As<DeliverLogs>()) {
    for (const LogEntry& entry : delivered->logs) Print("log: " + entry.log);
  } else if (const auto* login = datagram.As<LoginPassword>()) {
    Print(HandleOf(login->userId) + " logs in");
  } else if (datagram.As<RegisterUser>() || datagram.As<ApplyTransactions>()) {
    Print(datagram.KindName());
  }
}

int main(int count, char** words) try {
  std::setvbuf(stdout, nullptr, _IOLBF, 0);
  const std::filesystem::path folder = count > 1 ? words[1] : "build/server";
  const int32_t port = count > 2 ? ParseNumber<int32_t>(words[2]).value_or(-1) : 7420;
  if (count > 3 || folder.string().starts_with('-') || port < 0 || port > 65535) {
    throw std::invalid_argument("tools/server/run [FOLDER [PORT]]");
  }
  std::filesystem::create_directories(folder);

  SystemClock clock;
  StandIn standIn(clock, folder / "users.sqlite");
  standIn.config = AuthoredValues();
  const Connection shown = standIn.Received.Connect(Show);
  Listener listener(standIn, {.port = static_cast<uint16_t>(port)});
  std::printf("Play against it with\n\n  ./play --server ws://127.0.0.1:%d --data %s\n\nIt understands:\n%s\n\n",
              listener.Port(), (folder / "player").c_str(), StandIn::kHelp);

  for (std::string line; std::getline(std::cin, line);) {
    try {
      listener.Do([&] { standIn.Tell(line); });
    } catch (const std::exception& mistake) { std::printf("%s\n", mistake.what()); }
  }
  pause();  // without a terminal it serves until it is stopped
} catch (const std::exception& e) {
  std::fprintf(stderr, "%s\n", e.what());
  return 1;
}
