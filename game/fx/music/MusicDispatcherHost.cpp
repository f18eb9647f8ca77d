/*
 * Plays the chosen tracks through one sound source and carries out the fades frame by frame. The
 * base class decides what to play and runs Fade, which reports back through OnFadeStarted and
 * OnFadeCompleted; these in turn call Play and Stop here. All tracks share the source's volume, so
 * only one fade may run at a time.
 */
#include "game/fx/music/MusicDispatcherHost.h"

#include "engine/audio/MixerGroup.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/fx/music/SoundTrackEntity.h"
#include "game/interfaces/data/maps/IMapEntity.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MusicDispatcherHost)

void MusicDispatcherHost::Fields(FieldList& fields)
{
    MusicDispatcher::Fields(fields);
    fields("source", m_source)("outputAudioMixerGroup", m_outputAudioMixerGroup);
}

void MusicDispatcherHost::Init() { m_source->Group = m_outputAudioMixerGroup; }

// The base class calls this before its own check. On a return from battle without music, the
// loading track started here is therefore faded out at once and the hangar's music follows.
void MusicDispatcherHost::LevelLoaded(const Map& map)
{
    if (!map || !map->IsHangar())
        return;
    m_source->Volume = 1;
    if (!CurrentTrack())
        Play(map, MusicPlacement::Loading);
}

void MusicDispatcherHost::Play(const Track& track)
{
    // The music for a battle's result plays once; the rest repeats.
    m_source->Loop = track->MusicPlacement() != MusicPlacement::BattleResult;
    track->Play(*m_source, IsDebug());
}

void MusicDispatcherHost::Stop(const Track& track) { track->Stop(*m_source); }

Routine MusicDispatcherHost::Fade(Track track, float volume, bool sendFadeComplete)
{
    constexpr float fadeInAbove = 0.9f;
    const bool isIn = volume > fadeInAbove;
    const FadeDirection direction = isIn ? FadeDirection::In : FadeDirection::Out;
    const float duration = isIn ? track->FadeIn() : track->FadeOut();
    OnFadeStarted(track, direction);
    DebugLine(Format("[{0}][{1}] {2} fade to {3}; duration: {4}  started!", track->MusicPlacement(),
        track->MapID().empty() ? -1 : track->MapID().front(), track->Name(), volume, duration));

    // With a duration of 2 and frames of 0.5, the first step leaves 1.5: volume 0.25 on the way
    // in, 0.75 on the way out. A duration of 0 skips the loop, and so the division.
    for (float left = duration; left > 0; co_await NextFrame())
    {
        left = std::max(left - Time().FrameTime(), 0.f);
        m_source->Volume = isIn ? 1 - left / duration : left / duration;
    }
    m_source->Volume = Limit01(volume);
    // OnFadeCompleted stops a faded-out track itself; without that report it is stopped here.
    if (sendFadeComplete)
        OnFadeCompleted(track, direction);
    else if (volume <= 0)
        Stop(track);
}
}
