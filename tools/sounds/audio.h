// Finished sound in memory, and its way to and from OGG files.
#pragma once

#include <array>
#include <filesystem>
#include <vector>

inline constexpr int kRate = 44100;

using Frame = std::array<float, 2>;  // left, right
using Audio = std::vector<Frame>;

inline size_t ToFrames(float milliseconds) { return static_cast<size_t>(milliseconds * kRate / 1000); }

void WriteOgg(const std::filesystem::path& file, const Audio& audio);
Audio ReadOgg(const std::filesystem::path& file);
