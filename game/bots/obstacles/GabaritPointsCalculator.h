#pragma once

#include "game/interfaces/bots/navigation/IGabaritPointsCalculator.h"

namespace Navigation
{
/// Computes outline points around a vehicle's body, at the height of its position. Each point is followed by its mirror
/// image through that position: front right, rear left, front left, rear right, then those of the larger variants.
class GabaritPointsCalculator : public engine::Object, public virtual IGabaritPointsCalculator
{
public:
    const std::vector<engine::Vec3>& Calculate(KV::IUnitBehaviour& vehicle) override;

protected:
    /// Appends half of the points, in the vehicle's own axes. `offset` leads from the centre to the front right corner.
    virtual void FillNoRotatedPoints(engine::Vec3 center, engine::Vec3 offset) = 0;

    std::vector<engine::Vec3> m_noRotatedPoints;

private:
    std::vector<engine::Vec3> m_points;

    // The pose that m_points belong to
    engine::Ref<KV::IUnitBehaviour> m_lastVehicle;
    engine::Vec3 m_lastPosition;
    engine::Rotation m_lastRotation;
};

/// The corners.
class GabaritPointsCalculatorFour : public GabaritPointsCalculator
{
protected:
    void FillNoRotatedPoints(engine::Vec3 center, engine::Vec3 offset) override;
};

/// The corners and the middles of both sides.
class GabaritPointsCalculatorSix : public GabaritPointsCalculatorFour
{
protected:
    void FillNoRotatedPoints(engine::Vec3 center, engine::Vec3 offset) override;
};

/// The corners and the middles of all four edges.
class GabaritPointsCalculatorEight final : public GabaritPointsCalculatorSix
{
protected:
    void FillNoRotatedPoints(engine::Vec3 center, engine::Vec3 offset) override;
};
}
