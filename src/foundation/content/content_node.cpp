#include "foundation/content/content_node.h"

#include <yaml.h>

#include <algorithm>
#include <charconv>
#include <utility>

#include "foundation/base/to_int.h"
#include "foundation/content/problems.h"
#include "foundation/time/timing.h"

namespace morvane::foundation {

// ---- the tree

const ContentNode* ContentNode::Find(std::string_view name) const {
  if (!IsFields()) return nullptr;
  for (const ContentNode& child : children) {
    if (child.Name() == name) return &child;
  }
  return nullptr;
}

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
  T number{};
  const char* end = text.data() + text.size();
  std::from_chars_result result{};
  if constexpr (std::is_floating_point_v<T>) {
    result = std::from_chars(text.data(), end, number, std::chars_format::fixed);
  } else {
    result = std::from_chars(text.data(), end, number);
  }
  if (result.ec == std::errc() && result.ptr == end && number - number == 0) return number;  // no "inf", no "nan"
  const std::optional<MVTimeSpan> span = MVTimeSpan::FromText(text);
  if (!span) return {};
  const double seconds = span->Timespan().TotalSeconds();
  if constexpr (std::is_floating_point_v<T>) {
    return static_cast<T>(seconds);
  } else {
    return ToInt<T>(seconds);
  }
}
template std::optional<uint8_t> ParseNumber(std::string_view);
template std::optional<int32_t> ParseNumber(std::string_view);
template std::optional<int64_t> ParseNumber(std::string_view);
template std::optional<uint64_t> ParseNumber(std::string_view);
template std::optional<float> ParseNumber(std::string_view);
template std::optional<double> ParseNumber(std::string_view);

// Where the second word of "Expo costFn" begins; 0 for a text such as "Keep playing!".
static size_t SecondName(std::string_view text) {
  const auto isName = [](std::string_view part) {
    return !part.empty() && std::all_of(part.begin(), part.end(), [](char c) {
      return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_';
    });
  };
  const size_t space = text.find(' ');
  const bool hasTwo = space != text.npos && isName(text.substr(0, space)) && isName(text.substr(space + 1));
  return hasTwo ? space + 1 : 0;
}

void ContentNode::SetKey(std::string text) {
  key = std::move(text);
  nameAt = static_cast<uint32_t>(SecondName(key));
}

void ContentNode::AddField(std::string fieldKey, std::string fieldWord) {
  form = Form::Fields;
  ContentNode& field = children.emplace_back();
  field.SetKey(std::move(fieldKey));
  field.word = std::move(fieldWord);
  field.file = file;
  field.line = line;
}

std::optional<ContentItem> ItemOf(const ContentNode& element) {
  if (element.IsWord()) {
    const std::string_view word = element.word;
    const size_t name = SecondName(word);
    return name ? ContentItem{word.substr(0, name - 1), word.substr(name), nullptr} : ContentItem{word, {}, nullptr};
  }
  if (!element.IsFields() || element.children.size() != 1) return {};
  const ContentNode& only = element.children[0];
  if (only.Kind().empty()) return ContentItem{only.Name(), {}, &only};
  return ContentItem{only.Kind(), only.Name(), &only};
}

// ---- starting from another

bool IsClassName(std::string_view name) { return !name.empty() && name[0] >= 'A' && name[0] <= 'Z'; }

bool HoldsLevels(const ContentNode& node) {
  if (node.children.empty() || node.children[0].key.empty()) return false;
  const char first = node.children[0].key[0];
  return (first >= '0' && first <= '9') || first == '-';
}

namespace {

void PutOnTop(ContentNode& base, const ContentNode& node) {
  if (!base.IsFields() || !node.IsFields() || HoldsLevels(node)) {
    const std::string key = base.key;
    const uint32_t nameAt = base.nameAt;
    base = node;
    // "speedFn: 5" changes "Const speedFn: 4"; "attack: bite" is another attack, whatever kind stood there.
    if (node.Kind().empty() && (!node.IsWord() || ParseNumber<double>(node.word))) {
      base.key = key;
      base.nameAt = nameAt;
    }
    return;
  }
  for (const ContentNode& field : node.children) {
    const auto old = std::find_if(base.children.begin(), base.children.end(),
                                  [&](const ContentNode& other) { return other.Name() == field.Name(); });
    if (old == base.children.end()) {
      base.children.push_back(field);
    } else if (!field.Kind().empty() && field.Kind() != old->Kind()) {
      *old = field;
    } else {
      PutOnTop(*old, field);
      old->inherited = field.inherited;
    }
  }
  base.file = node.file;
  base.line = node.line;
}

}  // namespace

ContentNode StartFrom(const ContentNode& base, const ContentNode& node) {
  ContentNode whole = base;
  for (ContentNode& field : whole.children) {
    if (field.inherited < 255) ++field.inherited;
  }
  PutOnTop(whole, node);
  whole.key = node.key;
  whole.nameAt = node.nameAt;
  return whole;
}

// ---- reading a file

namespace {

constexpr int kDeepestNesting = 64;

struct Unreadable {
  int line;
  std::string what;
};

class Parser {
 public:
  Parser(std::string_view file, std::string_view text, Problems& problems)
      : file_(file), text_(text), problems_(problems) {
    yaml_parser_initialize(&parser_);
    yaml_parser_set_input_string(&parser_, reinterpret_cast<const unsigned char*>(text.data()), text.size());
    yaml_parser_set_encoding(&parser_, YAML_UTF8_ENCODING);
  }
  ~Parser() {
    yaml_event_delete(&event_);
    yaml_parser_delete(&parser_);
  }
  Parser(const Parser&) = delete;
  Parser& operator=(const Parser&) = delete;

  ContentNode ReadFile() {
    do Next();
    while (event_.type == YAML_STREAM_START_EVENT || event_.type == YAML_DOCUMENT_START_EVENT);
    if (event_.type == YAML_STREAM_END_EVENT) throw Unreadable{1, "the file is empty"};
    ContentNode root;
    ReadNode(root, 0);
    if (!root.IsFields()) throw Unreadable{root.line, "a file begins with a field, as in  class: HeroConfig"};
    return root;
  }

 private:
  void Next() {
    yaml_event_delete(&event_);
    if (yaml_parser_parse(&parser_, &event_)) return;
    throw Unreadable{static_cast<int>(parser_.problem_mark.line) + 1, parser_.problem ? parser_.problem : "unreadable"};
  }
  int Line() const { return static_cast<int>(event_.start_mark.line) + 1; }
  void Report(int line, std::string what) { problems_.AddAt(file_, line, {}, std::move(what)); }

  // The current event and all that belongs to it. Leaves the key, and the line when there is a key.
  void ReadNode(ContentNode& node, int depth) {
    node.file = file_;
    if (!node.line) node.line = Line();
    if (depth > kDeepestNesting) throw Unreadable{Line(), "too deep"};
    switch (event_.type) {
      case YAML_SCALAR_EVENT: return ReadWord(node);
      case YAML_SEQUENCE_START_EVENT: return ReadList(node, depth);
      case YAML_MAPPING_START_EVENT: return ReadFields(node, depth);
      case YAML_ALIAS_EVENT: throw Unreadable{Line(), "* has a meaning of its own here: put the text in quotes"};
      default: throw Unreadable{Line(), "unreadable"};
    }
  }

  void RefuseMarks(const yaml_char_t* anchor, const yaml_char_t* tag) const {
    if (anchor) throw Unreadable{Line(), "& has a meaning of its own here: put the text in quotes"};
    if (tag) throw Unreadable{Line(), "! has a meaning of its own here: put the text in quotes"};
  }

  void ReadWord(ContentNode& node) {
    const auto& scalar = event_.data.scalar;
    RefuseMarks(scalar.anchor, scalar.tag);
    node.form = ContentNode::Form::Word;
    node.word.assign(reinterpret_cast<const char*>(scalar.value), scalar.length);
    node.quoted = scalar.style != YAML_PLAIN_SCALAR_STYLE;
    if (node.quoted) return;
    if (event_.end_mark.line != event_.start_mark.line && !node.word.empty()) {
      Report(Line() + 1, "runs on from the line above: mend its indent, or put the text in quotes");
    }
    // YAML takes " #sale" for a comment, but its writer meant a text. "# a remark" is meant as a comment.
    const size_t rest = text_.find_first_not_of(' ', ByteAt(event_.end_mark));
    if (rest != std::string_view::npos && rest + 1 < text_.size() && text_[rest] == '#' && text_[rest + 1] != ' ' &&
        text_[rest + 1] != '\n') {
      Report(Line(), "a # after a space begins a comment: put the text in quotes");
    }
  }

  // libyaml counts letters, not bytes.
  size_t ByteAt(const yaml_mark_t& mark) {
    for (; letters_ < mark.index && at_ < text_.size(); ++letters_) {
      do ++at_;
      while (at_ < text_.size() && (text_[at_] & 0xC0) == 0x80);
    }
    return at_;
  }

  void ReadList(ContentNode& node, int depth) {
    RefuseMarks(event_.data.sequence_start.anchor, event_.data.sequence_start.tag);
    node.form = ContentNode::Form::List;
    for (Next(); event_.type != YAML_SEQUENCE_END_EVENT; Next()) {
      ContentNode element;
      ReadNode(element, depth + 1);
      if (element.IsWord() && element.word.empty() && !element.quoted) {
        Report(element.line, "nothing follows the dash");
        continue;
      }
      node.children.push_back(std::move(element));
    }
  }

  void ReadFields(ContentNode& node, int depth) {
    RefuseMarks(event_.data.mapping_start.anchor, event_.data.mapping_start.tag);
    node.form = ContentNode::Form::Fields;
    for (Next(); event_.type != YAML_MAPPING_END_EVENT; Next()) {
      if (event_.type != YAML_SCALAR_EVENT) throw Unreadable{Line(), "a name is expected before the colon"};
      ContentNode field;
      field.line = Line();
      ReadWord(field);
      field.SetKey(std::exchange(field.word, {}));
      Next();
      ReadNode(field, depth + 1);
      if (field.IsWord() && field.word.empty() && !field.quoted) {
        problems_.AddAt(field, field.key, "nothing follows the colon");
        continue;
      }
      node.children.push_back(std::move(field));
    }
    ReportTwins(node);
  }

  void ReportTwins(const ContentNode& node) {
    std::vector<const ContentNode*> fields;
    for (const ContentNode& field : node.children) fields.push_back(&field);
    std::stable_sort(fields.begin(), fields.end(), [](const auto* a, const auto* b) { return a->key < b->key; });
    for (size_t i = 1; i < fields.size(); ++i) {
      if (fields[i]->key == fields[i - 1]->key) problems_.AddAt(*fields[i], fields[i]->key, "stands here twice");
    }
  }

  std::string_view file_;
  std::string_view text_;
  Problems& problems_;
  yaml_parser_t parser_;
  yaml_event_t event_{};
  size_t letters_ = 0;  // how far `ByteAt` has counted
  size_t at_ = 0;
};

}  // namespace

std::optional<ContentNode> ParseContent(std::string_view file, std::string_view text, Problems& problems) {
  try {
    return Parser(file, text, problems).ReadFile();
  } catch (const Unreadable& e) {
    problems.AddAt(file, e.line, {}, e.what);
    return {};
  }
}

}  // namespace morvane::foundation
