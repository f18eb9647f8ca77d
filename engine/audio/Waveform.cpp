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
}
