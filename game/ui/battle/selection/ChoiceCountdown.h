#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// Shows the seconds until a car is chosen for the player.
class ChoiceCountdown final : public VNController
{
public:
    void Start(int seconds);
    /// Counts one second. Returns true when the time is up.
    bool Tick();
    void Stop();   // and fades out

    void Fields(engine::FieldList& fields) override;

private:
    static constexpr int stopped = -1;

    void ShowTime();

    int m_seconds = stopped;   // left
    int m_soundOfSecond = -1;
    int m_soundOfEnd = -1;
};
}
