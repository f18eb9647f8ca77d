#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/resources/Layers.h"
#include "game/interfaces/bots/navigation/ISeekerPointAvoidance.h"

namespace KV
{
class IBotSettings;
}

namespace Navigation
{
/// Tries the four diagonals around a bot, those ahead first, for one that is on the mesh and free of vehicles.
class SeekerPointAvoidance final : public engine::Object, public virtual ISeekerPointAvoidance
{
public:
    std::optional<engine::Vec3> GetPointAvoidanceObstacle(const IBotMovable& unit) override;

private:
    bool IsFree(const IBotMovable& unit, engine::Vec3 direction) const;
    bool MeetsVehicle(const IBotMovable& unit, engine::Vec3 from, engine::Vec3 direction) const;

    engine::LayerMask m_mask = engine::Layers::Mask({"Player", "Enemy", "Friend", "Bot1", "Bot2", "MainCollider"});
    engine::Injected<KV::IBotSettings> m_settings;
};
}
