/*
 * Writes a waveform to a 16-bit WAV file and measures how far a loop's seam stands out.
 */
#include "engine/audio/Waveform.h"

#include <sndfile.h>

namespace engine
{
void WriteWav(const Waveform& wave, const std::filesystem::path& file)
{
    SF_INFO info{
        .frames = 0, .samplerate = wave.Rate, .channels = wave.Channels, .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
    SNDFILE* sound = sf_open(file.c_str(), SFM_WRITE, &info);
    if (!sound)
        throw std::runtime_error(file.string() + " can't be written");
    sf_write_short(sound, wave.Samples.data(), sf_count_t(wave.Samples.size()));
    sf_close(sound);
}

float SeamRank(const Waveform& wave)
{
    size_t count = wave.Samples.size(), channels = size_t(wave.Channels);
    // Compares samples of the same channel; the modulo leads from the last frame to the first.
    auto step = [&](size_t i) { return std::abs(wave.Samples[(i + channels) % count] - wave.Samples[i]); };
    int seam = 0;
    for (size_t i = count - std::min(channels, count); i < count; ++i)
        seam = std::max(seam, step(i));
    // Only strictly smaller steps count, so a silent wave ranks 0.
    size_t smaller = 0;
    for (size_t i = 0; i < count; ++i)
        smaller += step(i) < seam;
    return count > 0 ? float(smaller) / float(count) : 0;
}
}
