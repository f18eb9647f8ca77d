/*
 * Plays the player's car by setting key and mouse button states instead of calling the car.
 * StepFrame picks the mode: without a living car in a started battle it lets go of the controls
 * and tries to choose a car, otherwise it plans twice a second and steers in each frame. Plan
 * leaves waypoints and an escape turn behind, which Steer turns into held keys, while Fires
 * decides about the button from the clock alone.
 */
#include "game/devtools/trials/Autopilot.h"

#include "engine/base/Clock.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavMesh.h"
#include "engine/scene/World.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/bots/ITarget.h"
#include "game/interfaces/bots/ITargetManager.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV::Trials
{
namespace
{
void HoldControls(float turn, bool fire)
{
    Keyboard::Set(Key::A, turn < 0);
    Keyboard::Set(Key::D, turn > 0);
    Pointer::Set(0, fire);
}

/// Taps the keys of patch kit, hot mix and shield at about the shares of health at which bots use them.
void TapItemKeys(float health)
{
    // A key that is still held is released by the next call even if health stays low, so repeated
    // calls tap it. At a health of 0.6 the limits 0.95 and 0.7 apply and 0.5 does not. A health of
    // 1 is below no limit, so it releases all three keys.
    for (auto [key, below] : {std::pair(Key::Digit3, 0.5f), {Key::Digit4, 0.95f}, {Key::Digit5, 0.7f}})
        Keyboard::Set(key, health < below && !Keyboard::Held(key));
}
}

void Autopilot::StepFrame()
{
    if (m_battleController->BattleEnded())
        return Destroy(*this);   // the mouse is needed for the end window
    Ref<IUnitBehaviour> car = m_battleController->CurrentUnit();
    if (!car || car->IsDestroyed() || !m_battleController->BattleStarted())
    {
        HoldControls(0, false);
        TapItemKeys(1);
        return ChooseCar();
    }
    // Reset while a car is alive, so that one new choice can be made after it is destroyed.
    m_hasChosen = false;
    if (Time().Time() >= m_nextPlan)
        Plan(*car);
    Steer(*car);
}

void Autopilot::StepDestroy()
{
    HoldControls(0, false);
    TapItemKeys(1);
}

void Autopilot::ChooseCar()
{
    if (m_hasChosen || !KELGUI::WindowExists(KELWindow::UnitSelection))
        return;
    // The exchange lets only the first car that isn't destroyed through. If all are destroyed the
    // flag stays false, and the next frame tries again.
    for (const Ref<IUnitHangar>& unit : m_mainData->MyUnits())
        if (!unit->IsDestroyed() && !std::exchange(m_hasChosen, true))
            KELGUI::Event(KELEvent::UnitBattleSelected, {unit->ID()});
}

void Autopilot::Plan(IUnitBehaviour& car)
{
    constexpr double planInterval = 0.5;
    constexpr float searchRadius = 8, leastProgress = 0.5f;

    m_nextPlan = Time().Time() + planInterval;
    TapItemKeys(car.Settings()[Setting::HP]->Percent());
    NavAgent agent;
    Ref<ITarget> enemy = m_targetManager->GetClosestEnemy(car, std::numeric_limits<float>::max(), nullptr);
    // Without an enemy, or if the agent can't be placed, the earlier waypoints stay in use.
    if (enemy && agent.Place(NavMesh::Nearest(car.Position(), searchRadius, agent.Areas).value_or(car.Position())))
    {
        std::vector<Vec3> path = agent.PathTo(enemy->ApproachPoint());
        m_waypoints.assign(path.begin(), path.end());
    }

    // Less than half a metre since the last plan, about half a second ago, counts as stuck. The
    // odometer keeps a car that hasn't driven yet from turning.
    bool isStuck = Distance(car.Position(), std::exchange(m_placeAtLastPlan, car.Position())) < leastProgress;
    m_escapeTurn = isStuck && car.Odometer() > 0 ? 1 : 0;
}

void Autopilot::Steer(const IUnitBehaviour& car)
{
    constexpr float arrivalDistance = 4, straightEnough = 6;

    // The last waypoint is kept even on arrival, so that there is still a direction to steer in.
    while (m_waypoints.size() > 1 && Distance(m_waypoints.front(), car.Position()) < arrivalDistance)
        m_waypoints.pop_front();
    Vec3 way = m_waypoints.empty() ? Vec3::Zero : OnPlane(m_waypoints.front() - car.Position(), Vec3::Up);
    float angle = SignedAngle(OnPlane(car.Transform()->Forward(), Vec3::Up), way, Vec3::Up);
    HoldControls(m_escapeTurn != 0 ? m_escapeTurn : std::abs(angle) > straightEnough ? angle : 0, Fires());
}

bool Autopilot::Fires() const
{
    constexpr double cycle = 10;   // so long that no gun reloads in the pauses alone, else they would cost nothing
    // With Fire at 0.5 the button is held for the first 5 of every 10 seconds; with 1 there is no
    // pause.
    return std::fmod(Time().Time(), cycle) < Fire * cycle;
}
}
