#pragma once

#include "engine/scene/Routine.h"
#include "game/core/bus/ISender.h"

namespace engine
{
class Sprite;
}

namespace KV
{
/// Runs routines that must outlive their component, or that have no owner.
class IRoutineManager : public virtual ISender
{
public:
    /// Starting the same routine again for the same owner stops its earlier run.
    virtual engine::Run StartStaticRoutine(
        const engine::Ref<engine::Object>& owner, const engine::Routine& routine) = 0;
    virtual void StopStaticRoutine(const engine::Ref<engine::Object>& owner, const engine::Routine& routine) = 0;
    virtual void StopStaticRoutine(engine::Run& run) = 0;
    virtual void StopAllStaticRoutines(const engine::Ref<engine::Object>& owner) = 0;
    /// Downloads a picture. The callback gets null for an empty address or a failed download.
    virtual void SetSpriteByURL(
        const std::string& url, std::function<void(const engine::Ref<engine::Sprite>&)> callback) = 0;
};
}
