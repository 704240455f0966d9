#pragma once
// One font file. Its letters live on the atlas like pictures, in every size in which they are shown. Another font
// may stand behind it for the letters that it lacks, and is opened when the first of them is asked for.
#include <glm/vec2.hpp>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/graphics/atlas.h"

namespace morvane::engine {

class Font {
 public:
  Font(Atlas& atlas, const std::string& path, std::string pathBehind = {});  // throws when `path` cannot be read
  ~Font();
  Font(const Font&) = delete;
  Font& operator=(const Font&) = delete;

  bool Has(char32_t letter);

  // ---- measures, for letters of size 1
  float Width(char32_t letter);                  // how far it leads to the next one
  float Kerning(char32_t left, char32_t right);  // by how much a pair stands apart (or closer, below 0)
  float CapitalHeight() const { return capitalHeight_; }

  // ---- pictures, in pixels
  struct Letter {
    Patch patch;
    glm::vec2 corner;  // seen from the pen on the base line
  };
  // Up to this size a letter without an outline can stand between two pixels: `quarters` of a pixel to the right.
  static constexpr int kFineSize = 24;
  Letter Get(char32_t letter, int size, int outline = 0, int quarters = 0);

 private:
  struct Kept {
    Atlas::Spot spot;
    glm::vec2 corner{0};
  };
  class MappedFile;
  class Face;                     // the font in one size, perhaps stretched to the side
  Font* Behind(char32_t letter);  // null when the letter is its own, or nobody stands behind
  std::unique_ptr<Face> Open(int size, int stretch = 1) const;
  int Measure(const std::u32string& text) const;
  void Paint(Kept& kept, char32_t letter, int size, int outline, int quarters);

  Atlas& atlas_;
  std::unique_ptr<MappedFile> file_;
  std::string pathBehind_;
  std::unique_ptr<Font> behind_;
  std::unique_ptr<Face> large_;  // measures without the rounding of small sizes
  float capitalHeight_ = 0;
  float digitWidth_ = 0;
  std::map<std::pair<int, int>, std::unique_ptr<Face>> sizes_;  // by size and stretch
  std::unordered_map<uint64_t, Kept> letters_;
  std::unordered_map<char32_t, float> widths_;
  std::unordered_map<uint64_t, float> kernings_;
};

}  // namespace morvane::engine
