#include "services/backend/account/keyring.h"

#include <libsecret/secret.h>

#include <condition_variable>
#include <mutex>
#include <thread>

#include "services/backend/socket/address.h"

namespace morvane::services {
namespace {

using Secrets = std::map<std::string, std::string>;
constexpr std::chrono::seconds kPatience(2);
constexpr const char* kOwnServer = "own";  // stands for the address in the game's content

const SecretSchema kSchema = {"game.morvane.Secret",
                              SECRET_SCHEMA_NONE,
                              {{"folder", SECRET_SCHEMA_ATTRIBUTE_STRING},
                               {"server", SECRET_SCHEMA_ATTRIBUTE_STRING},
                               {"name", SECRET_SCHEMA_ATTRIBUTE_STRING}}};

// Whose secrets are wanted.
struct Owner {
  std::string folder;
  std::string server = kOwnServer;  // or "host:port"
  bool isOnThisMachine = false;

  // Entries of older games name no server. Theirs was the game's own, or on this machine.
  bool Has(const char* storedServer) const {
    return storedServer ? storedServer == server : isOnThisMachine || server == kOwnServer;
  }
};

// ---- libsecret. Each of these may wait for long

// The player's default keyring, if it is there and not locked.
SecretCollection* OpenCollection(GCancellable* cancel) {
  g_autoptr(SecretService) service = secret_service_get_sync(SECRET_SERVICE_OPEN_SESSION, cancel, nullptr);
  if (!service) return nullptr;
  g_autoptr(SecretCollection) collection =
      secret_collection_for_alias_sync(service, SECRET_COLLECTION_DEFAULT, SECRET_COLLECTION_NONE, cancel, nullptr);
  return collection && !secret_collection_get_locked(collection) ? std::exchange(collection, nullptr) : nullptr;
}

std::optional<Secrets> LoadAll(const Owner& owner, GCancellable* cancel) {
  secret_service_disconnect();  // the keyring may have been started or unlocked since
  g_autoptr(SecretCollection) collection = OpenCollection(cancel);
  if (!collection) return {};
  g_autoptr(GHashTable) wanted = secret_attributes_build(&kSchema, "folder", owner.folder.c_str(), nullptr);
  g_autoptr(GError) error = nullptr;
  const auto flags = static_cast<SecretSearchFlags>(SECRET_SEARCH_ALL | SECRET_SEARCH_LOAD_SECRETS);
  GList* const items = secret_collection_search_sync(collection, &kSchema, wanted, flags, cancel, &error);
  Secrets secrets;
  for (const GList* next = items; next; next = next->next) {
    auto* const item = static_cast<SecretItem*>(next->data);
    g_autoptr(GHashTable) attributes = secret_item_get_attributes(item);
    g_autoptr(SecretValue) value = secret_item_get_secret(item);
    const auto* name = static_cast<const char*>(g_hash_table_lookup(attributes, "name"));
    const auto* server = static_cast<const char*>(g_hash_table_lookup(attributes, "server"));
    const char* text = value ? secret_value_get_text(value) : nullptr;
    if (name && text && owner.Has(server) && (server || !secrets.contains(name))) secrets[name] = text;
  }
  g_list_free_full(items, g_object_unref);
  return error ? std::nullopt : std::optional(std::move(secrets));
}

bool Store(const Owner& owner, const std::string& name, const std::string& secret, GCancellable* cancel) {
  g_autoptr(SecretCollection) collection = OpenCollection(cancel);
  const std::string label = "Morvane (" + owner.folder + ")";
  return collection && secret_password_store_sync(&kSchema, SECRET_COLLECTION_DEFAULT, label.c_str(), secret.c_str(),
                                                  cancel, nullptr, "folder", owner.folder.c_str(), "server",
                                                  owner.server.c_str(), "name", name.c_str(), nullptr);
}

// Only this server's entries: the same user's password for another one is still needed.
void Clear(const Owner& owner, const std::string& name, GCancellable* cancel) {
  g_autoptr(SecretCollection) collection = OpenCollection(cancel);
  if (!collection) return;
  g_autoptr(GHashTable) wanted =
      secret_attributes_build(&kSchema, "folder", owner.folder.c_str(), "name", name.c_str(), nullptr);
  GList* const items = secret_collection_search_sync(collection, &kSchema, wanted, SECRET_SEARCH_ALL, cancel, nullptr);
  for (const GList* next = items; next; next = next->next) {
    auto* const item = static_cast<SecretItem*>(next->data);
    g_autoptr(GHashTable) attributes = secret_item_get_attributes(item);
    const auto* server = static_cast<const char*>(g_hash_table_lookup(attributes, "server"));
    if (owner.Has(server)) secret_item_delete_sync(item, cancel, nullptr);
  }
  g_list_free_full(items, g_object_unref);
}

}  // namespace

// Does one job after the other. Its thread lives only while there are any.
struct Keyring::Worker {
  explicit Worker(Owner whose) : owner(std::move(whose)) {}
  ~Worker() {
    g_cancellable_cancel(cancel);
    if (thread.joinable()) thread.join();
    g_object_unref(cancel);
  }

  void Add(std::function<void()> job) {
    const std::lock_guard lock(mutex);
    jobs.push_back(std::move(job));
    if (jobs.size() > 1) return;
    if (thread.joinable()) thread.join();  // it has done its last job
    thread = std::thread([this] { Work(); });
  }

  void Work() {
    for (std::unique_lock lock(mutex); !jobs.empty(); jobs.pop_front()) {
      const std::function<void()> job = jobs.front();
      lock.unlock();
      job();
      lock.lock();
      finished.notify_all();
    }
  }

  const Owner owner;
  GCancellable* const cancel = g_cancellable_new();
  std::thread thread;

  std::mutex mutex;  // for all below
  std::condition_variable finished;
  std::deque<std::function<void()>> jobs;  // the first one is running
  Secrets secrets;                         // what the keyring holds for sure
  bool isOpen = false;
};

static Owner OwnerOf(const std::filesystem::path& folder, std::string_view server) {
  g_autofree char* text = g_utf8_make_valid(std::filesystem::weakly_canonical(folder).c_str(), -1);
  Owner owner = {.folder = text};
  if (const std::optional<Address> address = Address::Parse(server)) {
    owner.server = address->host + ":" + address->port;
    owner.isOnThisMachine = address->IsOnThisMachine();
  }
  return owner;
}

Keyring::Keyring(const std::filesystem::path& dataFolder, std::string_view server)
    : worker_(std::make_unique<Worker>(OwnerOf(dataFolder, server))) {}

Keyring::~Keyring() = default;

void Keyring::Reopen() {
  worker_->Add([&worker = *worker_] {
    std::optional<Secrets> loaded = LoadAll(worker.owner, worker.cancel);
    const std::lock_guard lock(worker.mutex);
    worker.isOpen = loaded.has_value();
    if (loaded) worker.secrets = std::move(*loaded);
  });
}

std::optional<std::string> Keyring::Read(const std::string& name) const {
  const std::lock_guard lock(worker_->mutex);
  const auto found = worker_->secrets.find(name);
  return found == worker_->secrets.end() ? std::nullopt : std::optional(found->second);
}

void Keyring::Prepare(const std::string& name, const std::string& secret) {
  worker_->Add([&worker = *worker_, name, secret] {
    const bool isStored = Store(worker.owner, name, secret, worker.cancel);
    const std::lock_guard lock(worker.mutex);
    worker.isOpen = isStored;
    if (isStored) worker.secrets[name] = secret;
  });
}

bool Keyring::Write(const std::string& name, const std::string& secret) {
  if (!IsBusy() && Read(name) == secret) return true;
  Prepare(name, secret);
  std::unique_lock lock(worker_->mutex);
  return worker_->finished.wait_for(lock, kPatience, [this] { return worker_->jobs.empty(); }) && worker_->isOpen;
}

void Keyring::Erase(const std::string& name) {
  worker_->Add([&worker = *worker_, name] {
    Clear(worker.owner, name, worker.cancel);
    const std::lock_guard lock(worker.mutex);
    worker.secrets.erase(name);
  });
}

bool Keyring::IsOpen() const {
  const std::lock_guard lock(worker_->mutex);
  return worker_->isOpen;
}

bool Keyring::IsBusy() const {
  const std::lock_guard lock(worker_->mutex);
  return !worker_->jobs.empty();
}

}  // namespace morvane::services
