#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/bots/IDispatcherStartPoints.h"

namespace KV
{
/// Hands out the places that the map tags "BotPoint0" and "BotPoint1", in turn from a random start.
class DispatcherStartPoints final : public engine::Object, public virtual IDispatcherStartPoints
{
public:
    /// The zero vector for a team without points.
    engine::Vec3 GetPoint(int team) override
    {
        return ExistsPoints(team) ? m_startPoints[team].Next() : engine::Vec3::Zero;
    }
    bool ExistsPoints(int team) const override { return (team == 0 || team == 1) && !m_startPoints[team].IsEmpty(); }

private:
    class EnumeratorStartPoints
    {
    public:
        explicit EnumeratorStartPoints(int team);

        bool IsEmpty() const { return m_points.empty(); }
        engine::Vec3 Next();

    private:
        std::vector<engine::Vec3> m_points;
        size_t m_currentIndex = 0;
    };

    std::array<EnumeratorStartPoints, 2> m_startPoints{EnumeratorStartPoints(0), EnumeratorStartPoints(1)};
};
}
