/*
 * Starts routines for an owner and records each under the owner's serial number, so that later
 * calls can stop them by owner and routine or by owner alone. Sprite downloads run as routines
 * here too but are not recorded, so those calls don't reach them.
 */
#include "game/core/bus/RoutineManager.h"

#include "engine/base/objects/Creatable.h"
#include "engine/net/WebCall.h"
#include "engine/widgets/Sprite.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(RoutineManager)

namespace
{
// All null owners share the number 0, so they also share their routines.
uint64_t NumberOf(const Ref<Object>& owner) { return owner ? owner->Serial() : 0; }
}

Run RoutineManager::StartStaticRoutine(const Ref<Object>& owner, const Routine& routine)
{
    if (!routine)
        return {};
    StopStaticRoutine(owner, routine);
    // Stopping leaves an entry in the list; only the next start drops those no longer running.
    std::erase_if(m_started, [](const Started& started) { return !started.run.IsRunning(); });

    Run run = RunRoutine(routine);
    m_started.push_back({NumberOf(owner), routine, run});
    return run;
}

void RoutineManager::StopStaticRoutine(const Ref<Object>& owner, const Routine& routine)
{
    for (Started& started : m_started)
        if (started.owner == NumberOf(owner) && started.routine == routine)
            StopRoutine(started.run);
}

void RoutineManager::StopAllStaticRoutines(const Ref<Object>& owner)
{
    for (Started& started : m_started)
        if (started.owner == NumberOf(owner))
            StopRoutine(started.run);
}

void RoutineManager::SetSpriteByURL(const std::string& url, std::function<void(const Ref<Sprite>&)> callback)
{
    if (url.empty())
        return callback(nullptr);
    RunRoutine(LoadSprite(url, std::move(callback)));
}

// Takes its arguments by value, because the routine goes on after the caller's own have ended.
Routine RoutineManager::LoadSprite(std::string url, std::function<void(const Ref<Sprite>&)> callback)
{
    WebCall call = Send({.Url = url});
    co_await Until(call);
    callback(call.Status() == 200 ? Sprite::Decode(call.Body()) : nullptr);
}
}
