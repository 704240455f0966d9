#include "foundation/content/content_reader.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "foundation/content/asset_store.h"

namespace morvane::foundation {

namespace {

const ContentNode kNothing = {.form = ContentNode::Form::Fields};

std::string Quoted(const ContentNode& node) {
  if (node.IsWord()) return "'" + node.word + "'";
  return node.IsList() ? "a list" : "fields";
}

std::string ListOf(const std::vector<std::string_view>& names) {
  std::string list;
  for (const std::string_view name : names) list.append(list.empty() ? ": " : ", ").append(name);
  return list;
}

// `class` and `base` say what is to be made. The class itself never asks for them.
bool IsHeading(const ContentNode& field) { return field.key == "class" || field.key == "base"; }

}  // namespace

ContentReader::ContentReader(AssetStore& store, const ContentNode& fields, std::string_view name, PartFinder* parts,
                             Problems* problems)
    : Archive(Form::Content, true), store_(store), name_(name), parts_(parts), problems_(problems) {
  Enter(Level::Form::Record, &fields);
}

const ContentNode* ContentReader::Ask(const char* name) { return Get(name).node; }

void ContentReader::Finish() {
  if (problems_) ReportUnread(levels_.front());
}

// ---- levels

void ContentReader::Enter(Level::Form form, const ContentNode* node) {
  Level& level = levels_.emplace_back();
  level.form = form;
  level.firstMark = marks_.size();
  level.firstName = names_.size();
  SetNode(level, node);
}

void ContentReader::SetNode(Level& level, const ContentNode* node) {
  level.node = node;
  level.next = 0;
  marks_.resize(level.firstMark);
  if (node) marks_.resize(level.firstMark + node->children.size());
}

void ContentReader::Leave() {
  const Level& level = levels_.back();
  marks_.resize(level.firstMark);
  names_.resize(level.firstName);
  levels_.pop_back();
}

bool ContentReader::Open(const char* name) {
  const bool inPairs = levels_.back().form == Level::Form::Pairs;
  const Found found = Get(name);
  if (found) {
    Enter(inPairs ? Level::Form::Pair : Level::Form::Record, found.node);
    return true;
  }
  const bool isGroup = name && parts_ && parts_->EnterGroup(name);
  if (!isGroup && !(parts_ && problems_)) return false;
  Enter(Level::Form::Missing, nullptr);  // its parts are found inside the group, or reported as missing
  levels_.back().isGroup = isGroup;
  return true;
}

void ContentReader::Close() {
  const Level& level = levels_.back();
  if (problems_) ReportUnread(level);
  if (level.isGroup) parts_->LeaveGroup();
  Leave();
}

bool ContentReader::OpenList(const char* name, int32_t& count, Elements elements) {
  const Found found = Get(name);
  if (!found) {
    if (elements.of != Elements::Of::Parts || !parts_ || !name) return false;
    std::string mistake;
    inside_ = parts_->FindInside(name, elements.type, mistake);
    if (!mistake.empty()) Report(*levels_.front().node, std::string(name) + ": " + mistake);
    count = static_cast<int32_t>(inside_.size());
    Enter(Level::Form::Parts, nullptr);
    return true;
  }
  const ContentNode& node = *found.node;
  if (node.IsWord()) {
    if (elements.of == Elements::Of::Assets && node.word.ends_with('/')) {
      folder_ = store_.InFolder(node.word, elements.type);
      if (folder_.empty()) Report(node, "nothing that fits is in " + node.word);
      count = static_cast<int32_t>(folder_.size());
      Enter(Level::Form::Folder, nullptr);
      return true;
    }
    const ContentNode* held = store_.HeldBy(node.word);
    if (!held) {
      Report(node, "a list is expected, not " + Quoted(node));
      return false;
    }
    Enter(held->IsList() ? Level::Form::List : Level::Form::Pairs, held);
  } else {
    Enter(node.IsList() ? Level::Form::List : Level::Form::Pairs, &node);
  }
  count = static_cast<int32_t>(levels_.back().node->children.size());
  return true;
}

// ---- finding what is written

ContentReader::Found ContentReader::Get(const char* name) {
  const Meaning meaning = std::exchange(meaning_, Meaning::Plain);
  Level& level = levels_.back();
  switch (level.form) {
    case Level::Form::Record: return GetField(name, meaning);
    case Level::Form::List:
    case Level::Form::Pairs: return {&level.node->children[level.next++], meaning};
    case Level::Form::Pair:
      if (level.next == 0 && meaning == Meaning::Id) {  // "id: {fields}": the other fields stand behind the colon
        level.form = Level::Form::Record;
        return {.node = level.node, .meaning = meaning, .isKey = true};
      }
      level.taken = true;
      if (level.next > 1) return {nullptr, meaning};
      return {.node = level.node, .meaning = meaning, .isKey = level.next++ == 0};
    default: return {nullptr, meaning};
  }
}

ContentReader::Found ContentReader::GetField(const char* name, Meaning meaning) {
  Level& level = levels_.back();
  const ContentNode& node = *level.node;
  if (problems_) names_.push_back(name);
  if (!node.IsFields() || (meaning == Meaning::Main && HoldsLevels(node))) {
    if (meaning != Meaning::Main || level.taken) return {nullptr, meaning};
    level.taken = true;
    return {.node = &node, .meaning = meaning, .isWhole = true};
  }
  const auto find = [&](std::string_view wanted) -> const ContentNode* {
    const size_t count = node.children.size();
    for (size_t i = 0; i < count; ++i) {  // mostly in the order of the class
      const size_t at = level.next + i < count ? level.next + i : level.next + i - count;
      if (node.children[at].Name() != wanted) continue;
      marks_[level.firstMark + at] = 1;
      level.next = at + 1 < count ? at + 1 : 0;
      return &node.children[at];
    }
    return nullptr;
  };
  const ContentNode* found = find(name);
  if (meaning == Meaning::Main) {  // the nearer of the two: a value alone, or one with its name
    const ContentNode* alone = find("");
    if (alone && (!found || alone->inherited < found->inherited)) found = alone;
  }
  if (meaning == Meaning::Id && found && found->inherited) found = nullptr;
  return {found, meaning};
}

ContentReader::Item ContentReader::TakeApart(const ContentNode& node, const Level& where) const {
  if (where.form != Level::Form::List) return {node.Kind(), &node};
  const std::optional<ContentItem> item = ItemOf(node);
  if (!item || (node.IsWord() && !IsClassName(item->kind))) return {{}, &node};
  if (!IsClassName(item->kind) && !store_.Has(item->kind)) return {{}, &node};
  return {item->kind, item->value};
}

// ---- forms of their own

const std::string* ContentReader::Word() {
  Level& level = levels_.back();
  if (level.form != Level::Form::Record || !level.node->IsWord()) return nullptr;
  level.taken = true;
  return &level.node->word;
}

const std::string* ContentReader::KindWord() {
  Level& level = levels_.back();
  if (level.form != Level::Form::Record) return nullptr;
  const Item item = levels_.size() > 1 ? TakeApart(*level.node, levels_.end()[-2]) : Item{};
  if (item.kind.empty()) return nullptr;
  kind_ = item.kind;
  if (item.value != level.node) SetNode(level, item.value ? item.value : &kNothing);
  return &kind_;
}

const ContentNode* ContentReader::Written() {
  Level& level = levels_.back();
  if (level.form != Level::Form::Record) return nullptr;
  level.taken = true;
  return level.node;
}

std::vector<const ContentNode*> ContentReader::OtherFields() {
  Level& level = levels_.back();
  std::vector<const ContentNode*> others;
  if (level.form != Level::Form::Record || !level.node->IsFields()) return others;
  for (size_t i = 0; i < level.node->children.size(); ++i) {
    const ContentNode& field = level.node->children[i];
    if (marks_[level.firstMark + i] || (levels_.size() == 1 && IsHeading(field))) continue;
    marks_[level.firstMark + i] = 1;
    others.push_back(&field);
  }
  return others;
}

void ContentReader::Words(const std::string& english) {
  const ContentNode* node = levels_.back().node;
  if (problems_ && node) store_.AddWords(english, {node->file, node->line});
}

// ---- values

const std::string* ContentReader::GetWord(const Found& found, const char* expected) {
  if (!found) return nullptr;
  if (found.isKey) {
    key_ = found.node->Name();
    return &key_;
  }
  if (IsPairForList(found)) return nullptr;
  if (found.node->IsWord()) return &found.node->word;
  Report(*found.node, std::string(expected) + " is expected, not " + Quoted(*found.node));
  return nullptr;
}

// "{Stun: 2}" where "- Stun: 2" is meant.
bool ContentReader::IsPairForList(const Found& found) {
  if (levels_.back().form != Level::Form::Pairs) return false;
  Report(*found.node, "a list is expected: begin each line with a dash");
  return true;
}

template <class T>
void ContentReader::ReadNumber(const char* name, T& v, const char* expected) {
  const Found found = Get(name);
  const std::string* word = GetWord(found, expected);
  if (!word) return;
  const std::optional<T> number = ParseNumber<T>(*word);
  if (!number) return Report(*found.node, std::string(expected) + " is expected, not '" + *word + "'");
  v = *number;
  if constexpr (std::is_same_v<T, int32_t>) {
    if (!found.isKey || levels_.size() < 2) return;
    int64_t& last = levels_.end()[-2].lastKey;
    if (v <= last) Report(*found.node, "levels must rise");
    last = v;
  }
}

void ContentReader::Value(const char* name, uint8_t& v) { ReadNumber(name, v, "a whole number"); }
void ContentReader::Value(const char* name, int32_t& v) { ReadNumber(name, v, "a whole number"); }
void ContentReader::Value(const char* name, int64_t& v) { ReadNumber(name, v, "a whole number"); }
void ContentReader::Value(const char* name, uint64_t& v) { ReadNumber(name, v, "a whole number"); }
void ContentReader::Value(const char* name, float& v) { ReadNumber(name, v, "a number"); }
void ContentReader::Value(const char* name, double& v) { ReadNumber(name, v, "a number"); }

void ContentReader::Value(const char* name, bool& v) {
  const Found found = Get(name);
  const std::string* word = GetWord(found, "true or false");
  if (!word) return;
  if (*word != "true" && *word != "false") return Report(*found.node, "true or false is expected, not '" + *word + "'");
  v = *word == "true";
}

void ContentReader::Value(const char* name, std::string& v) {
  const Found found = Get(name);
  if (const std::string* word = GetWord(found, "a word")) {
    v = *word;
  } else if (!found && found.meaning == Meaning::Id && levels_.size() == 1) {
    v = name_;
  }
}

void ContentReader::Value(const char* name, std::optional<std::string>& v) {
  if (const std::string* word = GetWord(Get(name), "a word")) v = *word;
}

void ContentReader::Value(const char* name, DateTime& v) {
  const Found found = Get(name);
  const std::string* word = GetWord(found, "a date");
  if (!word) return;
  int year = 0, month = 0, day = 0, end = 0;
  const bool isDate = std::sscanf(word->c_str(), "%4d-%2d-%2d%n", &year, &month, &day, &end) == 3 &&
                      static_cast<size_t>(end) == word->size() && DateTime::IsDate(year, month, day);
  if (!isDate) return Report(*found.node, "a date as in 2024-12-31 is expected, not '" + *word + "'");
  v = DateTime::FromDate(year, month, day, DateTime::Kind::Utc);
}

void ContentReader::Value(const char* name, Color& v) {
  const Found found = Get(name);
  const std::string* word = GetWord(found, "a colour");
  if (!word) return;
  if (const Color* color = store_.FindColor(*word)) {
    v = *color;
  } else {
    Report(*found.node, "'" + *word + "' is no colour" + DidYouMean(*word, store_.ColorNames()));
  }
}

void ContentReader::Enum(const char* name, int32_t& v, EnumNames names) {
  if (names.count == 0) return ReadNumber(name, v, "a whole number");
  const Found found = Get(name);
  const std::string* word = GetWord(found, "a word");
  if (!word) return;
  if (const std::optional<int32_t> value = names.Find(*word)) {
    v = *value;
  } else {
    const std::vector<std::string_view> all(names.names, names.names + names.count);
    Report(*found.node, "'" + *word + "' is none of these" + ListOf(all) + DidYouMean(*word, all));
  }
}

// ---- kinds and references

const Kind* ContentReader::PickKind(Kinds kinds, const std::type_info*) {
  Level& level = levels_.back();
  if (level.form == Level::Form::Pair) Report(*level.node, "a list is expected: begin each line with a dash");
  if (level.form != Level::Form::Record) return nullptr;
  const ContentNode& node = *level.node;
  const Level& where = levels_.end()[-2];
  Item item = TakeApart(node, where);
  if (item.kind.empty() && node.IsWord()) item = {node.word, nullptr};  // a kind without fields
  std::vector<std::string_view> names;
  for (const Kind& kind : kinds) {
    names.push_back(kind.name);
    if (item.kind != kind.name && !(item.kind.empty() && kinds.count == 1)) continue;
    if (item.value != &node) SetNode(level, item.value ? item.value : &kNothing);
    return &kind;
  }
  level.taken = true;
  if (item.kind.empty()) {
    Report(node, "say which kind" + ListOf(names));
  } else if (store_.knowsAll_) {
    Report(node, std::string(item.kind) + " does not fit here" + DidYouMean(item.kind, names));
  }
  return nullptr;
}

void ContentReader::Reference(const char* name, const Asset*& asset, TypeId type) {
  Level& level = levels_.back();
  if (level.form == Level::Form::Folder) {
    asset = folder_[level.next++];
    return;
  }
  const bool isFile = type == TypeIdOf<Picture>() || type == TypeIdOf<Sound>();
  const Found found = Get(name);
  if (!found) {
    if (IsWritten() && !isFile && !asset && found.meaning != Meaning::Optional) ReportMissing(name, "is missing");
    return;
  }
  if (IsPairForList(found)) return;
  const ContentNode& node = *found.node;
  Item item = found.isWhole ? Item{{}, &node} : TakeApart(node, level);
  if (item.kind.empty() && node.IsWord() && !isFile && IsClassName(node.word)) item = {node.word, nullptr};
  std::string mistake;
  if (item.kind.empty() && node.IsWord()) {
    asset = store_.Refer(node.word, type, mistake);
  } else {
    asset = store_.MakeInPlace(node, item.kind, item.value, type, *this, mistake);
  }
  if (!mistake.empty()) Report(node, mistake);
}

void ContentReader::TemplateReference(const char* name, const Asset*& asset, TypeId component) {
  const Level& level = levels_.back();
  const Found found = Get(name);
  if (!found) {
    if (IsWritten() && !asset && found.meaning != Meaning::Optional) ReportMissing(name, "is missing");
    return;
  }
  if (IsPairForList(found)) return;
  const ContentNode& node = *found.node;
  const Item item = found.isWhole ? Item{{}, &node} : TakeApart(node, level);
  std::string mistake;
  if (item.kind.empty() && node.IsWord()) {
    asset = store_.ReferToTemplate(node.word, component, mistake);
  } else {
    asset = store_.MakeTemplateInPlace(node, item.kind, item.value, component, *this, mistake);
  }
  if (!mistake.empty()) Report(node, mistake);
}

// ---- parts

void ContentReader::Wire(const char* name, PartLink& part, TypeId type) {
  Level& level = levels_.back();
  if (level.form == Level::Form::Parts) {
    part = inside_[level.next++];
    return;
  }
  const Found found = Get(name);
  if (!parts_) return;
  const std::string* written = GetWord(found, "the name of a part");
  if (found && !written) return;
  const std::string_view wanted = written ? std::string_view(*written) : name;
  std::string mistake;
  part = parts_->Find(wanted, found.node, type, mistake);
  if (part.component || !problems_) return;
  if (found || !mistake.empty()) {
    if (mistake.empty()) mistake = "no part is called " + *written + DidYouMean(*written, parts_->Names());
    return found ? Report(*found.node, mistake) : ReportMissing(name, mistake);
  }
  const bool mayBeMissing = found.meaning == Meaning::Optional;
  const std::string near = DidYouMean(wanted, parts_->Names(), mayBeMissing ? 1 : 0);
  if (!mayBeMissing || !near.empty()) ReportMissing(name, "no part has this name" + near);
}

// ---- mistakes

void ContentReader::Mistake(const std::string& what) {
  if (levels_.back().node) Report(*levels_.back().node, what);
}

void ContentReader::Report(const ContentNode& at, const std::string& what) {
  if (problems_) problems_->AddAt(at, FieldOf(at), what);
}

std::string_view ContentReader::FieldOf(const ContentNode& at) const {
  std::string_view field = at.Name();
  for (auto level = levels_.rbegin(); level != levels_.rend() && field.empty(); ++level) {
    if (level->node) field = level->node->Name();
  }
  return field;
}

void ContentReader::ReportMissing(const char* name, const std::string& what) {
  if (!problems_ || !name || mayLack_) return;
  for (auto level = levels_.rbegin(); level != levels_.rend(); ++level) {
    if (level->node) return problems_->AddAt(*level->node, name, what);
  }
}

void ContentReader::ReportUnread(const Level& level) {
  if (level.form != Level::Form::Record || level.taken) return;
  const std::vector<std::string_view> asked(names_.begin() + static_cast<ptrdiff_t>(level.firstName), names_.end());
  const auto reportAlone = [&](const ContentNode& node) {
    Report(node, Quoted(node) + " stands alone where fields are expected" + ListOf(asked));
  };
  if (!level.node->IsFields()) return reportAlone(*level.node);
  for (size_t i = 0; i < level.node->children.size(); ++i) {
    const ContentNode& field = level.node->children[i];
    if (marks_[level.firstMark + i] || (levels_.size() == 1 && IsHeading(field))) continue;
    if (field.key.empty()) {
      reportAlone(field);
    } else if (std::find(asked.begin(), asked.end(), field.Name()) != asked.end()) {
      Report(field, "stands here twice");
    } else {
      Report(field, "is not a field here" + DidYouMean(field.Name(), asked));
    }
  }
}

}  // namespace morvane::foundation
