#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

namespace engine
{
/// Samples in the device's format. Stereo samples are interleaved.
struct Waveform
{
    static constexpr int Longest = 600;   // seconds, since it is kept in memory whole

    int Rate = 44100;
    int Channels = 1;
    std::vector<int16_t> Samples;
};

/// Throws when the file can't be written.
void WriteWav(const Waveform& wave, const std::filesystem::path& file);

/// Returns the percentile, 0 to 1, of a loop's jump from end to start among all its sample-to-sample steps. A value
/// near 1 means an audible click.
float SeamRank(const Waveform& wave);
}
