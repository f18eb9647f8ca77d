#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/navigation/NavAgent.h"
#include "game/interfaces/bots/navigation/ICalculatorPath.h"

namespace KV
{
class IBotSettings;
}

namespace Navigation
{
/// Asks the navigation mesh for paths, after snapping both ends onto the mesh.
class CalculatorPath final : public engine::Object, public virtual ICalculatorPath
{
public:
    struct Ends
    {
        engine::Vec3 start;
        engine::Vec3 target;
    };

    std::vector<engine::Vec3> Calculate(const IBotMovable& unit, engine::Vec3 target) override;
    std::vector<engine::Vec3> Calculate(const IBotMovable& unit, engine::Vec3 fromPoint, engine::Vec3 target) override;

    /// Probes the straight line in steps, from one end towards the other, and returns the first mesh point in reach.
    engine::Vec3 GetNearestPointOnLinePath(
        const IBotMovable& unit, engine::Vec3 start, engine::Vec3 end, bool nearestToEnd) const;
    /// Snaps both ends; an end that is out of the mesh's reach becomes the point where the line leaves the mesh.
    static std::optional<Ends> CalculatePointOnLinePathByRaycast(
        const IBotMovable& unit, engine::Vec3 start, engine::Vec3 end);

private:
    engine::NavAgent m_agent;
    engine::Injected<KV::IBotSettings> m_settings;
};
}
