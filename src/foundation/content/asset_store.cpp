#include "foundation/content/asset_store.h"

#include <algorithm>
#include <fstream>
#include <utility>

#include "foundation/base/log.h"
#include "foundation/content/content_reader.h"

namespace morvane::foundation {

namespace {

constexpr int kDeepest = 32;  // of bases, and of what is written in place inside one another

bool IsOnlyABase(std::string_view name) { return name.starts_with('_'); }

// "_enemy", "dungeon_01"
bool IsFileName(std::string_view name) {
  if (IsOnlyABase(name)) name.remove_prefix(1);
  return !name.empty() && name[0] != '_' && std::all_of(name.begin(), name.end(), [](char c) {
    return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_';
  });
}

std::string Article(std::string_view name) {
  return (std::string_view("AEIOU").find(name[0]) == std::string_view::npos ? "a " : "an ") + std::string(name);
}

// The fields of what a key or a dash introduces. A value that stands alone goes under an empty key.
ContentNode FieldsOf(const ContentNode& at, const ContentNode* value) {
  ContentNode fields;
  const bool isAlone = value && (!value->IsFields() || HoldsLevels(*value));
  if (isAlone) {
    fields.children.push_back(*value);
    fields.children[0].SetKey({});
  } else if (value) {
    fields.children = value->children;
  }
  fields.form = ContentNode::Form::Fields;
  fields.file = at.file;
  fields.line = at.line;
  return fields;
}

void AddHeading(ContentNode& fields, std::string_view kind) {
  fields.AddField(IsClassName(kind) ? "class" : "base", std::string(kind));
}

std::optional<Color> ParseColor(const ContentNode& field) {
  const std::string& hex = field.word;
  if (!field.IsWord() || (hex.size() != 6 && hex.size() != 8)) return {};
  uint8_t bytes[4] = {0, 0, 0, 255};
  for (size_t i = 0; i < hex.size(); ++i) {
    const char c = hex[i];
    const bool isDigit = c >= '0' && c <= '9';
    if (!isDigit && !(c >= 'a' && c <= 'f')) return {};
    const auto digit = static_cast<uint8_t>(isDigit ? c - '0' : c - 'a' + 10);
    bytes[i / 2] = static_cast<uint8_t>(i % 2 ? bytes[i / 2] * 16 + digit : digit);
  }
  return Color{bytes[0], bytes[1], bytes[2], bytes[3]};
}

}  // namespace

bool AssetClass::Is(TypeId type) const {
  return type == TypeIdOf<Asset>() || std::find(types.begin(), types.end(), type) != types.end();
}

AssetStore::AssetStore() = default;
AssetStore::~AssetStore() = default;

// ---- files

void AssetStore::AddClasses(AssetClasses table) {
  for (const AssetClass& assetClass : table) classes_.emplace(assetClass.name, &assetClass);
}

void AssetStore::AddFolder(const std::filesystem::path& folder) {
  std::vector<std::string> paths;
  std::error_code error;
  for (std::filesystem::recursive_directory_iterator file(folder, error), end; !error && file != end;
       file.increment(error)) {
    if (file->is_regular_file()) paths.push_back(file->path().lexically_relative(folder).generic_string());
  }
  if (error) problems.AddAt(folder.generic_string(), 0, {}, error.message());
  std::sort(paths.begin(), paths.end());  // the same order everywhere
  root_ = (folder / "").generic_string();
  for (const std::string& path : paths) {
    std::string text;
    if (path.ends_with(".yaml")) {
      std::ifstream file(folder / path, std::ios::binary | std::ios::ate);
      text.resize(file ? static_cast<size_t>(file.tellg()) : 0);
      file.seekg(0).read(text.data(), static_cast<std::streamsize>(text.size()));
    }
    AddFile(path, text);
  }
  root_.clear();
}

void AssetStore::AddFile(std::string_view path, std::string_view text) {
  const std::string_view file = files_.emplace_back(path);
  const size_t folderEnd = file.rfind('/') + 1;  // 0 when there is none
  const size_t dot = std::min(file.rfind('.'), file.size());
  if (dot < folderEnd) return;
  const std::string name(file.substr(folderEnd, dot - folderEnd));
  const std::string_view ending = file.substr(dot);

  const auto addTo = [&](auto& files) {
    const auto [added, isNew] = files.try_emplace(name);
    if (!isNew) problems.AddAt(file, 0, {}, name + " is also " + added->second.path.substr(root_.size()));
    added->second.name = name;
    added->second.path = root_ + std::string(file);  // the whole path, for whoever opens it
  };
  const bool isPicture = ending == ".svg" || ending == ".png";
  const bool isSound = ending == ".ogg" || ending == ".wav";
  if (!isPicture && !isSound && ending != ".yaml") return;
  if (!IsFileName(name)) problems.AddAt(file, 0, {}, "a name holds small letters, digits and _ only");
  if (isPicture) return addTo(pictures_);
  if (isSound) return addTo(sounds_);

  if (file.starts_with("texts/")) {
    return translations_[std::string(file.substr(6, file.find('/', 6) - 6))].push_back({file, std::string(text)});
  }

  std::optional<ContentNode> read = ParseContent(file, text, problems);
  if (!read) {
    entries_.try_emplace(name);  // so that references to it are no further mistakes
  } else {
    AddAssets(name, std::move(*read));
  }
}

// Several assets in one file: what stands above them holds for all.
void AssetStore::AddAssets(std::string_view name, ContentNode file) {
  const ContentNode* list = file.Find("assets");
  if (!list) return AddAsset(name, Keep(std::move(file)));
  const ContentNode many = *list;
  file.children.erase(file.children.begin() + (list - file.children.data()));
  if (!many.IsFields()) return problems.AddAt(many, "assets", "names with their fields are expected");
  for (const ContentNode& one : many.children) {
    if (!IsFileName(one.Name())) problems.AddAt(one, one.Name(), "a name holds small letters, digits and _ only");
    ContentNode own = FieldsOf(one, &one);
    if (!one.Kind().empty()) AddHeading(own, one.Kind());
    AddAsset(one.Name(), Keep(StartFrom(file, own)));
  }
}

void AssetStore::AddAsset(std::string_view name, const ContentNode& own) {
  const auto [added, isNew] = entries_.try_emplace(std::string(name));
  if (isNew) {
    added->second.own = &own;
  } else if (const ContentNode* other = added->second.own) {
    problems.AddAt(own, {}, std::string(name) + " is also in " + std::string(other->file));
  }
}

const ContentNode& AssetStore::Keep(ContentNode tree) { return kept_.emplace_back(std::move(tree)); }

// ---- first every asset, then the fields

void AssetStore::Read() {
  std::vector<std::pair<std::string_view, Entry*>> made;
  for (auto& [name, entry] : entries_) {
    if (!entry.asset && Make(name, entry)) made.emplace_back(name, &entry);
  }
  for (const auto& [name, entry] : made) ReadFields(name, WholeOf(*entry), *entry->asset, nullptr);
}

// True for an asset whose fields are to be read.
bool AssetStore::Make(const std::string& name, Entry& entry) {
  const ContentNode* heading = entry.own ? HeadingOf(entry) : nullptr;
  if (!heading) return false;
  const std::string& className = heading->word;
  if (className == "Colors") {
    ReadColors(*entry.own);
    return false;
  }
  if (const AssetClass* assetClass = FindClass(className)) {
    if (!assetClass->make) {
      problems.AddAt(*heading, "class", className + " says too little: name one of its kinds");
      return false;
    }
    entry.assetClass = assetClass;
    entry.asset = assetClass->make();
    entry.asset->name = name;
    return true;
  }
  if (knowsAll_ && !(templateClasses_ && templateClasses_->Has(className))) {
    std::vector<std::string_view> names =
        templateClasses_ ? templateClasses_->Names() : std::vector<std::string_view>();
    for (const auto& known : classes_) names.push_back(known.first);
    problems.AddAt(*heading, "class", "there is no class " + className + DidYouMean(className, names));
    return false;
  }
  entry.asset = MakeTemplate(name, *entry.own);
  return false;
}

std::unique_ptr<Asset> AssetStore::MakeTemplate(std::string name, const ContentNode& content) {
  auto made = std::make_unique<Template>();
  made->name = std::move(name);
  made->content = &content;
  templates_.push_back(made.get());
  return made;
}

// The `class` of an asset or of the nearest one that it starts from.
const ContentNode* AssetStore::HeadingOf(const Entry& entry) {
  const Entry* at = &entry;
  for (int i = 0; i < kDeepest; ++i) {
    if (const ContentNode* heading = at->own->Find("class")) return heading;
    const ContentNode* base = at->own->Find("base");
    if (!base) {
      problems.AddAt(*at->own, {}, "neither class nor base is given");
      return nullptr;
    }
    const auto found = entries_.find(base->word);
    if (found == entries_.end()) {
      problems.AddAt(*base, "base", "there is no " + base->word + DidYouMean(base->word, Names(nullptr)));
      return nullptr;
    }
    at = &found->second;
    if (!at->own) return nullptr;
  }
  problems.AddAt(*entry.own, "base", "starts from itself in a circle");
  return nullptr;
}

const ContentNode& AssetStore::WholeOf(Entry& entry) {
  const ContentNode* base = entry.own->Find("base");
  if (entry.isStarting) problems.AddAt(*base, "base", "starts from itself in a circle");
  if (entry.whole) return *entry.whole;
  entry.whole = entry.own;
  if (!base) return *entry.whole;
  entry.isStarting = true;
  const auto found = entries_.find(base->word);
  if (found == entries_.end()) {
    problems.AddAt(*base, "base", "there is no " + base->word + DidYouMean(base->word, Names(nullptr)));
  } else if (found->second.assetClass) {
    entry.whole = &Keep(StartFrom(WholeOf(found->second), *entry.own));
  }
  entry.isStarting = false;
  return *entry.whole;
}

void AssetStore::ReadFields(std::string_view name, const ContentNode& fields, Asset& asset,
                            const ContentReader* outer) {
  ContentReader reader(*this, fields, name, nullptr, outer ? outer->problems_ : &problems);
  reader.mayLack_ = IsOnlyABase(name);
  reader.depth_ = outer ? outer->depth_ + 1 : 0;
  asset.Serialize(reader);
  reader.Finish();
}

void AssetStore::ReadColors(const ContentNode& fields) {
  for (const ContentNode& field : fields.children) {
    if (field.key == "class") continue;
    if (const std::optional<Color> color = ParseColor(field)) {
      colors_.try_emplace(field.key, *color);
    } else {
      problems.AddAt(field, field.key, "a colour as in f2a33a is expected");
    }
  }
}

void AssetStore::Check() {
  const auto check = [this](const Asset& asset, const ContentNode& fields) {
    problems.SetPlace(&fields);
    asset.Check(problems);
  };
  for (const auto& [name, entry] : entries_) {
    if (entry.assetClass && !IsOnlyABase(name)) check(*entry.asset, *entry.whole);
  }
  for (const auto& [at, made] : inPlace_) {
    if (!IsOnlyABase(made.asset->name)) check(*made.asset, *made.fields);
  }
  problems.SetPlace(nullptr);
}

void AssetStore::CheckUse() {
  // Small pictures also stand in texts: "<sprite=cash> 320".
  constexpr std::string_view kInText = "<sprite=";
  for (const auto& [words, place] : words_) {
    for (size_t at = words.find(kInText); at != words.npos; at = words.find(kInText, at + 1)) {
      const size_t from = at + kInText.size();
      if (const Picture* picture = FindPicture(words.substr(from, words.find('>', from) - from))) used_.insert(picture);
    }
  }
  const auto check = [this](const auto& files) {
    for (const auto& [name, file] : files) {
      if (!used_.contains(&file)) problems.AddAt(file.path, 0, {}, "nobody uses it");
    }
  };
  check(pictures_);
  check(sounds_);
}

// ---- what there is

const AssetClass* AssetStore::FindClass(std::string_view name) const {
  const auto found = classes_.find(name);
  return found == classes_.end() ? nullptr : found->second;
}

const Asset* AssetStore::Find(std::string_view name, TypeId type) const {
  const auto found = entries_.find(name);
  if (found == entries_.end() || !found->second.assetClass || !found->second.assetClass->Is(type)) return nullptr;
  return found->second.asset.get();
}

const Template* AssetStore::FindTemplate(std::string_view name) const {
  const auto found = entries_.find(name);
  if (found == entries_.end() || found->second.assetClass) return nullptr;
  return static_cast<const Template*>(found->second.asset.get());
}

const Picture* AssetStore::FindPicture(std::string_view name) const {
  const auto found = pictures_.find(name);
  return found == pictures_.end() ? nullptr : &found->second;
}

const Sound* AssetStore::FindSound(std::string_view name) const {
  const auto found = sounds_.find(name);
  return found == sounds_.end() ? nullptr : &found->second;
}

const Color* AssetStore::FindColor(std::string_view name) const {
  const auto found = colors_.find(name);
  return found == colors_.end() ? nullptr : &found->second;
}

std::vector<const Asset*> AssetStore::InFolder(std::string_view folder, TypeId type) const {
  std::vector<const Asset*> all;
  for (const auto& [name, entry] : entries_) {
    if (!entry.assetClass || !entry.assetClass->Is(type) || IsOnlyABase(name)) continue;
    const std::string_view file = entry.own->file;
    const size_t at = file.find(folder);  // also a folder in a folder
    if (at == 0 || (at != std::string_view::npos && file[at - 1] == '/')) all.push_back(entry.asset.get());
  }
  return all;
}

std::vector<std::string_view> AssetStore::Names(TypeId type) const {
  std::vector<std::string_view> names;
  for (const auto& [name, entry] : entries_) {
    if (!type || (entry.assetClass && entry.assetClass->Is(type))) names.push_back(name);
  }
  return names;
}

// ---- references

const Asset* AssetStore::Refer(std::string_view name, TypeId type, std::string& mistake) {
  if (name == "none") return nullptr;
  const auto inFiles = [&](auto& files, const char* what) -> const Asset* {
    const auto found = files.find(name);
    if (found != files.end()) return *used_.insert(&found->second).first;
    if (!knowsAll_) {  // a test without pictures
      auto& unread = files[std::string(name)];
      unread.name = name;
      return &unread;
    }
    std::vector<std::string_view> names;
    for (const auto& file : files) names.push_back(file.first);
    mistake = "there is no " + std::string(what) + " " + std::string(name) + DidYouMean(name, names);
    return nullptr;
  };
  if (type == TypeIdOf<Picture>()) return inFiles(pictures_, "picture");
  if (type == TypeIdOf<Sound>()) return inFiles(sounds_, "sound");

  const auto found = entries_.find(name);
  if (found == entries_.end()) {
    mistake = "there is no " + std::string(name) + DidYouMean(name, Names(type));
    return nullptr;
  }
  const Entry& entry = found->second;
  if (!entry.asset) return nullptr;  // its file has a mistake of its own
  if (IsOnlyABase(name)) {
    mistake = std::string(name) + " is only there to start from";
  } else if (!entry.assetClass) {
    if (knowsAll_) mistake = std::string(name) + " is a template and does not fit here";
  } else if (!entry.assetClass->Is(type)) {
    mistake = std::string(name) + " is " + Article(entry.assetClass->name) + " and does not fit here";
  } else {
    return entry.asset.get();
  }
  return nullptr;
}

const Asset* AssetStore::ReferToTemplate(std::string_view name, TypeId component, std::string& mistake) {
  if (name == "none") return nullptr;
  const auto found = entries_.find(name);
  if (found == entries_.end() && !knowsAll_) {
    static const ContentNode nothing = {.form = ContentNode::Form::Fields};
    return (entries_[std::string(name)].asset = MakeTemplate(std::string(name), nothing)).get();
  }
  if (found == entries_.end()) {
    std::vector<std::string_view> names;
    for (const Template* known : templates_) names.push_back(known->name);
    mistake = "there is no template " + std::string(name) + DidYouMean(name, names);
    return nullptr;
  }
  const Entry& entry = found->second;
  if (!entry.asset) return nullptr;
  if (entry.assetClass) {
    mistake = std::string(name) + " is " + Article(entry.assetClass->name) + ", not a template";
    return nullptr;
  }
  if (knowsAll_ && templateClasses_ &&
      !templateClasses_->Carries(static_cast<const Template&>(*entry.asset), component)) {
    mistake = std::string(name) + " is of another class";
    return nullptr;
  }
  return entry.asset.get();
}

// The list that an asset is there to hold: its only field.
const ContentNode* AssetStore::HeldBy(std::string_view name) {
  const auto found = entries_.find(name);
  if (found == entries_.end() || !found->second.assetClass) return nullptr;
  const ContentNode* held = nullptr;
  for (const ContentNode& field : WholeOf(found->second).children) {
    if (field.key == "class" || field.key == "base") continue;
    if (held || field.IsWord()) return nullptr;
    held = &field;
  }
  return held;
}

std::vector<std::string_view> AssetStore::ColorNames() const {
  std::vector<std::string_view> names;
  for (const auto& color : colors_) names.push_back(color.first);
  return names;
}

// ---- what is written in place

const AssetClass* AssetStore::OnlyClass(TypeId type, std::string& mistake) const {
  std::vector<const AssetClass*> fitting;
  for (const auto& [name, known] : classes_) {
    if (!known->make || !known->Is(type)) continue;
    if (known->types[0] == type) return known;
    fitting.push_back(known);
  }
  if (fitting.size() == 1) return fitting[0];
  if (fitting.empty()) {
    if (knowsAll_) mistake = "the name of an asset is expected";
    return nullptr;
  }
  mistake = "say which kind";
  for (const AssetClass* one : fitting) mistake.append(one == fitting[0] ? ": " : ", ").append(one->name);
  return nullptr;
}

const Asset* AssetStore::MakeInPlace(const ContentNode& at, std::string_view kind, const ContentNode* value,
                                     TypeId type, const ContentReader& reader, std::string& mistake) {
  const auto known = inPlace_.find({&at, type});
  if (known != inPlace_.end()) return known->second.asset.get();  // a further copy of a template
  if (reader.depth_ > kDeepest) {
    mistake = "starts from itself in a circle";
    return nullptr;
  }
  ContentNode fields = FieldsOf(at, value);
  if (kind.empty()) {
    const ContentNode* said = fields.Find("class");
    if (!said) said = fields.Find("base");
    if (said) kind = said->word;
  }
  const AssetClass* made = kind.empty() ? OnlyClass(type, mistake) : FindClass(kind);
  if (!made && !kind.empty()) {
    const auto base = entries_.find(kind);
    if (base != entries_.end() && base->second.assetClass) {
      made = base->second.assetClass;
      fields = StartFrom(WholeOf(base->second), fields);
    } else if (base == entries_.end() && knowsAll_) {
      std::vector<std::string_view> names = Names(type);
      for (const auto& [className, assetClass] : classes_) {
        if (assetClass->Is(type)) names.push_back(className);
      }
      mistake = "there is no " + std::string(kind) + DidYouMean(kind, names);
    }
  }
  if (!made) return nullptr;
  if (!made->Is(type) || !made->make) {
    mistake = std::string(kind) + " does not fit here";
    return nullptr;
  }
  InPlace& place = inPlace_[{&at, type}];
  place.fields = &Keep(std::move(fields));
  place.asset = made->make();
  place.asset->name = NameInPlace(reader.NameInPlace(at));
  ReadFields(place.asset->name, *place.fields, *place.asset, &reader);
  return place.asset.get();
}

const Asset* AssetStore::MakeTemplateInPlace(const ContentNode& at, std::string_view kind, const ContentNode* value,
                                             TypeId component, const ContentReader& reader, std::string& mistake) {
  const auto known = inPlace_.find({&at, component});
  if (known != inPlace_.end()) return known->second.asset.get();
  ContentNode fields = FieldsOf(at, value);
  if (!kind.empty()) AddHeading(fields, kind);
  const ContentNode* base = fields.Find("base");
  if (!base && !fields.Find("class")) {
    mistake = "say what it starts from, as in  tutorial_panel screen: Welcome!";
    return nullptr;
  }
  if (base && !ReferToTemplate(base->word, component, mistake)) return nullptr;
  InPlace& place = inPlace_[{&at, component}];
  place.fields = &Keep(std::move(fields));
  place.asset = MakeTemplate(NameInPlace(reader.NameInPlace(at)), *place.fields);
  return place.asset.get();
}

// "drummer.specialAttack", and "drummer.effects#2" for the second of a list.
std::string AssetStore::NameInPlace(std::string name) {
  const int number = ++namesInPlace_[name];
  return number == 1 ? name : name + "#" + std::to_string(number);
}

}  // namespace morvane::foundation
