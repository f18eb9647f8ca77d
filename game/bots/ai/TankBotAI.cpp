/*
 * Steers a bot's tank in each update: it samples the distance covered, advances the mover, sets
 * the axes and only then lets the current behaviour act. A tank that has hardly moved turns on the
 * spot towards its target.
 */
#include "game/bots/ai/TankBotAI.h"

#include "game/bots/ai/BotBehaviour.h"
#include "game/bots/movement/InputAxes.h"
#include "game/interfaces/bots/navigation/IBotMover.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
void TankBotAI::Setup()
{
    RollingBotAI::Setup();
    // Makes the first sample start from the tank's position at setup.
    m_lastPosition = Position();
    m_createdAt = Time().Time();
}

void TankBotAI::Update()
{
    if (!CanUpdate())
        return;
    SampleDistance();
    if (MoverDrivesUnit())
        m_botMover->GetAxes(false);   // advances the mover to its next waypoint

    if (IsStuck())
    {
        const SceneObject& transform = *m_unit->Transform();
        // A target to the right in the tank's own space gives 1, one to the left or dead ahead
        // gives -1.
        m_botXAxisControl = transform.ToLocal(m_targetMove).x > 0 ? 1 : -1;
        m_botYAxisControl = 0;
    }
    else
    {
        Vec3 direction = Normalised(CurrentWaypoint() - m_unit->Body()->Position());
        m_botXAxisControl = direction.x;
        m_botYAxisControl = direction.z;
    }
    m_currentBehaviour->Update();
}

void TankBotAI::SampleDistance()
{
    constexpr double updateInterval = 0.1;
    if (Time().Time() - m_lastUpdateTime <= updateInterval)
        return;
    m_lastUpdateTime = Time().Time();
    // The exchange stores the new position and yields the old one.
    m_passedDistanceArray.AddNew(Distance(Position(), std::exchange(m_lastPosition, Position())));
}

bool TankBotAI::IsStuck() const
{
    constexpr double timeToGetGoing = 5;
    constexpr float leastDistance = 2;   // over all samples
    return Time().Time() - m_createdAt >= timeToGetGoing && m_passedDistanceArray.GetSumm() < leastDistance;
}
}
