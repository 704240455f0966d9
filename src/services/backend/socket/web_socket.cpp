// The only file that knows Boost.Beast, which is slow to compile.
#include "services/backend/socket/web_socket.h"

#include <atomic>
#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <mutex>
#include <thread>

#include "services/backend/socket/address.h"

namespace morvane::services {
namespace {

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;
using Error = boost::system::error_code;
using TlsStream = asio::ssl::stream<tcp::socket>;

// Beyond these the thread stops reading until the game has caught up, or gives up on a server that does not read.
constexpr size_t kMostIncoming = 1 << 20;
constexpr size_t kMostOutgoing = 16 << 20;
constexpr std::chrono::milliseconds kTimeToClose(4);

struct Texts {
  std::deque<std::string> texts;
  size_t bytes = 0;  // with the overhead of each text

  void Push(std::string text) {
    bytes += text.size() + sizeof(std::string);
    texts.push_back(std::move(text));
  }
  std::string Pop() {
    std::string text = std::move(texts.front());
    texts.pop_front();
    bytes -= text.size() + sizeof(std::string);
    return text;
  }
};

// The game calls the functions of `Transport`. All else runs on the connection's thread.
template <bool IsSecure>
class WebSocket final : public Transport {
 public:
  explicit WebSocket(Address address) : address_(std::move(address)), thread_([this] { Run(); }) {}

  ~WebSocket() override {
    io_.stop();
    thread_.join();
  }

  bool IsOpen() const override { return isOpen_; }

  void Send(std::string text) override {
    asio::post(io_, [this, text = std::move(text)]() mutable {
      if (outgoing_.bytes > kMostOutgoing) return (void)Failed("sending", asio::error::no_buffer_space);
      outgoing_.Push(std::move(text));
      if (outgoing_.texts.size() == 1) Write();
    });
  }

  std::optional<std::string> Receive() override {
    const std::lock_guard lock(mutex_);
    if (incoming_.texts.empty()) return {};
    std::string text = incoming_.Pop();
    if (isReadingHeld_ && incoming_.bytes < kMostIncoming) {
      isReadingHeld_ = false;
      asio::post(io_, [this] { Read(); });
    }
    return text;
  }

  std::optional<std::string> Failure() const override {
    const std::lock_guard lock(mutex_);
    return failure_;
  }

 private:
  tcp::socket& Socket() { return boost::beast::get_lowest_layer(*stream_); }

  void Run() {
    const auto keepsRunning = asio::make_work_guard(io_);
    try {
      Prepare();
      const std::optional<std::vector<tcp::endpoint>> places = Resolve();
      if (!places) return;
      asio::async_connect(Socket(), *places, [this](Error error, const tcp::endpoint&) { OnConnected(error); });
      io_.run();
      Close();
    } catch (const std::exception& e) { Note(isOpen_ ? "receiving" : "connecting", e.what()); }
  }

  void Prepare() {
    if constexpr (IsSecure) {
      tls_.emplace(asio::ssl::context::tls_client);
      tls_->set_default_verify_paths();
      tls_->set_verify_mode(asio::ssl::verify_peer);
      SSL* const ssl = stream_.emplace(io_, *tls_).next_layer().native_handle();
      const char* const host = address_.host.c_str();
      const bool knowsName = X509_VERIFY_PARAM_set1_ip_asc(SSL_get0_param(ssl), host) ||
                             (SSL_set1_host(ssl, host) && SSL_set_tlsext_host_name(ssl, host));
      if (!knowsName || !SSL_set_min_proto_version(ssl, TLS1_2_VERSION))
        throw std::runtime_error("no TLS for this host");
    } else {
      stream_.emplace(io_);
    }
    stream_->read_message_max(kLongestMessage);
    stream_->auto_fragment(false);
  }

  // The system's look-up of a name cannot be interrupted. It is left behind when the connection is closed meanwhile.
  std::optional<std::vector<tcp::endpoint>> Resolve() {
    std::packaged_task<std::vector<tcp::endpoint>()> lookUp([address = address_] {
      asio::io_context io;
      const auto found = tcp::resolver(io).resolve(address.host, address.port, tcp::resolver::numeric_service);
      return std::vector<tcp::endpoint>(found.begin(), found.end());
    });
    auto places = lookUp.get_future();
    std::thread(std::move(lookUp)).detach();
    while (places.wait_for(std::chrono::milliseconds(2)) == std::future_status::timeout) {
      if (io_.stopped()) return {};
    }
    return places.get();
  }

  void OnConnected(Error error) {
    if (Failed("connecting", error)) return;
    Socket().set_option(tcp::no_delay(true));
    if constexpr (IsSecure) {
      stream_->next_layer().async_handshake(TlsStream::client, [this](Error refused) {
        if (!Failed("connecting", refused)) Upgrade();
      });
    } else {
      Upgrade();
    }
  }

  void Upgrade() {
    const std::string host = address_.host.find(':') == std::string::npos ? address_.host : "[" + address_.host + "]";
    stream_->async_handshake(host + ":" + address_.port, address_.path, [this](Error error) {
      if (Failed("connecting", error)) return;
      isOpen_ = true;
      Read();
    });
  }

  // Whole messages, so that no character is cut in two.
  void Read() {
    stream_->async_read(buffer_.emplace(message_), [this](Error error, size_t) {
      if (Failed("receiving", error)) return;
      std::unique_lock lock(mutex_);
      incoming_.Push(std::exchange(message_, {}));
      isReadingHeld_ = incoming_.bytes >= kMostIncoming;
      if (isReadingHeld_) return;
      lock.unlock();
      Read();
    });
  }

  void Write() {
    stream_->async_write(asio::buffer(outgoing_.texts.front()), [this](Error error, size_t) {
      if (Failed("sending", error)) return;
      outgoing_.Pop();
      if (!outgoing_.texts.empty()) Write();
    });
  }

  // Still sends what the game said last, and a good-bye, as far as that needs no waiting.
  void Close() {
    const auto end = std::chrono::steady_clock::now() + kTimeToClose;
    const auto finish = [&] {
      while (isOpen_ && std::chrono::steady_clock::now() < end && io_.poll_one() > 0) {}
    };
    io_.restart();
    finish();
    if (isOpen_ && outgoing_.texts.empty()) stream_->async_close(websocket::close_code::normal, [](Error) {});
    finish();
  }

  bool Failed(const char* doing, Error error) {
    if (error) Note(doing, error.message());
    return error.failed();
  }

  void Note(const char* doing, const std::string& why) {
    const std::lock_guard lock(mutex_);
    isOpen_ = false;
    if (!failure_) failure_ = std::string("Catched exception on ") + doing + ": " + why;
  }

  const Address address_;
  asio::io_context io_;
  std::optional<asio::ssl::context> tls_;
  std::optional<websocket::stream<std::conditional_t<IsSecure, TlsStream, tcp::socket>, false>> stream_;
  std::string message_;
  std::optional<decltype(asio::dynamic_buffer(message_))> buffer_;
  Texts outgoing_;

  std::atomic<bool> isOpen_ = false;
  mutable std::mutex mutex_;  // for the next three
  Texts incoming_;
  bool isReadingHeld_ = false;
  std::optional<std::string> failure_;

  std::thread thread_;
};

struct WebSockets final : Network {
  std::unique_ptr<Transport> Connect(const std::string& url) override {
    Address address = Address::Parse(url).value();
    if (address.isSecure) return std::make_unique<WebSocket<true>>(std::move(address));
    return std::make_unique<WebSocket<false>>(std::move(address));
  }
};

}  // namespace

Network& RealNetwork() {
  static WebSockets network;
  return network;
}

}  // namespace morvane::services
