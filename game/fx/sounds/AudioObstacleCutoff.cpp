/*
 * Lowers the cutoff of a low-pass filter while a ray from the sound to the listener hits scenery,
 * and raises it again when the way is clear. StepCreate finds the source and makes sure of a
 * filter; StepLate then works out a goal in each frame with something audible, and otherwise
 * leaves the filter as it is.
 */
#include "game/fx/sounds/AudioObstacleCutoff.h"

#include "engine/audio/Audio.h"
#include "engine/audio/LowPass.h"
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundListener.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/tools/Layer.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(AudioObstacleCutoff)

void AudioObstacleCutoff::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("speed", m_speed)("minFrequency", m_minFrequency);
}

void AudioObstacleCutoff::StepCreate()
{
    namespace Layer = Korvane::LiteralKeys::Layer;
    m_source = Here().Get<SoundSource>();
    m_filter = Here().GetOrAdd<LowPass>();
    m_layerMask = Layer::Mask({Layer::Key::Default, Layer::Key::Terrain});
}

/// Late, so that a sound that began in this frame is muffled from its start.
void AudioObstacleCutoff::StepLate()
{
    Ref<SoundListener> listener = SoundListener::Current();
    if (!m_source || !m_source->IsPlaying() || !m_source->Clip || !listener)
        return;
    if (!Audio::Current().TheSpeakers())   // nobody would hear what the ray finds
        return;

    Vec3 way = listener->Here().Position() - Here().Position();
    Hit obstacle;
    bool isHidden =
        Physics::Ray(Here().Position(), Normalised(way), Length(way), m_layerMask, obstacle, Triggers::Ignore);
    float goal = isHidden ? m_minFrequency : INITIAL_FREQUENCY;
    bool isShort = m_source->Clip->Length() < INSTANT_CUTOFF_CLIP_LENGTH;
    // With the default fields the cutoff moves 1.5 * 21990 = 32985 hertz a second, so the way down
    // to 4186 takes about 0.54 seconds. A short clip could be over before that, so it jumps.
    m_filter->CutOff =
        isShort ? goal : StepTowards(m_filter->CutOff, goal, m_speed * INITIAL_FREQUENCY * Time().FrameTime());
}

// The next activation then starts from an open filter.
void AudioObstacleCutoff::StepDeactivate() { m_filter->CutOff = INITIAL_FREQUENCY; }
}
