#pragma once

#include "engine/scene/Component.h"

namespace KV
{
class EventInfo;
enum class EventId : int;

/// Plays a clip of the object's clip player when the player's own vehicle speeds up or brakes.
class TankAnimationController final : public engine::Component
{
public:
    bool IsPlaying() const;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepDestroy() override;

private:
    void OnEngineStateChanged(EventId id, const EventInfo& info);
    void Play(const std::string& clip);

    std::string m_shotClip;   // a template value that nothing plays
    std::string m_startClip;
    std::string m_stopClip;
    double m_lastClipEnds = 0;
};
}
