#include "sheets.h"

#include <fmt/core.h>

#include <algorithm>
#include <filesystem>

namespace morvane::app {

static constexpr int kWidth = 540, kGap = 8;  // in points

std::string PictureSheet(const std::string& folder, int height, bool inBlack) {
  std::vector<std::string> names;
  for (const auto& file : std::filesystem::recursive_directory_iterator("content/pictures/" + folder)) {
    if (file.is_regular_file()) names.push_back(file.path().stem());
  }
  std::ranges::sort(names);

  const size_t columns = std::max(1, (kWidth - kGap) / (height + kGap));
  std::string sheet = fmt::format(
      "class: Image\ncolor: {}\nlayout: grid\ncolumns: {}\ngap: {}\npad: {}\nwidth: fill\nheight: fill\nparts:\n",
      inBlack ? "paper" : "card", columns, kGap, kGap);
  for (size_t i = 0; i < names.size(); ++i) {
    std::printf("%s%s", names[i].c_str(), (i + 1) % columns == 0 || i + 1 == names.size() ? "\n" : "  ");
    sheet += fmt::format("- Image: {{sprite: {}, size: {}{}}}\n", names[i], height, inBlack ? ", color: outline" : "");
  }
  return sheet;
}

std::string MoveSheet(std::string_view figure, int moves, float room) {
  const float across = 2.6f * room, down = 3.2f * room, width = across * kMoments;
  std::string sheet = fmt::format("class: Place\nparts:\n- Camera: {{orthographicSize: {}, at: [{}, {}, -20]}}\n",
                                  width * 16 / 9 / 2, (width - across) / 2, down * (1 - moves / 2.f));
  for (int move = 0; move < moves; ++move) {
    for (int moment = 0; moment < kMoments; ++moment) {
      sheet += fmt::format("- {}: {{at: [{}, {}, 0]}}\n", figure, across * moment, -down * move);
    }
  }
  return sheet;
}

}  // namespace morvane::app
