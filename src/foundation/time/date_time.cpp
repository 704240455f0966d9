#include "foundation/time/date_time.h"

#include <chrono>
#include <ctime>

namespace morvane::foundation {
namespace {

constexpr int64_t kUnixEpoch = 621'355'968'000'000'000;

std::chrono::year_month_day Ymd(int year, int month, int day) {
  return {std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
          std::chrono::day(static_cast<unsigned>(day))};
}

// How far the local clock is ahead of UTC at that moment.
TimeSpan LocalOffset(int64_t utcTicks) {
  const auto seconds = static_cast<std::time_t>((utcTicks - kUnixEpoch) / TimeSpan::kTicksPerSecond);
  std::tm local{};
  if (!localtime_r(&seconds, &local)) return {};
  return TimeSpan::FromTicks(local.tm_gmtoff * TimeSpan::kTicksPerSecond);
}

}  // namespace

bool DateTime::IsDate(int year, int month, int day) {
  return year >= 1 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 && day <= 31 && Ymd(year, month, day).ok();
}

DateTime DateTime::FromDate(int year, int month, int day, Kind kind) {
  if (!IsDate(year, month, day)) return DateTime(0, kind);
  const auto days = std::chrono::sys_days(Ymd(year, month, day)).time_since_epoch().count();
  return DateTime(kUnixEpoch + days * TimeSpan::kTicksPerDay, kind);
}

DateTime DateTime::ToUtc() const {
  if (kind_ == Kind::Utc) return *this;
  // `LocalOffset` wants UTC, so the first answer may be wrong near a change of the clocks. The second is right.
  const DateTime guess = *this - LocalOffset(ticks_);
  return DateTime((*this - LocalOffset(guess.ticks_)).ticks_, Kind::Utc);
}

DateTime DateTime::ToLocal() const {
  if (kind_ == Kind::Local) return *this;
  return DateTime((*this + LocalOffset(ticks_)).ticks_, Kind::Local);
}

DateTime::Calendar DateTime::GetCalendar() const {
  const std::chrono::days days((Date().ticks_ - kUnixEpoch) / TimeSpan::kTicksPerDay);
  const std::chrono::year_month_day date{std::chrono::sys_days(days)};
  const auto seconds = static_cast<int>(ticks_ % TimeSpan::kTicksPerDay / TimeSpan::kTicksPerSecond);
  return {static_cast<int>(date.year()),
          static_cast<int>(static_cast<unsigned>(date.month())),
          static_cast<int>(static_cast<unsigned>(date.day())),
          seconds / 3600,
          seconds / 60 % 60,
          seconds % 60};
}

int32_t ToUnixtime(DateTime time) {
  return ToInt(static_cast<double>((time.ToUtc().Ticks() - kUnixEpoch) / TimeSpan::kTicksPerSecond));
}

DateTime FromUnixtime(int32_t seconds) {
  return DateTime::FromTicks(kUnixEpoch + seconds * TimeSpan::kTicksPerSecond, DateTime::Kind::Utc);
}

}  // namespace morvane::foundation
