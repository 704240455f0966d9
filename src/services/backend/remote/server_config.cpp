#include "services/backend/remote/server_config.h"

#include <charconv>

#include "foundation/content/content_reader.h"

namespace morvane::services {

// ---- as content writes it

template <class T>
static std::optional<T> ToNumber(const std::string& word) {
  T number{};
  const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  return error == std::errc() && end == word.data() + word.size() ? std::optional(number) : std::nullopt;
}

template <class T>
static std::optional<TypedValue> ReadRecord(const ContentNode& fields) {
  AssetStore noAssets;
  Problems problems;
  ContentReader reader(noAssets, fields, fields.Name(), nullptr, &problems);
  T record;
  reader.Read(record);
  reader.Finish();
  return problems.Empty() ? std::optional(TypedValue{record}) : std::nullopt;
}

static std::optional<TypedValue> ValueOf(const ContentNode& node) {
  if (!node.IsWord()) return node.Find("timing") ? ReadRecord<MorvaneTiming>(node) : ReadRecord<MorvaneTimeframe>(node);
  if (node.quoted) return TypedValue{node.word};
  if (node.word == "true" || node.word == "false") return TypedValue{node.word == "true"};
  if (const auto integer = ToNumber<int32_t>(node.word)) return TypedValue{*integer};
  if (const auto number = ToNumber<double>(node.word)) return TypedValue{*number};
  return TypedValue{node.word};
}

std::optional<TypedConfigValue> ParseConfigValue(std::string_view line) {
  const size_t blank = line.find(' ');
  if (blank == line.npos) return {};
  Problems problems;
  const std::optional<ContentNode> file = ParseContent("value", "value:" + std::string(line.substr(blank)), problems);
  const std::optional<TypedValue> value = file && problems.Empty() ? ValueOf(file->children.at(0)) : std::nullopt;
  if (!value) return {};
  return TypedConfigValue{std::string(line.substr(0, blank)), *value};
}

namespace {

// Content gives each value under its key, where the record has a list.
struct AuthoredValues {
  std::vector<TypedConfigValue>& values;

  void Serialize(Archive& ar) {
    for (const ContentNode* node : ar.OtherFields()) {
      const std::optional<TypedValue> value = ValueOf(*node);
      if (value) values.push_back({node->key, *value});
      if (!value) ar.Mistake(node->key + " is neither a timing nor a time frame");
    }
  }
};

void SerializeValues(Archive& ar, std::vector<TypedConfigValue>& values) {
  AuthoredValues authored = {values};
  ar.GetForm() == Archive::Form::Content ? ar("values", authored) : ar("values", values);
}

}  // namespace

// ---- as the server sends it

void TypedConfigValue::Serialize(Archive& ar) {
  ar.OnlyVersion("TypedConfigValue");
  ar("id", id);
  ar("value", value);
}

void ServerConfigData::Group::Serialize(Archive& ar) {
  ar.OnlyVersion("Entry");
  ar("groupName", groupName);
  ar("tickets", tickets);
}

void ServerConfigData::Overrides::Serialize(Archive& ar) {
  ar.OnlyVersion("TypedConfigValueOverrides");
  ar("abGroup", abGroup);
  SerializeValues(ar, overrides);
}

void ServerConfigData::Serialize(Archive& ar) {
  ar.OnlyVersion("ServerConfigData");
  ar.OnlyVersion("ABGroupDefinition");
  ar("abTests", activeABTests);
  ar.OnlyVersion("TypedConfigValueCollection");
  SerializeValues(ar, configValues);
  ar("overrides", overrides);
}

}  // namespace morvane::services
