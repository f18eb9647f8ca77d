#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

namespace engine
{
/// Samples in the device's format. Stereo samples are interleaved.
struct Waveform
{
    int Rate = 44100;
    int Channels = 1;
    std::vector<int16_t> Samples;
};

/// Throws when the file can't be written.
void WriteWav(const Waveform& wave, const std::filesystem::path& file);

/// How a loop's step from its end to its beginning ranks among the steps between all its samples, 0 to 1. A seam that
/// ranks near 1 clicks.
float SeamRank(const Waveform& wave);
}
