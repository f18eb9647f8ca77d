#pragma once

#include "engine/audio/ToneSound.h"
#include "engine/audio/Waveform.h"

namespace engine
{
/// Mixes several sounds into one clip.
class Mixture
{
public:
    Mixture(size_t samples, bool isStereo, bool loops) : m_loops(loops), m_sides(isStereo ? 2 : 1, Sound(samples)) {}

    /// In a loop, samples past the end wrap to the start.
    void Add(const Sound& sound, size_t at, float gain, float pan);
    void AddRoom(float seconds, float gain);
    /// Normalises the peak to `volume`.
    Waveform Finish(float drive, float volume);

private:
    float Loudest() const;
    void Scale(float gain);
    Waveform Written() const;

    bool m_loops;
    std::vector<Sound> m_sides;   // left and right, or one for both
};
}
