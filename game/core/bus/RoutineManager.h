#pragma once

#include "game/core/bus/IRoutineManager.h"
#include "game/core/bus/SenderBase.h"

namespace KV
{
/// Runs routines for the whole run of the game, unless their owner stops them.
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
        uint64_t owner;   // its serial number, which outlives it
        engine::Routine routine;
        engine::Run run;
    };
    engine::Routine LoadSprite(std::string url, std::function<void(const engine::Ref<engine::Sprite>&)> callback);

    std::vector<Started> m_started;
};
}
