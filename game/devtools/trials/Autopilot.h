#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace KV
{
class IBattleController;
class IMainData;
class ITargetManager;
class IUnitBehaviour;
}

namespace KV::Trials
{
/// Plays the player's car about as well as a bot, with the keys and the mouse button: it chooses a car whenever it is
/// asked to, holds fire, uses its items, and steers along the navigation mesh towards the nearest enemy.
class Autopilot final : public engine::Component
{
public:
    /// The share of the time in which he fires if he can. People miss or hold their fire about half of the time.
    double Fire = 1;

    void StepFrame() override;
    void StepDestroy() override;

private:
    void ChooseCar();
    void Plan(IUnitBehaviour& car);
    void Steer(const IUnitBehaviour& car);
    bool Fires() const;

    bool m_hasChosen = false;
    double m_nextPlan = 0;
    std::deque<engine::Vec3> m_waypoints;
    engine::Vec3 m_placeAtLastPlan;
    float m_escapeTurn = 0;   // the side that it turns to while it is stuck

    engine::Injected<IBattleController> m_battleController;
    engine::Injected<ITargetManager> m_targetManager;
    engine::Injected<IMainData> m_mainData;
};
}
