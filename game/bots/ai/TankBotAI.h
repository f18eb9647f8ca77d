#pragma once

#include "game/bots/ai/RollingBotAI.h"
#include "game/bots/movement/MemoryArrayFloat.h"

namespace KV
{
/// The AI of the tank edition. It heads straight for the mover's waypoint and has a stuck check of its own.
class TankBotAI : public RollingBotAI
{
public:
    using RollingBotAI::RollingBotAI;

    void Setup() override;
    void Update() override;

private:
    void SampleDistance();
    bool IsStuck() const;

    double m_createdAt = 0;
    double m_lastUpdateTime = 0;   // of the last sample
    engine::Vec3 m_lastPosition;
    MemoryArrayFloat m_passedDistanceArray{5};
};

using DummyTankBotAI = DummyBotAI<TankBotAI>;
}
