/*
 * Mixes an engine's sound from looping layers that all play at once. StepStart makes one source
 * for each item, in the same order, and starts them silent; from then on StepFrame sets each
 * layer's volume and pitch from m_rpm. Messages only change m_rpm or stop the sources.
 */
#include "game/fx/sounds/EngineSound.h"

#include "engine/audio/MixerGroup.h"
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EngineSound)

void EngineSoundItem::Fields(FieldList& fields) { fields("rpm", rpm)("pitch", pitch)("clip", clip)("source", source); }

void EngineSound::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("items", m_items)("RangeDivider", m_rangeDivider)("rpm", m_rpm)("mixer", m_mixer)("lerpSpeed", m_lerpSpeed);
}

Ref<IUnitBehaviour> EngineSound::Unit() const { return Here().Get<IUnitBehaviour>(); }

void EngineSound::StepStart()
{
    // front() and back() below need an item, and UpdateLayer divides by m_rangeDivider. After this
    // return there are no sources, so StepFrame does nothing.
    if (m_items.empty() || m_rangeDivider <= 0)
        return Log::Error("EngineSound needs layers and a RangeDivider above 0", this);
    // Indexes in m_audioSources and m_items must match, as UpdateLayer uses one index for both.
    for (const EngineSoundItem& item : m_items)
        m_audioSources.push_back(SetAudioSource(item.clip, true, 0, m_mixer));
    m_minRPM = m_items.front().rpm.Min();
    m_maxRPM = m_items.back().rpm.Current() - m_minRPM;
    SetRPM(m_minRPM);
    Play();
    if (Ref<IUnitBehaviour> unit = Unit())
        unit->AddSubscriber(*this);
}

void EngineSound::Reaction(Message message, Params& parameters)
{
    if (message == Message::UnitBattleDestroyed)
        Stop();
    else if (message == Message::SoundRequest && PickByValue<EffectTarget>(parameters) == EffectTarget::Engine)
        SetRPM(1 - PickByValue<float>(parameters));
}

void EngineSound::SetRPM(float value)
{
    if (value < m_rpm)
        value = Lerp(m_rpm, m_minRPM + (m_maxRPM - m_minRPM) * value, Time().FrameTime() * m_lerpSpeed);
    // Both branches end here, so m_rpm can't pass the top found in StepStart.
    m_rpm = Limit(value, 0.f, m_maxRPM);
}

void EngineSound::Play()
{
    for (const Ref<AudioWrapper>& source : m_audioSources)
        source->Play();
}

void EngineSound::Stop()
{
    for (const Ref<AudioWrapper>& source : m_audioSources)
        source->Stop();
}

void EngineSound::StepFrame()
{
    for (size_t i = 0; i < m_audioSources.size(); ++i)
        UpdateLayer(i);
}

void EngineSound::UpdateLayer(size_t index)
{
    AudioWrapper& source = *m_audioSources[index];
    const Clamper& band = m_items[index].rpm;
    float swing = m_items[index].pitch;
    if (m_rpm < band.Min())
        source.SetVolume(0);
    else if (m_rpm < band.Current())
    {
        // Halfway from the minimum to the current value, with a swing of 0.05, the volume is 0.5
        // and the pitch 0.975. The pitch reaches 1 at the current value, where the next branch
        // goes on from 1 without a jump.
        float share = Share(band.Min(), band.Current(), m_rpm);
        source.SetVolume(share);
        source.SetPitch(1 - swing + share * swing);
    }
    else if (m_rpm <= band.Max() || index + 1 == m_items.size())   // nothing takes over from the last layer
    {
        source.SetVolume(1);
        source.SetPitch(1 + Share(band.Current(), band.Max(), m_rpm) * swing);
    }
    else
    {
        // With a maximum of 0.4, a next maximum of 0.8 and a divider of 4, silence comes at 0.4 +
        // 0.4 / 4 = 0.5, so 0.45 gives half the volume. The pitch stays as last set.
        float silentAt = band.Max() + (m_items[index + 1].rpm.Max() - band.Max()) / m_rangeDivider;
        source.SetVolume(Share(silentAt, band.Max(), m_rpm));
    }
}
}
