// What the text files say: instruments and sounds, made of layers and of notes. README.md explains the words.
#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

// A value that may move while it sounds (`900>300`), or belong to the note being played (`x2`).
struct Glide {
  float from = 0;
  float to = 0;
  bool timesNote = false;
};

// One wave, noise or string with its envelope and filters. Times are in milliseconds.
struct Layer {
  std::string source;
  Glide pitch{1, 1, true};
  float at = 0, attack = 2, hold = 0, fade = 200;
  bool holdsNote = false;
  float volume = 1, pan = 0, room = 1;
  float vibrato = 0, vibratoRate = 5.5f;
  std::optional<Glide> low, high, band;
  float ring = 0;
};

struct Note {
  float start = 0, length = 0;
  float hertz = 440;
  float volume = 1;
};

// What one instrument plays.
struct Voice {
  std::string instrument;
  float volume = 1, pan = 0, room = 1;
  float at = 0, loose = 0, swing = 0;
  float from = 1, to = 0, octave = 0;
  std::vector<Note> notes;
};

struct Sound {
  std::string name;
  bool isInstrument = false, loops = false;
  float loudness = -20;
  float bar = 1000;
  float drive = 0;
  float room = 0, roomLength = 1200;
  float echo = 0, echoTime = 200;
  float variants = 1;  // so many sounds, each a little higher or lower
  std::vector<Layer> layers;
  std::vector<Voice> voices;
  int bars = 0;
};

// All descriptions in a folder, by name. Throws std::runtime_error with file and line at the first mistake.
std::map<std::string, Sound> ReadDescriptions(const std::filesystem::path& folder);
