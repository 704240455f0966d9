#include "server/listener.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <future>
#include <thread>

namespace morvane::server {
namespace {

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::ip::tcp;
using Error = boost::system::error_code;
using TlsStream = asio::ssl::stream<tcp::socket>;

// One game's connection. It lives for as long as it reads or writes.
template <class Stream>
class Session : public std::enable_shared_from_this<Session<Stream>> {
 public:
  Session(StandIn& standIn, Stream stream) : standIn_(standIn), socket_(std::move(stream)) {
    socket_.read_message_max(kLongestDatagram * 2);
    socket_.auto_fragment(false);
  }

  void Start() {
    if constexpr (std::is_same_v<Stream, TlsStream>) {
      socket_.next_layer().async_handshake(TlsStream::server, Then(&Session::Accept));
    } else {
      Accept();
    }
  }

 private:
  auto Then(void (Session::*next)()) {
    return [self = this->shared_from_this(), next](Error error, size_t = 0) {
      if (!error) ((*self).*next)();
    };
  }

  void Accept() { http::async_read(socket_.next_layer(), incoming_, request_, Then(&Session::OnAsked)); }

  // Only browsers name an origin: some page wants to play in the player's place.
  void OnAsked() {
    if (request_.count(http::field::origin) > 0) return;
    socket_.async_accept(request_, Then(&Session::OnAccepted));
  }

  void OnAccepted() {
    peer_ = standIn_.Accept([this](std::string text) {
      outgoing_.push_back(std::move(text));
      if (outgoing_.size() == 1) Write();
    });
    Read();
  }

  void Read() { socket_.async_read(incoming_, Then(&Session::OnRead)); }

  void OnRead() {
    if (peer_->isDropped) return;
    standIn_.Receive(*peer_, boost::beast::buffers_to_string(incoming_.data()));
    incoming_.clear();
    Read();
  }

  void Write() { socket_.async_write(asio::buffer(outgoing_.front()), Then(&Session::OnWritten)); }

  void OnWritten() {
    outgoing_.pop_front();
    if (!outgoing_.empty()) Write();
  }

  StandIn& standIn_;
  boost::beast::websocket::stream<Stream, false> socket_;
  std::shared_ptr<StandIn::Peer> peer_;
  boost::beast::flat_buffer incoming_;
  http::request<http::empty_body> request_;
  std::deque<std::string> outgoing_;
};

}  // namespace

struct Listener::Running {
  Running(StandIn& served, const Settings& settings)
      : standIn(served), acceptor(io, {asio::ip::address_v4::loopback(), settings.port}) {
    if (!settings.certificate.empty()) {
      tls.emplace(asio::ssl::context::tls_server);
      tls->use_certificate_chain_file(settings.certificate);
      tls->use_private_key_file(settings.certificate, asio::ssl::context::pem);
    }
    AcceptNext();
    thread = std::thread([this] { io.run(); });
  }

  void AcceptNext() {
    acceptor.async_accept([this](Error error, tcp::socket socket) {
      if (!error) socket.set_option(tcp::no_delay(true), error);
      if (!error && tls) std::make_shared<Session<TlsStream>>(standIn, TlsStream(std::move(socket), *tls))->Start();
      if (!error && !tls) std::make_shared<Session<tcp::socket>>(standIn, std::move(socket))->Start();
      AcceptNext();
    });
  }

  StandIn& standIn;
  std::optional<asio::ssl::context> tls;
  asio::io_context io;
  tcp::acceptor acceptor;
  const uint16_t port = acceptor.local_endpoint().port();
  std::thread thread;
};

Listener::Listener(StandIn& standIn, const Settings& settings)
    : running_(std::make_unique<Running>(standIn, settings)) {}

Listener::~Listener() {
  running_->io.stop();
  running_->thread.join();
}

uint16_t Listener::Port() const { return running_->port; }

void Listener::Do(std::function<void()> work) {
  const auto task = std::make_shared<std::packaged_task<void()>>(std::move(work));
  std::future<void> done = task->get_future();
  asio::post(running_->io, [task] { (*task)(); });
  done.get();
}

}  // namespace morvane::server
