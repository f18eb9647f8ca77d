#pragma once

#include "engine/base/objects/Injected.h"
#include "game/interfaces/bots/navigation/IGabaritPointsCalculator.h"

namespace KV
{
class IBotSettings;
}

namespace Navigation
{
/// Computes the points that a vehicle is about to sweep: two while it turns, three more while it drives.
class GabaritPointsCalculatorByMove final : public engine::Object, public virtual IGabaritPointsCalculator
{
public:
    const std::vector<engine::Vec3>& Calculate(KV::IUnitBehaviour& vehicle) override;

private:
    std::vector<engine::Vec3> m_pointsByMove;

    engine::Injected<IGabaritPointsCalculator> m_gabaritPointsCalculatorFour{"GabaritPointsCalculatorFour"};
    engine::Injected<KV::IBotSettings> m_settings;
};
}
