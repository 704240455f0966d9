#pragma once
// Fills a record with random values by its own field list. Texts come from a few ids, so that records find each other.
#include <random>

#include "foundation/storage/archive.h"

namespace morvane::gamestate {

class RandomFields final : public Archive {
 public:
  explicit RandomFields(uint32_t seed, Form form = Form::Binary) : Archive(form, true), engine_(seed) {}

  uint32_t Below(uint32_t count) { return static_cast<uint32_t>(engine_() % count); }

 private:
  using Archive::Value;
  int32_t Number() {
    static constexpr int32_t kOdd[] = {INT32_MIN, -1, 1 << 30, INT32_MAX};
    return Below(8) ? static_cast<int32_t>(Below(12)) : kOdd[Below(std::size(kOdd))];
  }
  void Value(const char*, bool& v) override { v = Below(2) != 0; }
  void Value(const char*, uint8_t& v) override { v = static_cast<uint8_t>(engine_()); }
  void Value(const char*, int32_t& v) override { v = Number(); }
  void Value(const char*, int64_t& v) override { v = Number(); }
  void Value(const char*, uint64_t& v) override { v = engine_(); }
  void Value(const char*, float& v) override { v = static_cast<float>(Number()) / 4; }
  void Value(const char*, double& v) override { v = Below(9) ? Number() / 4.0 : 1e300; }
  void Value(const char*, std::string& v) override {
    static constexpr const char* kIds[] = {"location_01", "dungeon_01", "a", "b", "c", "NonConsumable", ""};
    v = kIds[Below(std::size(kIds))];
  }
  void Value(const char* name, std::optional<std::string>& v) override { Value(name, v.emplace()); }
  void Value(const char*, DateTime& v) override { v = FromUnixtime(Number()); }
  void Enum(const char*, int32_t& v, EnumNames) override { v = Number(); }
  void Reference(const char*, const Asset*&, TypeId) override {}
  void TemplateReference(const char*, const Asset*&, TypeId) override {}
  bool Open(const char*) override { return true; }
  void Close() override {}
  bool OpenList(const char*, int32_t& count, Elements) override {
    count = static_cast<int32_t>(Below(4));
    return true;
  }
  void CloseList() override {}
  const Kind* PickKind(Kinds, const std::type_info*) override { return nullptr; }

  std::mt19937 engine_;
};

}  // namespace morvane::gamestate
