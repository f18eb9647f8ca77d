#pragma once

#include "game/bots/ai/RollingBotAI.h"

namespace KV
{
/// The AI of a bot's car on the master client. Its axes are the x and z of the wanted heading.
class CarBotAI : public RollingBotAI
{
public:
    using RollingBotAI::RollingBotAI;

    void Update() override;
    void Fire() override;

protected:
    void TakeMoverAxes(bool ignoreProjectionsComparation);
};

using DummyCarBotAI = DummyBotAI<CarBotAI>;
}
