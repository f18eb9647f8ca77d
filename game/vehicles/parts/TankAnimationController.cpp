/*
 * Plays start and stop clips in answer to engine state events. The dispatcher sends events for
 * other vehicles too, so the handler first checks that the event concerns this one and that it
 * belongs to the local player. Play then blends to the clip and records when it will end, which is
 * what IsPlaying reads.
 */
#include "game/vehicles/parts/TankAnimationController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/World.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/vehicles/parts/EngineState.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TankAnimationController)

void TankAnimationController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("shotClip", m_shotClip)("startClip", m_startClip)("stopClip", m_stopClip);
}

void TankAnimationController::StepCreate()
{
    Dispatcher::Subscribe(EventId::EngineStateChanged, Bind<&TankAnimationController::OnEngineStateChanged>(this));
}

void TankAnimationController::StepDestroy()
{
    // This must name the same event and method as StepCreate, or the dispatcher would keep a
    // binding to a destroyed object.
    Dispatcher::Unsubscribe(EventId::EngineStateChanged, Bind<&TankAnimationController::OnEngineStateChanged>(this));
}

// The end time starts at 0, so this is false until a first clip has begun.
bool TankAnimationController::IsPlaying() const { return Time().Time() < m_lastClipEnds; }

void TankAnimationController::OnEngineStateChanged(EventId, const EventInfo& info)
{
    const auto& change = info.As<EventInfo_II>();
    Ref<IUnitBehaviour> vehicle = Here().Get<IUnitBehaviour>();
    if (!vehicle || !vehicle->IsMine() || vehicle->OwnerID() != change.int1)
        return;
    const auto state = EngineState(change.int2);
    // A brake shares the clip of the opposite acceleration. States without a clip, such as Idle,
    // leave a running one alone.
    if (state == EngineState::ForwardAcceleration || state == EngineState::BackwardBrake)
        Play(m_startClip);
    else if (state == EngineState::BackwardAcceleration || state == EngineState::ForwardBrake)
        Play(m_stopClip);
}

void TankAnimationController::Play(const std::string& clip)
{
    constexpr float fadeSeconds = 0.1f;
    Ref<ClipPlayer> player = Here().Get<ClipPlayer>();
    // A repeated event neither restarts a clip that is playing nor moves its end time.
    if (!player || clip.empty() || player->IsPlaying(clip))
        return;
    player->BlendTo(clip, fadeSeconds);
    m_lastClipEnds = Time().Time() + player->Length(clip);
}
}
