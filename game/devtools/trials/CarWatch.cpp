/*
 * Turns regular samples of one car into sums and cases in a shared set of figures. Sample compares
 * the position with the previous one for speed and rescues, then lets CheckStuck judge the last
 * second and CheckOrbit the turning since the car last left its circle. Shots come separately, as
 * messages from the weapon.
 */
#include "game/devtools/trials/CarWatch.h"

#include "engine/scene/SceneObject.h"
#include "game/bots/ai/BotAI.h"
#include "game/bots/ai/BotBehaviour.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/bots/navigation/IMovable.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitWeapon.h"

using namespace engine;

namespace KV::Trials
{
CarWatch::CarWatch(IUnitBehaviour& car, BattleFigures& figures)
    : m_car(car),
      m_figures(figures),
      m_lastSecond{car.Position()},
      m_orbitStart(car.Position()),
      m_lastForward(car.Transform()->Forward())
{
    car.Weapon()->AddSubscriber(*this);
}

void CarWatch::Reaction(Message message, Params& parameters) { m_figures.shots += message == Message::WeaponUsed; }

void CarWatch::Sample(const Surroundings& around)
{
    constexpr float rescueLift = 2;   // a rescued car appears above the place where it lay

    Vec3 position = m_car->Position();
    // A bad position must not enter m_lastSecond, or it would spoil the distances of the following
    // samples too. The sample adds no living time either.
    if (!std::isfinite(SqrLength(position)))
    {
        ++m_figures.badPoses;
        return;
    }
    // There is always a previous position: the constructor stores the first, and CheckStuck
    // removes one only when more than five are held.
    Vec3 step = position - m_lastSecond.back();
    float distance = Length(Vec2{step.x, step.z});

    m_age += sampleInterval;
    m_figures.livingTime += sampleInterval;
    // Distance over top speed is already a time: 2 m at a top speed of 20 m/s adds 0.1 s of the
    // 0.2 s sampled.
    m_figures.speedShareTime += distance / m_car.As<Navigation::IMovable>()->MaxVelocity();
    const Ref<BotAI> ai = m_car->BotAI().As<BotAI>();
    m_figures.pausedTime += ai && ai->Paused() ? sampleInterval : 0;
    m_figures.stateTimes[StateName()] += sampleInterval;
    // A jump upwards with hardly any movement along the ground within one sample is taken for a
    // rescue.
    m_figures.rescues += step.y > rescueLift && distance < 1;
    m_figures.track.push_back(position);
    m_lastSecond.push_back(position);
    CheckStuck(around);
    CheckOrbit(around.isNearEnemy);
}

std::string CarWatch::StateName() const
{
    return m_car->BotAI() ? NameOf(m_car->BotAI()->CurrentBehaviour()->State()->StateType()) : "Player";
}

/// Stuck means less than a metre in a second. A case begins with that second.
void CarWatch::CheckStuck(const Surroundings& around)
{
    constexpr size_t samplesInASecond = 5;
    // Five intervals of 0.2 s need six positions, so the first verdict comes with the fifth
    // sample.
    if (m_lastSecond.size() <= samplesInASecond)
        return;
    bool isStuck = !around.isAtBase && Distance(m_lastSecond.front(), m_lastSecond.back()) < 1;
    m_lastSecond.pop_front();

    if (!isStuck)
        m_stuckCase.reset();
    else if (m_stuckCase)
        m_figures.stuckCases[*m_stuckCase].seconds += sampleInterval;
    else
    {
        // An index stays valid when the vector grows, which other cars' cases can cause as well. A
        // case starts at 1 s, so two more stuck samples make it 1.4 s.
        m_stuckCase = m_figures.stuckCases.size();
        m_figures.stuckCases.push_back({m_lastSecond.back(), 1, around.touchesCar, StateName()});
    }
}

/// Orbiting means two full turns within a circle of 20 metres. Then the whole time in that circle counts.
void CarWatch::CheckOrbit(bool isNearEnemy)
{
    constexpr float diameter = 20, twoTurns = 720;

    Vec3 forward = OnPlane(m_car->Transform()->Forward(), Vec3::Up);
    // The angle is signed, so turns to the left and right cancel out and weaving doesn't add up to
    // an orbit.
    m_orbitAngle += SignedAngle(std::exchange(m_lastForward, forward), forward, Vec3::Up);
    m_orbitTime += sampleInterval;
    // After two turns the collected time is handed over and set to zero while the angle remains,
    // so each further sample adds just its own 0.2 s.
    if (isNearEnemy || Distance(m_orbitStart, m_car->Position()) > diameter)
    {
        m_orbitStart = m_car->Position();
        m_orbitAngle = m_orbitTime = 0;
    }
    else if (std::abs(m_orbitAngle) >= twoTurns)
        m_figures.orbitingTime += std::exchange(m_orbitTime, 0);
}
}
