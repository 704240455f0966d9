#pragma once
// Serves a stand-in over WebSockets, to this machine only, from a thread of its own.
#include "server/stand_in.h"

namespace morvane::server {

class Listener {
 public:
  struct Settings {
    uint16_t port = 0;        // 0: any that is free
    std::string certificate;  // a PEM file with the certificate and its key; without one there is no TLS
  };
  Listener(StandIn& standIn, const Settings& settings);  // throws when it cannot listen
  ~Listener();

  uint16_t Port() const;
  // The stand-in belongs to that thread now. This does the work there, waits for it, and throws what it throws.
  void Do(std::function<void()> work);

 private:
  struct Running;
  std::unique_ptr<Running> running_;
};

}  // namespace morvane::server
