#include "foundation/storage/json_archive.h"

#include <charconv>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>
#include <utility>
#include <vector>

namespace morvane::foundation {

namespace {

// What comes from outside may be anything.
constexpr size_t kLongest = 64 << 20;
constexpr int kDeepest = 64;

constexpr const char* kKindKey = "type";

}  // namespace

// ---- writing

void JsonWriter::Begin(const char* name) {
  if (!text.empty() && text.back() != '{' && text.back() != '[') text += ',';
  if (!name) return;
  Text(name);
  text += ':';
}

void JsonWriter::Text(std::string_view v) {
  text += '"';
  for (const char c : v) {
    switch (c) {
      case '"': text += "\\\""; break;
      case '\\': text += "\\\\"; break;
      case '\n': text += "\\n"; break;
      case '\r': text += "\\r"; break;
      case '\t': text += "\\t"; break;
      default:
        if (static_cast<unsigned char>(c) < 0x20) {
          constexpr const char* kDigits = "0123456789abcdef";
          text.append("\\u00").append({kDigits[c >> 4], kDigits[c & 15]});
        } else {
          text += c;
        }
    }
  }
  text += '"';
}

// The shortest text that reads back as the same number.
template <class T>
void JsonWriter::Number(const char* name, T v) {
  if constexpr (std::is_floating_point_v<T>) {
    if (!std::isfinite(v)) return Fail("a number without a value");
  }
  Begin(name);
  char digits[32];
  text.append(digits, std::to_chars(digits, digits + sizeof digits, v).ptr);
}

void JsonWriter::Value(const char* name, bool& v) {
  Begin(name);
  text += v ? "true" : "false";
}
void JsonWriter::Value(const char* name, uint8_t& v) { Number(name, int32_t{v}); }
void JsonWriter::Value(const char* name, int32_t& v) { Number(name, v); }
void JsonWriter::Value(const char* name, float& v) { Number(name, v); }
void JsonWriter::Value(const char* name, double& v) { Number(name, v); }
void JsonWriter::Enum(const char* name, int32_t& v, EnumNames) { Number(name, v); }
void JsonWriter::Value(const char* name, DateTime& v) { Number(name, ToUnixtime(v)); }

void JsonWriter::Value(const char* name, uint64_t& v) {
  Open(name);
  Number("h", static_cast<int32_t>(v >> 32));
  Number("l", static_cast<int32_t>(v));
  Number("u", 1);
  Close();
}
void JsonWriter::Value(const char* name, int64_t& v) {
  Open(name);
  Number("h", static_cast<int32_t>(v >> 32));
  Number("l", static_cast<int32_t>(v));
  Number("u", 0);
  Close();
}

void JsonWriter::Value(const char* name, std::string& v) {
  Begin(name);
  Text(v);
}
void JsonWriter::Value(const char* name, std::optional<std::string>& v) {
  Begin(name);
  Text(v ? std::string_view(*v) : std::string_view());
}

bool JsonWriter::Open(const char* name) {
  Begin(name);
  text += '{';
  return true;
}
bool JsonWriter::OpenList(const char* name, int32_t&, Elements) {
  Begin(name);
  text += '[';
  return true;
}

const Kind* JsonWriter::PickKind(Kinds kinds, const std::type_info* type) {
  const Kind* kind = kinds.Find(type);
  if (!kind) return nullptr;
  std::string id(kind->Id());
  Value(kKindKey, id);
  return kind;
}

// ---- reading

struct JsonReader::Tree {
  struct Level {
    const nlohmann::json* node;
    size_t next = 0;  // the element of a list to read next
  };
  nlohmann::json root;
  std::vector<Level> levels;

  // Null when it is missing or null.
  const nlohmann::json* Get(const char* name) {
    const nlohmann::json* found = &root;
    if (!levels.empty()) {
      Level& level = levels.back();
      if (level.node->is_array()) {
        found = level.next < level.node->size() ? &(*level.node)[level.next++] : nullptr;
      } else {
        const auto member = level.node->find(name ? name : "");
        found = member == level.node->end() ? nullptr : &*member;
      }
    }
    return found && found->is_null() ? nullptr : found;
  }
};

// Before the parser builds anything. Its own way to watch the depth takes quadratic time.
static bool IsTooDeep(std::string_view text) {
  int depth = 0;
  bool isInText = false;
  for (size_t i = 0; i < text.size() && depth <= kDeepest; ++i) {
    const char c = text[i];
    if (c == '"') isInText = !isInText;
    if (c == '\\') ++i;
    if (!isInText) depth += (c == '[' || c == '{') - (c == ']' || c == '}');
  }
  return depth > kDeepest;
}

JsonReader::JsonReader(std::string_view text) : Archive(Form::Json, true), tree_(std::make_unique<Tree>()) {
  if (text.size() > kLongest || IsTooDeep(text)) {
    Fail(text.size() > kLongest ? "too long" : "too deep");
    return;
  }
  // The parser would take a zero byte for the end.
  if (text.find('\0') == std::string_view::npos) tree_->root = nlohmann::json::parse(text, nullptr, false);
  if (tree_->root.is_discarded() || tree_->root.is_null()) {
    tree_->root = nullptr;
    Fail("no JSON");
  }
}

JsonReader::~JsonReader() = default;

namespace {

template <class T>
bool ReadNumber(const nlohmann::json& node, T& v) {
  if (!node.is_number()) return false;
  const double number = node.get<double>();
  if (std::is_integral_v<T> && number != std::floor(number)) return false;
  if (number < std::numeric_limits<T>::lowest() || number > std::numeric_limits<T>::max()) return false;
  v = static_cast<T>(number);
  return true;
}

bool ReadLong(const nlohmann::json& node, uint64_t& v) {
  if (node.is_number_integer()) {
    v = node.get<uint64_t>();
    return true;
  }
  int32_t high = 0;
  int32_t low = 0;
  const auto readHalf = [&](const char* key, int32_t& half) {
    const auto found = node.find(key);
    return found == node.end() || ReadNumber(*found, half);
  };
  if (!node.is_object() || !readHalf("h", high) || !readHalf("l", low)) return false;
  v = uint64_t{static_cast<uint32_t>(high)} << 32 | static_cast<uint32_t>(low);
  return true;
}

}  // namespace

// What is missing or null leaves the value; what does not fit fails.
template <class T, class Read>
void JsonReader::Get(const char* name, T& v, Read read) {
  const nlohmann::json* found = ok_ ? tree_->Get(name) : nullptr;
  if (found && !read(*found, v)) Fail(std::string(name ? name : "an element") + " has another type");
}

void JsonReader::Value(const char* name, bool& v) {
  Get(name, v, [](const nlohmann::json& node, bool& value) {
    if (node.is_boolean()) value = node.get<bool>();
    return node.is_boolean();
  });
}
void JsonReader::Value(const char* name, uint8_t& v) { Get(name, v, ReadNumber<uint8_t>); }
void JsonReader::Value(const char* name, int32_t& v) { Get(name, v, ReadNumber<int32_t>); }
void JsonReader::Value(const char* name, float& v) { Get(name, v, ReadNumber<float>); }
void JsonReader::Value(const char* name, double& v) { Get(name, v, ReadNumber<double>); }
void JsonReader::Enum(const char* name, int32_t& v, EnumNames) { Get(name, v, ReadNumber<int32_t>); }
void JsonReader::Value(const char* name, uint64_t& v) { Get(name, v, ReadLong); }
void JsonReader::Value(const char* name, int64_t& v) {
  auto bits = static_cast<uint64_t>(v);
  Get(name, bits, ReadLong);
  v = static_cast<int64_t>(bits);
}
void JsonReader::Value(const char* name, DateTime& v) {
  Get(name, v, [](const nlohmann::json& node, DateTime& time) {
    int32_t seconds = 0;
    if (!ReadNumber(node, seconds)) return false;
    time = FromUnixtime(seconds);
    return true;
  });
}

void JsonReader::Value(const char* name, std::string& v) {
  std::optional<std::string> text;
  Value(name, text);
  if (text) v = std::move(*text);
}
void JsonReader::Value(const char* name, std::optional<std::string>& v) {
  Get(name, v, [](const nlohmann::json& node, std::optional<std::string>& text) {
    if (node.is_string()) text = node.get_ref<const std::string&>();
    return node.is_string();
  });
}

bool JsonReader::Open(const char* name) {
  const nlohmann::json* found = tree_->Get(name);
  const bool isInList = !tree_->levels.empty() && tree_->levels.back().node->is_array();
  if ((!found && !isInList) || !ok_) return false;
  if (!found || !found->is_object()) {  // a gap in a list would become a record without ids
    Fail("an object is expected");
    return false;
  }
  tree_->levels.push_back({found});
  return true;
}
void JsonReader::Close() { tree_->levels.pop_back(); }

bool JsonReader::OpenList(const char* name, int32_t& count, Elements) {
  const nlohmann::json* found = tree_->Get(name);
  if (!found || !ok_) return false;
  if (!found->is_array()) {
    Fail("a list is expected");
    return false;
  }
  tree_->levels.push_back({found});
  count = static_cast<int32_t>(found->size());
  return true;
}

const Kind* JsonReader::PickKind(Kinds kinds, const std::type_info*) {
  std::string id;
  Value(kKindKey, id);
  const Kind* kind = kinds.Find(id);
  if (!kind && !id.empty()) Fail("an unknown kind: " + id);
  return kind;
}

}  // namespace morvane::foundation
