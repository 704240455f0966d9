#include "foundation/content/problems.h"

#include <algorithm>

#include "foundation/content/content_node.h"

namespace morvane::foundation {

void Problems::Add(std::string what) { Add({}, std::move(what)); }

void Problems::Add(std::string_view field, std::string what) {
  static const ContentNode nowhere;
  const ContentNode* written = place_ ? place_->Find(field) : nullptr;
  AddAt(written ? *written : place_ ? *place_ : nowhere, field, std::move(what));
}

void Problems::AddAt(const ContentNode& place, std::string_view field, std::string what) {
  AddAt(place.file, place.line, field, std::move(what));
}

void Problems::AddAt(std::string_view file, int line, std::string_view field, std::string what) {
  if (!field.empty()) what.insert(0, std::string(field) + ": ");
  Found found{std::string(file), line, std::move(what)};
  if (std::ranges::find(found_, found) != found_.end()) return;
  found_.push_back(std::move(found));
  if (listener) listener(found_.back().Line());
}

std::vector<std::string> Problems::Lines() const {
  std::vector<Found> sorted = found_;
  std::ranges::sort(sorted);
  std::vector<std::string> lines;
  for (const Found& found : sorted) lines.push_back(found.Line());
  return lines;
}

void CheckLink(Problems& problems, const std::string& field, std::string_view link) {
  if (link.empty()) problems.Add(field, "Link " + field + " is empty.");
  if (link.find(' ') != std::string_view::npos) problems.Add(field, "Link " + field + " contains spaces.");
}

namespace {

// How many letters to change, add, leave out or swap.
size_t Distance(std::string_view a, std::string_view b) {
  std::vector<size_t> before(b.size() + 1), last(b.size() + 1), row(b.size() + 1);
  for (size_t j = 0; j <= b.size(); ++j) last[j] = j;
  for (size_t i = 1; i <= a.size(); ++i) {
    row[0] = i;
    for (size_t j = 1; j <= b.size(); ++j) {
      row[j] = std::min({last[j] + 1, row[j - 1] + 1, last[j - 1] + (a[i - 1] != b[j - 1])});
      if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1]) row[j] = std::min(row[j], before[j - 2] + 1);
    }
    before.swap(last);
    last.swap(row);
  }
  return last[b.size()];
}

}  // namespace

std::string DidYouMean(std::string_view word, const std::vector<std::string_view>& names, size_t slips) {
  std::string_view nearest;
  size_t least = (slips ? slips : word.size() / 3 + 1) + 1;
  for (const std::string_view name : names) {
    if (name.empty() || name == word) continue;
    const size_t distance = Distance(word, name);
    if (distance >= least || distance >= name.size()) continue;
    least = distance;
    nearest = name;
  }
  return nearest.empty() ? "" : "; did you mean " + std::string(nearest) + "?";
}

}  // namespace morvane::foundation
