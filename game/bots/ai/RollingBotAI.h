#pragma once

#include "game/bots/ai/BotAI.h"

namespace KV
{
/// Base of the car and tank AIs. Their vehicles never stop, so they take every move order, however short.
class RollingBotAI : public BotAI
{
public:
    using BotAI::BotAI;

    void MoveTo(engine::Vec3 point, bool force) override { BotAI::MoveTo(point, true); }
    void MoveTo(engine::Ref<Navigation::IMovable> movable, bool force) override { BotAI::MoveTo(movable, true); }
    void StopMove() override {}
};

/// The AI of a bot that another client drives. It has a fake mover, and neither drives nor fires.
template<class AI> class DummyBotAI final : public AI
{
public:
    explicit DummyBotAI(IUnitBehaviour& vehicle) : AI(vehicle, "BotMoverFake", "SeekerPointOnNavMeshFake") {}

    void Update() override {}
    void Fire() override {}

protected:
    bool RunsBehaviour() const override { return false; }
};
}
