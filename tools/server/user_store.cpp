/*
 * Keeps users, password digests, identity links, messages and each user's game in a SQLite
 * database. The other methods reach the tables through `Run`, which binds values as text, hands
 * back rows as text and throws on an SQLite error. Passwords and identities go through `Digest`
 * both when written and when looked up, so lookups compare digests. A game is written whole, as
 * Base64 text in the user's own row. `AddUser` has to come first for a user, as `Game` and
 * `LastLogin` throw without his row.
 */
#include "server/user_store.h"

#include <openssl/sha.h>
#include <sqlite3.h>

#include "foundation/storage/base64.h"
#include "foundation/storage/binary_archive.h"
#include "foundation/storage/digest.h"

namespace morvane::server {

// Passwords are long and random, so a plain digest hides them.
static std::string Digest(const std::string& text) {
  std::string digest(SHA256_DIGEST_LENGTH, '\0');
  SHA256(reinterpret_cast<const uint8_t*>(text.data()), text.size(), reinterpret_cast<uint8_t*>(digest.data()));
  return ToBase64(digest);
}

void StoredGame::Serialize(Archive& ar) {
  ar("version", version);
  ar("gameVersion", gameVersion);
  ar("database", database);
}

UserStore::UserStore(const std::string& file) {
  if (sqlite3_open(file.c_str(), &db_) != SQLITE_OK) throw std::runtime_error("Cannot open " + file);
  // With a write-ahead log, only the full setting below syncs the log at each commit, so a power
  // cut does not take back the last ones.
  Run("pragma journal_mode = wal");
  Run("pragma synchronous = full");
  Run("create table if not exists users (id text unique, lastLogin integer default 0, game text)");
  Run("create table if not exists passwords (user text, digest text)");
  Run("create table if not exists links (identity text primary key, user text)");
  Run("create table if not exists messages (id integer primary key, user text, time integer, type text, data text, "
      "hidden integer default 0)");
}

// SQLite refuses to close while statements are open; `Run` finalizes its own before it returns.
UserStore::~UserStore() { sqlite3_close(db_); }

std::vector<UserStore::Row> UserStore::Run(const char* statement, const Row& values) const {
  sqlite3_stmt* query = nullptr;
  int result = sqlite3_prepare_v2(db_, statement, -1, &query, nullptr);
  // Also finalizes when an error is thrown below, and only after its message was copied.
  const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> finish(query, sqlite3_finalize);
  for (int i = 0; result == SQLITE_OK && i < std::ssize(values); ++i) {
    // Nothing is copied here: the values must outlive the query, which they do as it ends with
    // this call. Integer columns turn the text back into numbers.
    result = sqlite3_bind_text64(query, i + 1, values[i].data(), values[i].size(), SQLITE_STATIC, SQLITE_UTF8);
  }
  std::vector<Row> rows;
  // A failed prepare or bind skips the loop and ends in the throw. Otherwise it steps until the
  // result is no longer a row.
  while ((result == SQLITE_OK || result == SQLITE_ROW) && (result = sqlite3_step(query)) == SQLITE_ROW) {
    Row& row = rows.emplace_back();
    for (int i = 0; i < sqlite3_column_count(query); ++i) {
      const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(query, i));
      // A null becomes an empty string, and text ends at its first zero byte, so binary data has
      // to be stored as Base64.
      row.push_back(text ? text : "");
    }
  }
  if (result != SQLITE_DONE) throw std::runtime_error(sqlite3_errmsg(db_));
  return rows;
}

// ---- users

// Ids follow from their number, so that pictures of a play text show the same handle each time.
std::string UserStore::AddUser() {
  std::string id = Digest(Run("select count(*) from users")[0][0]);
  // Base64 can contain +, / and =, which are dropped before the id is cut to 20 characters.
  std::erase_if(id, [](char c) { return !std::isalnum(c); });
  id.resize(20);
  Run("insert into users (id) values (?)", {id});
  return id;
}

std::vector<std::string> UserStore::Users() const {
  std::vector<std::string> ids;
  for (const Row& row : Run("select id from users order by rowid")) ids.push_back(row[0]);
  return ids;
}

std::string UserStore::NewPassword(const std::string& user) {
  const std::string password = ToBase64(SecureRandomBytes(18));
  Run("insert into passwords values (?, ?)", {user, Digest(password)});
  return password;
}

bool UserStore::LogIn(const std::string& user, const std::string& password, int32_t now) {
  // A wrong password or an unknown user leaves the last login as it was.
  if (Run("select 1 from passwords where user = ? and digest = ?", {user, Digest(password)}).empty()) return false;
  Run("update users set lastLogin = ? where id = ?", {std::to_string(now), user});
  return true;
}

int32_t UserStore::LastLogin(const std::string& user) const {
  return std::stoi(Run("select lastLogin from users where id = ?", {user}).at(0)[0]);
}

StoredGame UserStore::Game(const std::string& user) const {
  const std::string stored = Run("select game from users where id = ?", {user}).at(0)[0];
  StoredGame game;
  // A user who never stored a game has null there and gets a fresh one of version 0.
  if (!stored.empty() && !FromBytes(FromBase64(stored).value_or(""), game)) throw std::runtime_error("A damaged game");
  return game;
}

void UserStore::SetGame(const std::string& user, const StoredGame& game) {
  Run("update users set game = ? where id = ?", {ToBase64(ToBytes(game)), user});
}

void UserStore::Link(const std::string& identity, const std::string& user) {
  // An identity leads to one user: linking it again moves it to the new one. A user can have
  // several.
  Run("insert or replace into links values (?, ?)", {Digest(identity), user});
}

std::optional<std::string> UserStore::LinkedUser(const std::string& identity) const {
  const std::vector<Row> found = Run("select user from links where identity = ?", {Digest(identity)});
  return found.empty() ? std::nullopt : std::optional(found[0][0]);
}

// ---- messages

std::string UserStore::AddMessage(const UserMessageData& message) {
  Run("insert into messages (user, time, type, data) values (?, ?, ?, ?)",
      {message.userId, std::to_string(message.timestamp), message.type, message.data});
  // The id column is SQLite's own row number, so the last inserted row gives it. No other insert
  // may come between.
  return std::to_string(sqlite3_last_insert_rowid(db_));
}

std::vector<UserMessageData> UserStore::Messages(const std::string& user, const std::string& from, int count) const {
  std::vector<UserMessageData> messages;
  // The cast turns a `from` that is no number into 0, which means from the first message on.
  // Uncast, such text would compare as greater than any id and find nothing.
  for (const Row& row : Run("select id, time, type, data from messages "
                            "where user = ? and id >= cast(? as integer) and not hidden order by id limit ?",
                            {user, from, std::to_string(count)})) {
    messages.push_back({"studio", user, row[0], std::stoi(row[1]), "new", row[2], row[3]});
  }
  return messages;
}

void UserStore::HideMessage(const std::string& user, const std::string& messageId) {
  // The row stays and is only left out by `Messages`. Asking for the user too keeps one user from
  // hiding another's message.
  Run("update messages set hidden = 1 where user = ? and id = ?", {user, messageId});
}

}  // namespace morvane::server
