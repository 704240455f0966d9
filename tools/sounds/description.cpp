/*
 * Reads a folder of text files into sounds by name. Each file gets its own `Reader`, which takes
 * line after line and fills the shared map directly. A pattern is the exception: its lines are
 * collected and become notes only in `FinishVoice`, which runs when the next voice or sound begins
 * and at the end of the file. After the last file the instruments of the voices are checked, and
 * then the variants are added.
 */
#include "description.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <random>
#include <sstream>
#include <stdexcept>

namespace {

using Words = std::vector<std::string>;

const std::vector<std::string> kWaves = {"sine", "triangle", "square", "saw", "noise", "string"};

// An empty part at the end is not reported: " 1 . | 2 . |" gives two parts, so a pattern line may
// close with a bar line.
Words Split(const std::string& text, char separator) {
  Words parts;
  std::istringstream stream(text);
  for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
  return parts;
}

Words SplitWords(const std::string& text) {
  std::istringstream stream(text);
  Words words;
  for (std::string word; stream >> word;) words.push_back(word);
  return words;
}

float ToNumber(const std::string& word) {
  size_t used = 0;
  float number = 0;
  try {
    number = std::stof(word, &used);
  } catch (const std::exception&) {}
  // Refuses leftovers such as "3x" too. When `stof` throws, `used` is still 0.
  if (used == 0 || used != word.size()) throw std::runtime_error("'" + word + "' is not a number");
  return number;
}

bool IsNoteName(const std::string& word) { return word.size() > 1 && word[0] >= 'a' && word[0] <= 'g'; }

// c4, f#3, bb2: the letter, a sharp or flat, the octave.
float ToHertz(const std::string& name) {
  static const int kSteps[] = {9, 11, 0, 2, 4, 5, 7};  // a to g, counted from c
  int step = kSteps[name[0] - 'a'];
  size_t next = 1;
  if (name[next] == '#') ++step, ++next;
  if (name[next] == 'b') --step, ++next;
  const float octave = ToNumber(name.substr(next));
  // a4 is 440 Hz, and an octave runs from c to b. For bb2 the step is 11 - 1 = 10, so the exponent
  // is 2 - 4 + 1/12 and the result about 116.5 Hz.
  return 440 * std::pow(2.0f, octave - 4 + (step - 9) / 12.0f);
}

float ToPitch(const std::string& word) { return IsNoteName(word) ? ToHertz(word) : ToNumber(word); }

// "4x>1x" goes from 4 to 1 with `timesNote` set; an x at either end marks the whole glide. Without
// a '>' both ends are the same word, and the pitch stays.
Glide ToGlide(std::string word) {
  Glide glide;
  glide.timesNote = std::erase(word, 'x') > 0;
  const Words ends = Split(word, '>');
  glide.from = ToPitch(ends.front());
  glide.to = ToPitch(ends.back());
  return glide;
}

// Reads `key value key value ...` into the fields that the table names.
void ReadPairs(const Words& words, size_t first, const std::map<std::string, float*>& numbers,
               const std::map<std::string, std::optional<Glide>*>& glides = {}) {
  // Fields that are not named keep their defaults, and an optional glide stays empty. Of a key
  // given twice, the last value counts.
  for (size_t i = first; i < words.size(); i += 2) {
    if (i + 1 == words.size()) throw std::runtime_error("'" + words[i] + "' has no value");
    if (auto number = numbers.find(words[i]); number != numbers.end()) {
      *number->second = ToNumber(words[i + 1]);
    } else if (auto glide = glides.find(words[i]); glide != glides.end()) {
      *glide->second = ToGlide(words[i + 1]);
    } else {
      throw std::runtime_error("nobody knows '" + words[i] + "'");
    }
  }
}

// Lines act on the sound begun last, and a pattern on the voice begun last. Chords and bars belong
// to one sound, while names must be unique across the files, because the map is shared.
class Reader {
 public:
  explicit Reader(std::map<std::string, Sound>& sounds) : sounds_(sounds) {}

  void ReadLine(const std::string& line) {
    // The spaces around # keep notes such as f#3 whole.
    const Words words = SplitWords(line.substr(0, line.find(" # ")));
    if (words.empty() || words[0] == "#") return;
    if (words[0] == "instrument" || words[0] == "sound" || words[0] == "loop") {
      Begin(words);
    } else if (sound_ == nullptr) {
      throw std::runtime_error("a description begins with 'sound', 'loop' or 'instrument'");
    } else if (words[0] == "chord") {
      ReadChord(words);
    } else if (words[0] == "chords") {
      // The chords are copied, so they must be described before this line. Further lines of this
      // kind add more bars.
      for (size_t i = 1; i < words.size(); ++i) bars_.push_back(ChordNamed(words[i]));
      sound_->bars = static_cast<int>(bars_.size());
    } else if (words[0] == "play") {
      ReadVoice(words);
    } else if (words[0][0] == '|') {
      // Starts behind the first '|', which would otherwise give an empty bar in front. Several
      // pattern lines follow one another: two lines of four bars make eight.
      for (const std::string& bar : Split(line.substr(line.find('|') + 1), '|')) pattern_.push_back(SplitWords(bar));
    } else {
      ReadLayer(words);
    }
  }

  // Notes are written when all lines of their pattern are known.
  void FinishVoice() {
    // Clearing the pattern at the end makes a second call harmless, and voices without a pattern
    // get no notes.
    if (pattern_.empty()) return;
    Voice& voice = sound_->voices.back();
    // Without chords the longest pattern sets the length of the sound; with them, their number
    // does.
    if (bars_.empty()) sound_->bars = std::max(sound_->bars, static_cast<int>(pattern_.size()));
    const int last = voice.to > 0 ? static_cast<int>(voice.to) : sound_->bars;
    const int first = static_cast<int>(voice.from);
    // Bars count from 1, and a short pattern repeats. From bar 3 to 8, a pattern of two bars plays
    // its first in 3, 5 and 7 and its second in 4, 6 and 8.
    for (int bar = first; bar <= last; ++bar) WriteBar(voice, bar, pattern_[(bar - first) % pattern_.size()]);
    pattern_.clear();
  }

 private:
  using Chord = std::vector<float>;

  void Begin(const Words& words) {
    if (words.size() < 2) throw std::runtime_error("the name is missing");
    // Must come before the chords are cleared and `sound_` moves on: the pending pattern still
    // needs the old ones.
    FinishVoice();
    chords_.clear();
    bars_.clear();
    // Asked before the lookup below, which would create the entry.
    if (sounds_.contains(words[1])) throw std::runtime_error("there are two of '" + words[1] + "'");
    sound_ = &sounds_[words[1]];
    sound_->name = words[1];
    sound_->isInstrument = words[0] == "instrument";
    sound_->loops = words[0] == "loop";
    ReadPairs(words, 2,
              {{"loudness", &sound_->loudness},
               {"bar", &sound_->bar},
               {"drive", &sound_->drive},
               {"room", &sound_->room},
               {"room_length", &sound_->roomLength},
               {"echo", &sound_->echo},
               {"echo_time", &sound_->echoTime},
               {"variants", &sound_->variants}});
  }

  void ReadChord(const Words& words) {
    if (words.size() < 3) throw std::runtime_error("a chord has a name and notes");
    // A second line with the same name adds notes to the chord. Their order is what the digits of
    // a pattern count.
    Chord& chord = chords_[words[1]];
    for (size_t i = 2; i < words.size(); ++i) chord.push_back(ToPitch(words[i]));
  }

  const Chord& ChordNamed(const std::string& name) const {
    const auto found = chords_.find(name);
    if (found == chords_.end()) throw std::runtime_error("there is no chord '" + name + "'");
    return found->second;
  }

  void ReadVoice(const Words& words) {
    if (words.size() < 2) throw std::runtime_error("'play' needs an instrument");
    // Writes into the last voice, so it has to run before a new one is added.
    FinishVoice();
    Voice& voice = sound_->voices.emplace_back();
    voice.instrument = words[1];
    ReadPairs(words, 2,
              {{"volume", &voice.volume},
               {"pan", &voice.pan},
               {"room", &voice.room},
               {"at", &voice.at},
               {"loose", &voice.loose},
               {"swing", &voice.swing},
               {"octave", &voice.octave},
               {"from", &voice.from},
               {"to", &voice.to}});
  }

  void ReadLayer(const Words& words) {
    if (std::find(kWaves.begin(), kWaves.end(), words[0]) == kWaves.end()) {
      throw std::runtime_error("nobody knows '" + words[0] + "'");
    }
    Layer layer;
    layer.source = words[0];
    size_t first = 1;
    // Noise has no pitch, so its pairs begin one word earlier.
    if (layer.source != "noise") {
      if (words.size() < 2) throw std::runtime_error("the pitch is missing");
      layer.pitch = ToGlide(words[first++]);
    }
    Words rest(words.begin() + first, words.end());
    // "hold note" sets a flag instead of a number and is taken out, since `ReadPairs` would refuse
    // "note" as a value. A "hold" without a value stays in, for `ReadPairs` to report.
    if (const auto hold = std::find(rest.begin(), rest.end(), "hold"); hold != rest.end() && hold + 1 != rest.end()) {
      layer.holdsNote = *(hold + 1) == "note";
      if (layer.holdsNote) rest.erase(hold, hold + 2);
    }
    ReadPairs(rest, 0,
              {{"at", &layer.at},
               {"attack", &layer.attack},
               {"hold", &layer.hold},
               {"fade", &layer.fade},
               {"volume", &layer.volume},
               {"pan", &layer.pan},
               {"room", &layer.room},
               {"vibrato", &layer.vibrato},
               {"vibrato_rate", &layer.vibratoRate},
               {"ring", &layer.ring}},
              {{"low", &layer.low}, {"high", &layer.high}, {"band", &layer.band}});
    sound_->layers.push_back(layer);
  }

  // The steps of a bar are equally long: `.` is silent, `-` holds on, `!` is loud, `1+3` sounds together.
  void WriteBar(Voice& voice, int bar, const Words& steps) {
    const float step = sound_->bar / steps.size();
    // Indices, as the vector may move its notes when it grows. The list starts empty in each bar,
    // so a '-' at its beginning does not prolong a note of the bar before.
    std::vector<size_t> held;
    for (size_t i = 0; i < steps.size(); ++i) {
      if (steps[i] == "-") {
        // "1+3 - - ." gives two notes of three steps each.
        for (size_t note : held) voice.notes[note].length += step;
        continue;
      }
      held.clear();
      if (steps[i] == ".") continue;
      // Drawn once for the step, so that notes sounding together also start together. It shifts
      // them by up to `loose` either way.
      const float early = std::uniform_real_distribution<float>(-1, 1)(random_) * voice.loose;
      // Swing delays the second, fourth and further even steps by that share of a step.
      const float late = i % 2 == 1 ? voice.swing * step : 0;
      for (std::string name : Split(steps[i], '+')) {
        Note note;
        // A loose first note could otherwise start before the sound does.
        note.start = std::max(0.0f, voice.at + (bar - 1) * sound_->bar + i * step + late + early);
        note.length = step;
        // Numbers are drawn in reading order, so an added note also changes the volume and timing
        // of those written after it in the same file.
        note.volume = std::uniform_real_distribution<float>(0.85f, 1)(random_);
        // Counts for one name: in "1+3!" only the 3 is louder. It must stand last, behind any ',
        // because it is taken off first.
        if (name.back() == '!') note.volume *= 1.5f, name.pop_back();
        note.hertz = ToStepPitch(name, bar) * std::pow(2.0f, voice.octave);
        held.push_back(voice.notes.size());
        voice.notes.push_back(note);
      }
    }
  }

  // A note's name, or a digit: that note of the bar's chord. Each ' lifts it by an octave.
  float ToStepPitch(std::string name, int bar) const {
    float octaves = 1;
    while (!name.empty() && name.back() == '\'') octaves *= 2, name.pop_back();
    if (IsNoteName(name)) return ToHertz(name) * octaves;
    const size_t number = static_cast<size_t>(ToNumber(name));
    if (bars_.empty()) throw std::runtime_error("'" + name + "' needs a line of chords");
    // The chords repeat when the voice runs longer: with four of them, bar 6 takes the second.
    const Chord& chord = bars_[(bar - 1) % bars_.size()];
    if (number < 1 || number > chord.size()) throw std::runtime_error("the chord has no note " + name);
    return chord[number - 1] * octaves;
  }

  std::map<std::string, Sound>& sounds_;
  // Stays valid while other sounds are added, as a map does not move its entries.
  Sound* sound_ = nullptr;
  std::map<std::string, Chord> chords_;
  std::vector<Chord> bars_;
  std::vector<Words> pattern_;
  // The fixed seed gives the same notes for the same file on each run.
  std::mt19937 random_{1};
};

// hit, hit_2, hit_3: what is heard a thousand times never sounds quite the same.
void AddVariants(std::map<std::string, Sound>& sounds) {
  constexpr float kHigher = 1.09f;
  // Collected apart, so that the loop over the map does not meet new variants and vary them again.
  std::vector<Sound> more;
  for (const auto& [name, sound] : sounds) {
    for (int number = 2; number <= static_cast<int>(sound.variants); ++number) {
      Sound& variant = more.emplace_back(sound);
      variant.name += "_" + std::to_string(number);
      // Even numbers go down and odd ones up, further each time: _2 is divided by 1.09, _3
      // multiplied by it, _4 divided by its square.
      const float by = std::pow(kHigher, static_cast<float>(number % 2 ? number / 2 : -number / 2));
      for (Voice& voice : variant.voices) {
        for (Note& note : voice.notes) note.hertz *= by;
      }
      for (Layer& layer : variant.layers) {
        // A higher variant fades sooner, a lower one later.
        layer.fade /= by;
        for (Glide* glide : {&layer.pitch, layer.low ? &*layer.low : nullptr, layer.high ? &*layer.high : nullptr,
                             layer.band ? &*layer.band : nullptr}) {
          if (glide) glide->from *= by, glide->to *= by;
        }
      }
    }
  }
  // `emplace` does not overwrite: a sound described under such a name stays.
  for (Sound& variant : more) sounds.emplace(variant.name, std::move(variant));
}

}  // namespace

std::map<std::string, Sound> ReadDescriptions(const std::filesystem::path& folder) {
  std::map<std::string, Sound> sounds;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.path().extension() != ".txt") continue;
    std::ifstream file(entry.path());
    Reader reader(sounds);
    int number = 0;
    try {
      for (std::string line; std::getline(file, line);) {
        ++number;
        reader.ReadLine(line);
      }
      // No further line follows to finish the last pattern.
      reader.FinishVoice();
    } catch (const std::runtime_error& error) {
      // An error in a pattern's notes carries the line at which the voice was finished, which
      // comes after the pattern itself.
      throw std::runtime_error(entry.path().filename().string() + ":" + std::to_string(number) + ": " + error.what());
    }
  }
  // Waits for the last file, because the folder is listed in no certain order and an instrument
  // may be read after the sound that plays it.
  for (const auto& [name, sound] : sounds) {
    for (const Voice& voice : sound.voices) {
      const auto instrument = sounds.find(voice.instrument);
      if (instrument == sounds.end() || !instrument->second.isInstrument) {
        throw std::runtime_error(name + ": there is no instrument '" + voice.instrument + "'");
      }
    }
  }
  AddVariants(sounds);
  return sounds;
}
