#pragma once
// All mistakes of the content in one list, each with its place:
//
//   heroes/rogue.yaml:4: helth: is not a field here; did you mean health?
//
// A configuration class says what the rules rely on in its `Check`:
//
//   void WispConfig::Check(Problems& problems) const {
//     if (maxLevel <= 0) problems.Add("maxLevel", "must be above 0");
//   }
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

struct ContentNode;

class Problems {
 public:
  void Add(std::string what);                          // about the whole asset
  void Add(std::string_view field, std::string what);  // at that field's line, if it is written
  void AddAt(const ContentNode& place, std::string_view field, std::string what);
  void AddAt(std::string_view file, int line, std::string_view field, std::string what);

  // Whose `Check` runs next.
  void SetPlace(const ContentNode* fields) { place_ = fields; }

  bool Empty() const { return found_.empty(); }
  std::vector<std::string> Lines() const;  // by file and line, each once
  // Told of each mistake at once. The game logs it, and goes on without what is broken.
  std::function<void(const std::string& line)> listener;

 private:
  struct Found {
    std::string file;
    int line;
    std::string text;
    auto operator<=>(const Found&) const = default;
    std::string Line() const { return file + ":" + std::to_string(line) + ": " + text; }
  };
  std::vector<Found> found_;
  const ContentNode* place_ = nullptr;
};

// For `Check`: a web address that the player can open.
void CheckLink(Problems& problems, const std::string& field, std::string_view link);

// "; did you mean health?", or nothing when no name is near. `slips` is how many letters may be wrong; 0 allows more of
// them in longer words.
std::string DidYouMean(std::string_view word, const std::vector<std::string_view>& names, size_t slips = 0);

}  // namespace morvane::foundation
