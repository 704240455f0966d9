#pragma once
// The real network. Each connection is a WebSocket on a thread of its own. "wss://" checks the certificate and the
// host's name against the system's store, or against the file that SSL_CERT_FILE names.
#include "services/backend/socket/transport.h"

namespace morvane::services {

Network& RealNetwork();

}  // namespace morvane::services
