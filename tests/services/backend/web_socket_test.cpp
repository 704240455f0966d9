// Over a real socket, to this machine. The game's clock runs faster than the real one.
#include <netinet/in.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "../../foundation/own_folder.h"
#include "connection_test.h"
#include "server/listener.h"

namespace morvane::services {
namespace {

using server::Listener;

// Signed by itself, with its key in the same file.
void WriteCertificate(const std::string& file, const std::string& host) {
  EVP_PKEY* const key = EVP_EC_gen("P-256");
  X509* const certificate = X509_new();
  X509_set_version(certificate, X509_VERSION_3);
  // Valid from an hour ago to an hour from now, in real time and not on the test's clock.
  X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
  X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
  X509_NAME* const name = X509_get_subject_name(certificate);
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>(host.c_str()), -1, -1, 0);
  // Issuer and subject are the same, so the certificate can be its own root when SSL_CERT_FILE
  // names it.
  X509_set_issuer_name(certificate, name);
  X509_EXTENSION* const names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, ("DNS:" + host).c_str());
  X509_add_ext(certificate, names, -1);
  X509_set_pubkey(certificate, key);
  // Signed last, since the signature covers everything set above.
  X509_sign(certificate, key, EVP_sha256());
  BIO* const out = BIO_new_file(file.c_str(), "w");
  PEM_write_bio_X509(out, certificate);
  PEM_write_bio_PrivateKey(out, key, nullptr, nullptr, 0, nullptr, nullptr);
  BIO_free(out);
  // X509_add_ext stored a copy and X509_set_pubkey took its own reference, so both are freed here;
  // the subject name belongs to the certificate.
  X509_EXTENSION_free(names);
  X509_free(certificate);
  EVP_PKEY_free(key);
}

struct WebSocketTest : testing::Test {
  ~WebSocketTest() override {
    game.reset();
    unsetenv("SSL_CERT_FILE");
  }

  // On the same file and port as the one before.
  void StartServer(const std::string& certificate = {}) {
    // The port is read before the listener goes. The first start asks for 0, which lets the system
    // choose a free one. The listener was given the server, so it is dropped before the server is
    // replaced.
    const uint16_t port = listener ? listener->Port() : 0;
    listener.reset();
    server.emplace(serverClock, folder / "users.sqlite");
    listener.emplace(*server, Listener::Settings{port, certificate});
  }
  // Files and secrets outlive the game, so a second call acts like a kill and a restart. The
  // listener must already be there, as its port is needed.
  void StartGame(const std::string& host) {
    game.reset();
    game.emplace(files, secrets, clock, Backend::Settings{host + ":" + std::to_string(listener->Port())});
    game->backend.sync.SetFastSyncMode(true);
  }
  bool PlayUntil(const std::function<bool()>& isDone) {
    // A frame takes at least 1 ms of real time and 10 ms of the game's, so the wait gives up after
    // 300 game seconds, which are 30 real ones or more.
    for (int frame = 0; frame < 30'000 && !isDone(); ++frame) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      clock.Advance(0.01);
      game->backend.Step(0.01f);
    }
    return isDone();
  }
  bool PlayUntilSynced() {
    bool isSame = PlayUntil([this] { return game->IsSynced(); });
    // The lambda writes to a local that is returned next, so this counts on Do having run it to
    // the end.
    listener->Do([&] { isSame = isSame && server->Holds(game->backend.user.UserId(), game->db.Live()); });
    return isSame;
  }
  void PlayKillAndGoOn(const std::string& host, const std::string& certificate) {
    StartServer(certificate);
    StartGame(host);
    game->Progress(120);
    ASSERT_TRUE(PlayUntilSynced());
    game->Progress(120);
    // Part of the second 120 is confirmed when the game is dropped, so the next one may have to go
    // on from a half confirmed state.
    ASSERT_TRUE(PlayUntil([this] { return game->db.LatestAckTransaction() > 121; }));
    StartGame(host);
    ASSERT_TRUE(PlayUntilSynced());
    StartServer(certificate);
    game->Progress();
    ASSERT_TRUE(PlayUntil([this] { return log.Count("Code:401") > 0; }));  // its tokens are gone, which costs a pause
    clock.Advance(120);
    ASSERT_TRUE(PlayUntilSynced());
    // Still one user: neither restart made the game register anew.
    listener->Do([&] { EXPECT_EQ(server->store.Users().size(), 1); });
  }

  const OwnFolder folder;
  HeardLog log;
  ManualClock clock, serverClock;
  std::optional<server::StandIn> server;
  std::optional<Listener> listener;
  MemoryFiles files;
  SecretStore secrets;
  std::optional<OnlineGame> game;
};

TEST_F(WebSocketTest, GameAndServerAreKilledAndGoOn) {
  PlayKillAndGoOn("ws://127.0.0.1", {});
  // Recent writes may still stand in SQLite's write-ahead log alone, so that is searched as well.
  for (const char* name : {"users.sqlite", "users.sqlite-wal"}) {
    EXPECT_EQ(DiskFiles(folder.path).Read(name).value_or("").find(game->db.Live().user.password), std::string::npos);
  }
}

TEST_F(WebSocketTest, TheSameWithTls) {
  const std::string certificate = folder / "server.pem";
  WriteCertificate(certificate, "localhost");
  setenv("SSL_CERT_FILE", certificate.c_str(), 1);
  PlayKillAndGoOn("wss://localhost", certificate);
}

TEST_F(WebSocketTest, AWrongCertificateOrNameIsRefused) {
  // One thing is wrong in each case: another certificate is trusted, the one shown names another
  // host, or the game uses an address where the certificate has only a DNS name.
  const struct {
    const char *shownFor, *trusted, *host;
  } cases[] = {{"localhost", "other.pem", "wss://localhost"},
               {"example.org", "server.pem", "wss://localhost"},
               {"localhost", "server.pem", "wss://127.0.0.1"}};
  WriteCertificate(folder / "other.pem", "localhost");
  for (const auto& [shownFor, trusted, host] : cases) {
    game.reset();
    // An error left from the case before would end the wait at once.
    log.lines.clear();
    WriteCertificate(folder / "server.pem", shownFor);
    setenv("SSL_CERT_FILE", (folder / trusted).c_str(), 1);
    StartServer(folder / "server.pem");
    StartGame(host);
    EXPECT_TRUE(PlayUntil([this] { return log.Count("certificate verify failed") > 0; })) << shownFor << host;
    listener->Do([&] { EXPECT_TRUE(server->store.Users().empty()); });
  }
}

TEST_F(WebSocketTest, APageInABrowserIsNotServed) {
  StartServer();
  for (const std::string origin : {"", "Origin: https://example.org\r\n"}) {
    const int client = socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in address = {
        .sin_family = AF_INET, .sin_port = htons(listener->Port()), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    ASSERT_EQ(connect(client, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    const std::string request =
        "GET /live HTTP/1.1\r\nHost: localhost\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
        "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\nSec-WebSocket-Version: 13\r\n" +
        origin + "\r\n";
    ASSERT_EQ(send(client, request.data(), request.size(), 0), std::ssize(request));
    // Twelve characters reach to the end of the status code. MSG_WAITALL waits for all of them or
    // the end of the connection, and a close or an error leaves an empty answer. That is expected
    // for a request with an Origin, which browsers send.
    std::string answer(12, ' ');
    answer.resize(static_cast<size_t>(std::max<ssize_t>(0, recv(client, answer.data(), answer.size(), MSG_WAITALL))));
    EXPECT_EQ(answer, origin.empty() ? "HTTP/1.1 101" : "");
    close(client);
  }
}

TEST_F(WebSocketTest, LongMessagesComeIntactAndEndlessOnesBreakTheConnection) {
  StartServer();
  StartGame("ws://127.0.0.1");
  ASSERT_TRUE(PlayUntil([this] { return game->backend.user.GetsPushes(); }));
  std::string sent, got;
  // Three bytes each in UTF-8, 1.2 million in all. The chunk size of 10'240 below is no multiple
  // of three, so chunks can end inside a character.
  for (int i = 0; i < 400'000; ++i) sent += "語";
  const Connection pushes =
      game->backend.socket.AddDatagramCallback<NewMessage>([&](const NewMessage& push) { got = push.message.data; });
  const auto push = [&](size_t chunkSize) {
    got.clear();
    listener->Do([&] {
      server->chunkSize = chunkSize;
      server->Push(game->backend.user.UserId(), SocketDatagram::Of(NewMessage{{.data = sent}}));
    });
  };
  for (const size_t chunkSize : {SIZE_MAX, size_t{10'240}}) {
    push(chunkSize);
    EXPECT_TRUE(PlayUntil([&] { return !got.empty(); }) && got == sent);
  }
  // The text alone is as long as the limit, so with what is wrapped around it the message is too
  // long.
  sent.assign(kLongestMessage, 'x');
  push(SIZE_MAX);
  EXPECT_TRUE(PlayUntil([&] { return !game->backend.socket.IsConnected(); }));
  EXPECT_TRUE(got.empty());
}

}  // namespace
}  // namespace morvane::services
