#include "game/bots/obstacles/GabaritPointsCalculatorByMove.h"

#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IVehicleLogic.h"

using namespace engine;

namespace Navigation
{
const std::vector<Vec3>& GabaritPointsCalculatorByMove::Calculate(KV::IUnitBehaviour& vehicle)
{
    constexpr float deadZone = 0.1f;

    m_pointsByMove.clear();
    const std::vector<Vec3>& outline = m_gabaritPointsCalculatorFour->Calculate(vehicle);
    Ref<KV::IVehicleLogic> logic = Cast<KV::IVehicleLogic>(&vehicle);
    if (outline.empty() || !logic)
        return m_pointsByMove;
    Vec3 frontRight = outline[0], rearLeft = outline[1], frontLeft = outline[2], rearRight = outline[3];
    auto add = [&](std::initializer_list<Vec3> points) { m_pointsByMove.insert(m_pointsByMove.end(), points); };

    Vec3 right = Normalised(frontRight - frontLeft) * m_settings->OffsetGabaritPointsByMoveHorizontal();
    if (float turn = logic->XAxisAcceleration(); turn > deadZone)
        add({frontRight + right, rearLeft - right});
    else if (turn < -deadZone)
        add({frontLeft - right, rearRight + right});

    Vec3 ahead = Normalised(frontRight - rearRight) * m_settings->OffsetGabaritPointsByMoveVertical();
    if (float drive = logic->YAxisAcceleration(); drive > deadZone)
        add({frontRight + ahead, frontLeft + ahead, (frontRight + frontLeft) / 2 + ahead});
    else if (drive < -deadZone)
        add({rearLeft - ahead, rearRight - ahead, (rearLeft + rearRight) / 2 - ahead});
    return m_pointsByMove;
}
}
