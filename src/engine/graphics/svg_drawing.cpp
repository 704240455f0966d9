#include "engine/graphics/svg_drawing.h"

#include <algorithm>
#include <cstdio>

namespace morvane::engine {

static std::string_view Attribute(std::string_view tag, std::string_view name) {
  const std::string key = " " + std::string(name) + "=";
  const size_t at = tag.find(key);
  if (at == std::string_view::npos || at + key.size() >= tag.size()) return {};
  const size_t from = at + key.size() + 1;
  const size_t to = tag.find(tag[from - 1], from);
  return to == std::string_view::npos ? std::string_view() : tag.substr(from, to - from);
}

template <size_t N>
static bool ReadNumbers(std::string_view text, float (&numbers)[N]) {
  std::string plain(text);
  std::replace(plain.begin(), plain.end(), ',', ' ');
  const char* at = plain.c_str();
  for (float& number : numbers) {
    char* end = nullptr;
    number = std::strtof(at, &end);
    if (end == at) return false;
    at = end;
  }
  return true;
}

Drawing ReadDrawing(std::string_view svg) {
  struct Group {
    std::string_view tag;
    int joint;
  };
  Drawing drawing;
  std::vector<Group> open;
  for (size_t at = svg.find('<'); at != std::string_view::npos; at = svg.find('<', at + 1)) {
    if (svg.substr(at).starts_with("<!--")) {
      at = std::min(svg.find("-->", at), svg.size() - 1);
      continue;
    }
    const size_t end = svg.find('>', at);
    if (end == std::string_view::npos) break;
    const std::string_view tag = svg.substr(at, end + 1 - at);
    const std::string_view name = tag.substr(1, tag.find_first_of(" \t\r\n/>", 1) - 1);
    const int joint = open.empty() ? -1 : open.back().joint;

    if (tag.starts_with("</g>")) {
      if (!open.empty()) open.pop_back();
    } else if (tag[1] == '/' || tag[1] == '?' || tag[1] == '!') {
      continue;
    } else if (name == "svg") {
      float view[4];
      if (ReadNumbers(Attribute(tag, "viewBox"), view)) drawing.size = {view[2], view[3]};
      drawing.isPanel = Attribute(tag, "data-stretch") == "thirds";
    } else if (name == "defs") {
      const size_t close = svg.find("</defs>", at);
      if (close == std::string_view::npos) continue;
      drawing.definitions += svg.substr(at, close + 7 - at);
      at = close;
    } else if (name == "g") {
      if (tag.ends_with("/>")) continue;
      float place[2];
      if (ReadNumbers(Attribute(tag, "data-joint"), place)) {
        drawing.joints.push_back({std::string(Attribute(tag, "id")), {place[0], place[1]}, joint});
        open.push_back({tag, static_cast<int>(drawing.joints.size()) - 1});
      } else {
        open.push_back({tag, joint});
      }
    } else {
      // Each shape brings the groups that it stands in, which give it colours, lines and transforms.
      if (drawing.pieces.empty() || drawing.pieces.back().joint != joint) drawing.pieces.push_back({joint, {}});
      std::string& shapes = drawing.pieces.back().shapes;
      for (const Group& group : open) shapes += group.tag;
      shapes += tag.substr(0, tag.size() - (tag.ends_with("/>") ? 2 : 1));
      shapes += "/>";
      for (size_t i = 0; i < open.size(); ++i) shapes += "</g>";
    }
  }
  return drawing;
}

std::vector<std::string> MistakesInDrawing(std::string_view svg) {
  static constexpr std::string_view kDrawn[] = {
      "svg",  "g",        "defs",    "path", "rect",           "circle",        "ellipse",
      "line", "polyline", "polygon", "stop", "linearGradient", "radialGradient"};
  static constexpr int kMostDashes = 8;
  std::vector<std::string> mistakes;
  if (ReadDrawing(svg).size.x <= 0) mistakes.push_back("a viewBox is missing");
  for (size_t at = svg.find('<'); at != std::string_view::npos; at = svg.find('<', at + 1)) {
    const std::string_view tag = svg.substr(at, svg.find('>', at) + 1 - at);
    if (tag.size() < 2 || tag[1] == '/' || tag[1] == '?' || tag[1] == '!') continue;
    const std::string name(tag.substr(1, tag.find_first_of(" \t\r\n/>", 1) - 1));
    if (std::ranges::find(kDrawn, name) == std::end(kDrawn)) mistakes.push_back("<" + name + "> is not drawn");
    for (const char* attribute : {"filter", "mask", "clip-path", "class"}) {
      if (!Attribute(tag, attribute).empty()) mistakes.push_back(std::string(attribute) + " is not drawn");
    }
    const std::string_view dashes = Attribute(tag, "stroke-dasharray");
    if (std::ranges::count_if(dashes, [](char c) { return c == ' ' || c == ','; }) >= kMostDashes) {
      mistakes.push_back("of the dashes " + std::string(dashes) + " only eight numbers count");
    }
    if (!name.ends_with("Gradient") || Attribute(tag, "gradientUnits") == "userSpaceOnUse") continue;
    for (const char* end : {"x1", "y1", "x2", "y2", "cx", "cy", "r"}) {
      const std::string_view place = Attribute(tag, end);
      if (!place.empty() && place != "0" && !place.ends_with('%')) {
        mistakes.push_back(std::string(end) + " of a gradient is written in percent, not " + std::string(place));
      }
    }
  }
  return mistakes;
}

std::string Drawing::Show(int piece, const Rect& part, glm::ivec2 pixels) const {
  char head[200];
  std::snprintf(head, sizeof head,
                "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"%d\" height=\"%d\" viewBox=\"%g %g %g %g\" "
                "preserveAspectRatio=\"none\">",
                pixels.x, pixels.y, part.x, part.y, part.width, part.height);
  std::string svg = head + definitions;
  for (size_t i = 0; i < pieces.size(); ++i) {
    if (piece == kAllPieces || piece == static_cast<int>(i)) svg += pieces[i].shapes;
  }
  return svg + "</svg>";
}

}  // namespace morvane::engine
