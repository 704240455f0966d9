#pragma once
// The stored record: little-endian, without names or padding. All stored data is written this way.
#include <string>
#include <string_view>
#include <vector>

#include "foundation/storage/archive.h"

namespace morvane::foundation {

// References to assets never enter the bytes: they stand in a list beside them, in the order of the record.
using AssetList = std::vector<const Asset*>;

class BinaryWriter final : public Archive {
 public:
  BinaryWriter() : Archive(Form::Binary, false) {}

  std::string bytes;
  AssetList assets;

  int32_t Version(int32_t newest, const char* logName = nullptr, int32_t oldest = 1) override;

 private:
  using Archive::Value;
  template <class T>
  void Put(T v);
  void Value(const char* name, bool&) override;
  void Value(const char* name, uint8_t&) override;
  void Value(const char* name, int32_t&) override;
  void Value(const char* name, int64_t&) override;
  void Value(const char* name, uint64_t&) override;
  void Value(const char* name, float&) override;
  void Value(const char* name, double&) override;
  void Value(const char* name, std::string&) override;
  void Value(const char* name, std::optional<std::string>&) override;
  void Value(const char* name, DateTime&) override;
  void Enum(const char* name, int32_t&, EnumNames) override;
  void Reference(const char* name, const Asset*&, TypeId type) override;
  void TemplateReference(const char* name, const Asset*&, TypeId component) override;
  bool Open(const char*) override { return true; }
  void Close() override {}
  bool OpenList(const char* name, int32_t& count, Elements) override;
  void CloseList() override {}
  const Kind* PickKind(Kinds kinds, const std::type_info* type) override;
};

// Knows where its data ends. What does not fit marks it as failed for good and leaves the field as it was. No memory is
// reserved for a count that cannot be true.
class BinaryReader final : public Archive {
 public:
  explicit BinaryReader(std::string_view bytes, const AssetList* assets = nullptr)
      : Archive(Form::Binary, true), at_(bytes.data()), end_(bytes.data() + bytes.size()), assets_(assets) {}
  explicit BinaryReader(std::string&&, const AssetList* = nullptr) = delete;  // the bytes must outlive the reader

  size_t BytesLeft() const { return static_cast<size_t>(end_ - at_); }
  int32_t Version(int32_t newest, const char* logName = nullptr, int32_t oldest = 1) override;

 private:
  using Archive::Value;
  template <class T>
  bool Get(T& v);
  bool GetText(std::string& v);
  size_t AssetsLeft() const;
  const Asset* NextAsset();
  void Value(const char* name, bool&) override;
  void Value(const char* name, uint8_t&) override;
  void Value(const char* name, int32_t&) override;
  void Value(const char* name, int64_t&) override;
  void Value(const char* name, uint64_t&) override;
  void Value(const char* name, float&) override;
  void Value(const char* name, double&) override;
  void Value(const char* name, std::string&) override;
  void Value(const char* name, std::optional<std::string>&) override;
  void Value(const char* name, DateTime&) override;
  void Enum(const char* name, int32_t&, EnumNames) override;
  void Reference(const char* name, const Asset*&, TypeId type) override;
  void TemplateReference(const char* name, const Asset*&, TypeId component) override;
  bool Open(const char*) override { return ok_; }
  void Close() override {}
  bool OpenList(const char* name, int32_t& count, Elements) override;
  void CloseList() override {}
  const Kind* PickKind(Kinds kinds, const std::type_info* type) override;

  const char* at_;
  const char* end_;
  const AssetList* assets_;
  size_t nextAsset_ = 0;
};

// The bytes of one whole record, and back. Reading answers false when the bytes are damaged; `value` may then be half
// read and must not be stored.
template <class T>
std::string ToBytes(const T& value) {
  BinaryWriter writer;
  Write(writer, value);
  return std::move(writer.bytes);
}
template <class T>
[[nodiscard]] bool FromBytes(std::string_view bytes, T& value) {
  BinaryReader reader(bytes);
  value.Serialize(reader);
  return reader.Ok();
}

}  // namespace morvane::foundation
