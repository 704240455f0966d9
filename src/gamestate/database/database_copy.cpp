#include "gamestate/database/database_copy.h"

#include "foundation/base/log.h"
#include "foundation/storage/binary_archive.h"
#include "foundation/storage/digest.h"
#include "gamestate/database/keep_aside.h"

namespace morvane::gamestate {

static const Logger kLog("TransactionDBBase");

DatabaseCopy::DatabaseCopy(Files& files, const std::string& prefix, const std::string& name)
    : files_(files), name_(prefix + "_" + name) {}

// ---- files

static void Serialize(Archive& ar, uint64_t& version, GameDatabase& database) {
  ar.Version(1, "TransactionDBBase");
  ar("version", version);
  ar("database", database);
}

std::string DatabaseCopy::ToBytes() {
  BinaryWriter writer;
  Serialize(writer, version, database);
  return Seal(writer.bytes);
}

bool DatabaseCopy::Read(std::string_view bytes) {
  const std::optional<std::string_view> payload = Unseal(bytes);
  if (!payload) return false;
  BinaryReader reader(*payload);
  uint64_t storedVersion = 0;
  GameDatabase stored;
  Serialize(reader, storedVersion, stored);
  if (!reader.Ok()) return false;
  version = storedVersion;
  database = std::move(stored);
  return true;
}

// The version of a whole file. None when it is damaged.
static std::optional<uint64_t> VersionOf(const std::optional<std::string>& file) {
  if (!file) return {};
  std::string_view bytes = *file;
  const std::optional<std::string_view> payload = Unseal(bytes);
  if (!payload) return {};
  BinaryReader reader(*payload);
  uint64_t version = 0;
  if (reader.Version(1) == 1) reader("version", version);
  return version;
}

DatabaseCopy::Loaded DatabaseCopy::Load() {
  FinishSaving();
  database = {};
  version = savedVersion_ = 0;
  const std::optional<std::string> files[2] = {files_.Read(FileName(0)), files_.Read(FileName(1))};
  const std::optional<uint64_t> versions[2] = {VersionOf(files[0]), VersionOf(files[1])};
  const int newest = versions[0] > versions[1] ? 0 : 1;
  if (!versions[newest]) {
    for (const int file : {0, 1}) {
      if (!files[file] && files_.Exists(FileName(file))) return Loaded::Unreadable;
    }
    return files[0] || files[1] ? Loaded::Damaged : Loaded::NoFiles;
  }
  if (!Read(*files[newest])) return Loaded::Newer;
  whole_ = newest;
  savedVersion_ = version;
  return Loaded::Yes;
}

void DatabaseCopy::CopyFrom(const DatabaseCopy& other) {
  database = other.database;
  version = other.version;
}

bool DatabaseCopy::Save() {
  FinishSaving();
  SaveBeside();
  return FinishSaving();
}

void DatabaseCopy::SaveBeside() {
  SavedVersion();
  if (applying_ || saving_.valid()) return;  // half a transaction is nothing to save
  savingVersion_ = version;
  saving_ = files_.Beside([this, bytes = ToBytes()] {
    for (const int file : {1 - whole_, whole_}) {
      const std::string name = FileName(file);
      // A new file is put in place as a whole: half of it, without another one beside it, would look like a loss.
      const bool isWritten = files_.Exists(name) ? files_.Write(name, bytes) : files_.Replace(name, bytes);
      if (!isWritten) {
        kLog.Error("Could not write " + name);
        return false;
      }
      whole_ = file;
    }
    return true;
  });
}

bool DatabaseCopy::FinishSaving() {
  if (!saving_.valid()) return false;
  const bool saved = saving_.get();
  if (saved) savedVersion_ = savingVersion_;
  return saved;
}

uint64_t DatabaseCopy::SavedVersion() {
  if (saving_.valid() && saving_.wait_for(std::chrono::seconds(0)) == std::future_status::ready) FinishSaving();
  return savedVersion_;
}

bool DatabaseCopy::KeepFilesAside() { return KeepAside(files_, FileName(0)) && KeepAside(files_, FileName(1)); }

bool DatabaseCopy::DeleteFiles() {
  kLog.Info("Reseting Database.");
  FinishSaving();
  savedVersion_ = 0;
  const bool first = files_.Remove(FileName(0));
  return files_.Remove(FileName(1)) && first;
}

// ---- transactions

bool DatabaseCopy::Apply(const Transaction& transaction, bool again) {
  if (transaction.databaseVersion != version) {
    kLog.Debug("Ignoring Transaction " + transaction.Name() + " " + std::to_string(transaction.databaseVersion));
    return false;
  }
  applying_ = true;
  try {
    transaction.Apply(database, again);
  } catch (const std::exception& error) { kLog.Error(transaction.Name() + " failed: " + error.what()); }
  applying_ = false;
  ++version;
  database.SetSequenceToken(transaction.nextToken);
  return true;
}

}  // namespace morvane::gamestate
