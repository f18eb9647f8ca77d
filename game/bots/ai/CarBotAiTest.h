#pragma once

#include "game/bots/ai/CarBotAI.h"

namespace KV
{
class IBotRoutes;

/// The AI of the sandbox: it drives along the waypoints of its route and runs no behaviour.
class CarBotAiTest final : public CarBotAI
{
public:
    using CarBotAI::CarBotAI;

    void Setup() override;
    void Update() override;
    void OnDestinationChanged(int viewId, engine::Vec3 point);

protected:
    bool RunsBehaviour() const override { return false; }

private:
    engine::Injected<IBotRoutes> m_routes;
};
}
