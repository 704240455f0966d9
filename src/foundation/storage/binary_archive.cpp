#include "foundation/storage/binary_archive.h"

#include <bit>
#include <cstring>

#include "foundation/base/log.h"

namespace morvane::foundation {

static_assert(std::endian::native == std::endian::little, "stored data is little-endian");

// ---- writing

template <class T>
void BinaryWriter::Put(T v) {
  char raw[sizeof v];
  std::memcpy(raw, &v, sizeof v);
  bytes.append(raw, sizeof v);
}

int32_t BinaryWriter::Version(int32_t newest, const char*, int32_t) {
  Put(newest);
  return newest;
}
void BinaryWriter::Value(const char*, bool& v) { Put<uint8_t>(v ? 1 : 0); }
void BinaryWriter::Value(const char*, uint8_t& v) { Put(v); }
void BinaryWriter::Value(const char*, int32_t& v) { Put(v); }
void BinaryWriter::Value(const char*, int64_t& v) { Put(v); }
void BinaryWriter::Value(const char*, uint64_t& v) { Put(v); }
void BinaryWriter::Value(const char*, float& v) { Put(v); }
void BinaryWriter::Value(const char*, double& v) { Put(v); }
void BinaryWriter::Value(const char*, std::string& v) {
  Put<uint8_t>(1);
  Put(static_cast<int32_t>(v.size()));
  bytes += v;
}
void BinaryWriter::Value(const char* name, std::optional<std::string>& v) {
  if (v) {
    Value(name, *v);
  } else {
    Put<uint8_t>(0);
  }
}
void BinaryWriter::Value(const char*, DateTime& v) { Put(v.ToUtc().Ticks()); }
void BinaryWriter::Enum(const char*, int32_t& v, EnumNames) { Put(v); }
void BinaryWriter::Reference(const char*, const Asset*& asset, TypeId) { assets.push_back(asset); }
void BinaryWriter::TemplateReference(const char*, const Asset*& asset, TypeId) { assets.push_back(asset); }
bool BinaryWriter::OpenList(const char*, int32_t& count, Elements) {
  Put(count);
  return true;
}
const Kind* BinaryWriter::PickKind(Kinds kinds, const std::type_info* type) {
  const Kind* kind = kinds.Find(type);
  std::optional<std::string> id;
  if (kind) id = kind->Id();
  Value(nullptr, id);
  return kind;
}

// ---- reading

template <class T>
bool BinaryReader::Get(T& v) {
  if (!ok_ || BytesLeft() < sizeof v) return ok_ = false;
  std::memcpy(&v, at_, sizeof v);
  at_ += sizeof v;
  return true;
}

bool BinaryReader::GetText(std::string& v) {
  int32_t size = 0;
  if (!Get(size)) return false;
  if (size < 0 || static_cast<size_t>(size) > BytesLeft()) return ok_ = false;
  v.assign(at_, static_cast<size_t>(size));
  at_ += size;
  return true;
}

int32_t BinaryReader::Version(int32_t newest, const char* logName, int32_t oldest) {
  int32_t version = 0;
  if (!Get(version)) return 0;
  if (version >= oldest && version <= newest) return version;
  if (logName) Logger(logName).Error("Unknown data blob version: " + std::to_string(version));
  ok_ = false;  // what follows would be read from the wrong bytes
  return 0;
}
void BinaryReader::Value(const char*, bool& v) {
  uint8_t byte = 0;
  if (Get(byte)) v = byte != 0;
}
void BinaryReader::Value(const char*, uint8_t& v) { Get(v); }
void BinaryReader::Value(const char*, int32_t& v) { Get(v); }
void BinaryReader::Value(const char*, int64_t& v) { Get(v); }
void BinaryReader::Value(const char*, uint64_t& v) { Get(v); }
void BinaryReader::Value(const char*, float& v) { Get(v); }
void BinaryReader::Value(const char*, double& v) { Get(v); }
void BinaryReader::Value(const char* name, std::string& v) {
  std::optional<std::string> text = std::move(v);
  Value(name, text);
  v = std::move(text).value_or("");
}
void BinaryReader::Value(const char*, std::optional<std::string>& v) {
  uint8_t present = 0;
  if (!Get(present)) return;
  if (!present) return v.reset();
  std::string text;
  if (GetText(text)) v = std::move(text);
}
void BinaryReader::Value(const char*, DateTime& v) {
  int64_t ticks = 0;
  if (Get(ticks)) v = DateTime::FromTicks(ticks, DateTime::Kind::Utc);
}
void BinaryReader::Enum(const char*, int32_t& v, EnumNames) { Get(v); }
size_t BinaryReader::AssetsLeft() const { return assets_ ? assets_->size() - nextAsset_ : 0; }
const Asset* BinaryReader::NextAsset() { return AssetsLeft() > 0 ? (*assets_)[nextAsset_++] : nullptr; }
void BinaryReader::Reference(const char*, const Asset*& asset, TypeId) {
  if (ok_) asset = NextAsset();
}
void BinaryReader::TemplateReference(const char* name, const Asset*& asset, TypeId type) {
  Reference(name, asset, type);
}
bool BinaryReader::OpenList(const char*, int32_t& count, Elements) {
  int32_t stored = 0;
  if (!Get(stored)) return false;
  // An element has a byte at least, or is an asset.
  if (stored > 0 && static_cast<size_t>(stored) > BytesLeft() + AssetsLeft()) return ok_ = false;
  count = stored < 0 ? 0 : stored;
  return true;
}
const Kind* BinaryReader::PickKind(Kinds kinds, const std::type_info*) {
  std::string id;
  Value(nullptr, id);
  const Kind* kind = kinds.Find(id);
  if (!kind && !id.empty()) ok_ = false;
  return kind;
}

}  // namespace morvane::foundation
