// Makes the game's sounds from the descriptions beside this file, and measures them. README.md tells how to use it.

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <exception>
#include <set>

#include "measure.h"
#include "synth.h"

namespace {

namespace fs = std::filesystem;

struct Measured {
  std::string name;
  Audio audio;
};

// What is wrong with a sound, in a few words; empty when all is well.
std::string Complaints(const Sound& sound, const Audio& audio, size_t bytes) {
  const float seconds = static_cast<float>(audio.size()) / kRate;
  std::string text;
  if (seconds > (sound.loops ? 240 : 6)) text += " too long";
  if (Peak(audio) > 0.9f) text += " peaks too high";
  if (Loudness(audio) > -14) text += " too loud";
  if (std::abs(Loudness(audio) - sound.loudness) > 1.5f) text += " not as loud as described";
  if (Loudness(audio) - LoudnessOnPhone(audio) > 8) text += " hardly heard on a phone";
  if (Brightness(audio) < 250) text += " too dull";
  if (Brightness(audio) > 9000) text += " too sharp";
  if (bytes > 2'000'000) text += " file too large";
  if (sound.loops && LoopStep(audio) > 1.5f) text += " clicks where it joins";
  return text;
}

// Worse than any game: the ten effects with the highest peaks reach them at once, and with the loudest music.
bool TenAtOnceAreFine(std::vector<Measured> effects, std::vector<Measured> music) {
  const auto peakMoment = [](const Audio& audio) {
    const auto size = [](const Frame& frame) { return std::max(std::abs(frame[0]), std::abs(frame[1])); };
    return std::max_element(audio.begin(), audio.end(), [&](auto& a, auto& b) { return size(a) < size(b); }) -
           audio.begin();
  };
  const auto keepHighest = [](std::vector<Measured>& all, size_t count) {
    std::sort(all.begin(), all.end(), [](auto& a, auto& b) { return Peak(a.audio) > Peak(b.audio); });
    all.resize(std::min(all.size(), count));
  };
  keepHighest(effects, 10);
  keepHighest(music, 1);
  effects.insert(effects.end(), music.begin(), music.end());
  Audio mix(10 * kRate);
  const auto add = [&](const Audio& audio, long start) {
    for (long i = std::max(0L, -start);
         i < static_cast<long>(audio.size()) && start + i < static_cast<long>(mix.size()); ++i) {
      for (int side : {0, 1}) mix[start + i][side] += audio[i][side];
    }
  };
  for (const Measured& effect : effects) add(effect.audio, 5 * kRate - peakMoment(effect.audio));
  const auto clipped = std::count_if(
      mix.begin(), mix.end(), [](const Frame& frame) { return std::abs(frame[0]) > 1 || std::abs(frame[1]) > 1; });
  const float milliseconds = 1000.0f * clipped / kRate;
  fmt::print("ten at once: peak {:.1f} dB, clipped for {:.1f} ms\n", ToDecibels(Peak(mix)), milliseconds);
  return milliseconds < 10;
}

bool Check(const std::map<std::string, Sound>& sounds, const fs::path& folder) {
  bool fine = true;
  std::vector<Measured> effects, music;
  fmt::print("{:<20}{:>8}{:>6}{:>8}{:>10}{:>8}{:>8}\n", "", "seconds", "KB", "peak", "loudness", "phone", "bright");
  for (const auto& [name, sound] : sounds) {
    if (sound.isInstrument) continue;
    const fs::path file = folder / (name + ".ogg");
    if (!fs::exists(file)) {
      fmt::print("{:<20} is described but not made\n", name);
      fine = false;
      continue;
    }
    const Audio audio = ReadOgg(file);
    const std::string complaints = Complaints(sound, audio, fs::file_size(file));
    fmt::print("{:<20}{:>8.2f}{:>6}{:>8.1f}{:>10.1f}{:>8.1f}{:>8.0f}{}\n", name, static_cast<float>(audio.size()) / kRate,
               fs::file_size(file) / 1024, ToDecibels(Peak(audio)), Loudness(audio), LoudnessOnPhone(audio),
               Brightness(audio), complaints);
    fine = fine && complaints.empty();
    (sound.loops ? music : effects).push_back({name, audio});
  }
  return TenAtOnceAreFine(effects, music) && fine;
}

}  // namespace

int main(int count, char** words) {
  if (count < 3) {
    fmt::print(stderr, "sounds <descriptions> <finished sounds> [check | name ...]\n");
    return 2;
  }
  try {
    const std::map<std::string, Sound> sounds = ReadDescriptions(words[1]);
    const fs::path folder = words[2];
    const std::set<std::string> wanted(words + 3, words + count);
    if (wanted.contains("check")) return Check(sounds, folder) ? 0 : 1;
    for (const std::string& name : wanted) {
      if (!sounds.contains(name)) throw std::runtime_error("nobody describes '" + name + "'");
    }
    for (const auto& [name, sound] : sounds) {
      if (sound.isInstrument || (!wanted.empty() && !wanted.contains(name))) continue;
      WriteOgg(folder / (name + ".ogg"), Render(sound, sounds));
      fmt::print("{}\n", name);
    }
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
