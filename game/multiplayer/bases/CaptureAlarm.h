#pragma once

#include "engine/base/Pending.h"

namespace engine
{
class SoundSource;
}

namespace KV
{
class ISounds;
}

namespace KV::NET
{
/// The sounds of one side's capture: an alarm that loops while it runs, and one sound at its end.
class CaptureAlarm final : public engine::Object
{
public:
    std::vector<int> soundIds;   // the alarm, then the end

    /// Starts or stops the alarm, unless it is in that state already.
    void SetRinging(ISounds& sounds, bool isRinging);
    void PlayCaptured(ISounds& sounds) const;
    void Stop();

private:
    bool m_isRinging = false;
    engine::Waiting<engine::Ref<engine::SoundSource>> m_loading;
    engine::Ref<engine::SoundSource> m_source;
};
}
