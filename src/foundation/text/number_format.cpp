#include "foundation/text/number_format.h"

#include <fmt/format.h>
#include <langinfo.h>
#include <locale.h>

#include <algorithm>
#include <array>
#include <limits>

#include "foundation/base/to_int.h"

namespace morvane::foundation {
namespace {

constexpr double kEpsilon = 0.000009;  // 2.3 is stored as a little less

struct Unit {
  double value;
  const char* suffix;
};
constexpr std::array<Unit, 21> kUnits = {{
    {1e3, "k"},   {1e6, "M"},   {1e9, "B"},   {1e12, "T"},  {1e15, "q"},  {1e18, "Q"},  {1e21, "s"},
    {1e24, "S"},  {1e27, "O"},  {1e30, "N"},  {1e33, "D"},  {1e36, "Ud"}, {1e39, "Dd"}, {1e42, "Td"},
    {1e45, "qd"}, {1e48, "Qd"}, {1e51, "sd"}, {1e54, "Sd"}, {1e57, "Od"}, {1e60, "Nd"}, {1e63, "Vg"},
}};

NumberSeparators& Separators() {
  static NumberSeparators separators;
  return separators;
}

// Digits without separators, of which the last `decimals` stand behind the decimal mark.
std::string WithSeparators(std::string digits, size_t decimals) {
  if (digits.size() <= decimals) digits.insert(0, decimals + 1 - digits.size(), '0');
  const size_t whole = digits.size() - decimals;
  if (decimals > 0) digits.insert(whole, Separators().decimal);
  for (size_t at = whole; at > 3; at -= 3) digits.insert(at - 3, Separators().group);
  return digits;
}

// The value cut off behind so many decimals.
std::string Cut(double value, int decimals) {
  constexpr double scales[] = {1, 10, 100};
  return WithSeparators(std::to_string(ToInt<int64_t>(value * scales[decimals])), static_cast<size_t>(decimals));
}

std::string WithoutTrailingZeroes(std::string text) {
  const size_t mark = text.rfind(Separators().decimal);
  text.erase(text.find_last_not_of('0') + 1);
  if (text.size() == mark + Separators().decimal.size()) text.erase(mark);
  return text;
}

std::string Large(double value) {
  const auto above = std::ranges::upper_bound(kUnits, value, {}, &Unit::value);
  const Unit& unit = *std::prev(above);
  const double share = value / unit.value * (1 + 1e-12);  // 2300 / 1000 is a little less than 2.3
  if (above == kUnits.end()) {  // no cutting here: this far up it is rounded
    std::string digits = fmt::format("{:.2f}", share);
    std::erase(digits, '.');
    return WithSeparators(digits, 2) + unit.suffix;
  }
  return Cut(share, value >= 100 * unit.value ? 0 : value >= 10 * unit.value ? 1 : 2) + unit.suffix;
}

}  // namespace

std::string ToFormattedString(double value, bool showDecimal, bool showTrailingZeroes) {
  if (value < 0) return "-" + ToFormattedString(-value, showDecimal, showTrailingZeroes);
  if (value > 1000) return Large(std::min(value, std::numeric_limits<double>::max()));
  if (!showDecimal || value >= 100) return Cut(value, 0);
  const std::string text = Cut(value + kEpsilon, value < 10 ? 2 : 1);
  return showTrailingZeroes ? text : WithoutTrailingZeroes(text);
}

std::string ToFormattedString(double value) { return ToFormattedString(value, false, false); }

std::string ToFormattedPercentageString(double share, bool showDecimal, bool showTrailingZeroes) {
  return ToFormattedString(share * 100, showDecimal, showTrailingZeroes) + "%";
}

void SetNumberSeparators(NumberSeparators separators) { Separators() = std::move(separators); }

NumberSeparators ReadSystemSeparators() {
  NumberSeparators separators;
  // Not `setlocale`, which would change how every file is read.
  const locale_t system = newlocale(LC_NUMERIC_MASK, "", nullptr);
  if (!system) return separators;
  const std::string decimal = nl_langinfo_l(RADIXCHAR, system);
  std::string group = nl_langinfo_l(THOUSEP, system);
  freelocale(system);
  // In an old 8-bit language the space between digits is one byte, which is no UTF-8.
  if (group.size() == 1 && (group[0] & 0x80) != 0) group = "\u00A0";
  const bool isPlain = decimal == "." && group.empty();   // a computer without a language
  const bool isLatin = decimal == "." || decimal == ",";  // like the digits of the game
  return isPlain || !isLatin ? separators : NumberSeparators{decimal, group};
}

}  // namespace morvane::foundation
