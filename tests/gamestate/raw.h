#pragma once
// Stored records written out by hand: Raw(1, "id", 0.5, true) is a version, a text, a double and a yes.
#include <cstdint>
#include <optional>
#include <string>

struct Bytes {
  std::string text;

  void Add(const Bytes& bytes) { text += bytes.text; }
  void Add(std::nullopt_t) { text += '\0'; }  // an absent text
  void Add(const char* words) {
    const std::string_view all = words;
    text += '\1';
    Add(static_cast<int32_t>(all.size()));
    text += all;
  }
  void Add(bool yes) { text += yes ? '\1' : '\0'; }
  void Add(int32_t number) { AddNumber(number); }
  void Add(uint64_t number) { AddNumber(number); }
  void Add(float number) { AddNumber(number); }
  void Add(double number) { AddNumber(number); }

 private:
  template <class T>
  void AddNumber(T number) {
    text.append(reinterpret_cast<const char*>(&number), sizeof number);
  }
};

template <class... Fields>
Bytes Raw(const Fields&... fields) {
  Bytes all;
  (all.Add(fields), ...);
  return all;
}
