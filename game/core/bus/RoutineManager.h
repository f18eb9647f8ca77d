#pragma once

#include "game/core/bus/IRoutineManager.h"
#include "game/core/bus/SenderBase.h"

namespace KV
{
/// Runs routines on a component that survives scene changes. They also outlive their owner, unless it stops them.
class RoutineManager final : public NodeSenderBase, public virtual IRoutineManager
{
public:
    engine::Run StartStaticRoutine(const engine::Ref<engine::Object>& owner, const engine::Routine& routine) override;
    void StopStaticRoutine(const engine::Ref<engine::Object>& owner, const engine::Routine& routine) override;
    void StopStaticRoutine(engine::Run& run) override { StopRoutine(run); }
    void StopAllStaticRoutines(const engine::Ref<engine::Object>& owner) override;
    void SetSpriteByURL(
        const std::string& url, std::function<void(const engine::Ref<engine::Sprite>&)> callback) override;

private:
    struct Started
    {
        uint64_t owner;   // the owner's serial number, which stays valid after the owner is destroyed
        engine::Routine routine;
        engine::Run run;
    };
    engine::Routine LoadSprite(std::string url, std::function<void(const engine::Ref<engine::Sprite>&)> callback);

    std::vector<Started> m_started;
};
}
