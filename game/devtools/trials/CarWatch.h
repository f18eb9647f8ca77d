#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISubscriber.h"
#include "game/devtools/trials/BattleFigures.h"

namespace KV
{
class IUnitBehaviour;
}

namespace KV::Trials
{
/// Follows one car of a bot through its life, and adds how it drives and fires to the figures.
class CarWatch final : public engine::Object, public virtual ISubscriber
{
public:
    static constexpr float sampleInterval = 0.2f;

    struct Surroundings
    {
        bool isAtBase;   // a car that pushes the arm is not stuck
        bool isNearEnemy;   // a car in a fight is not orbiting
        bool touchesCar;
    };

    CarWatch(IUnitBehaviour& car, BattleFigures& figures);

    bool Watches(const engine::Ref<IUnitBehaviour>& car) const { return m_car == car; }
    float Age() const { return m_age; }
    /// Once per sample interval.
    void Sample(const Surroundings& around);

    std::string Description() const override { return "[CarWatch]"; }
    void Reaction(Message message, engine::Params& parameters) override;

private:
    std::string StateName() const;
    void CheckStuck(const Surroundings& around);
    void CheckOrbit(bool isNearEnemy);

    engine::Ref<IUnitBehaviour> m_car;
    BattleFigures& m_figures;
    float m_age = 0;
    std::deque<engine::Vec3> m_lastSecond;
    std::optional<size_t> m_stuckCase;   // its index in the figures

    // Since the car last left a circle of 20 metres
    engine::Vec3 m_orbitStart;
    float m_orbitTime = 0;
    float m_orbitAngle = 0;
    engine::Vec3 m_lastForward;
};
}
