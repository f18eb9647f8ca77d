#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"
#include "game/interfaces/bots/IAttackTactic.h"

namespace Navigation
{
class ICheckerNavMesh;
}

namespace KV
{
class BotAI;
class IBotSettings;
class IUnitBehaviour;

/// Sends the bot once to the target's approach point.
class ForeheadAttack final : public engine::Object, public virtual IAttackTactic
{
public:
    /// The container knows no single bot, so whoever takes the tactic names it before the first target.
    void SetBot(BotAI& bot);

    uint8_t Chance() const override;
    void NewTarget(engine::Ref<ITarget> target) override;
    void Update() override {}

private:
    engine::Weak<BotAI> m_bot;
    engine::Ref<ITarget> m_target;
    engine::Injected<IBotSettings> m_settings;
};

/// Base of the tactics that work against vehicles only.
class VehicleAttack : public engine::Object, public virtual IAttackTactic
{
public:
    /// Not supported: throws.
    void NewTarget(engine::Ref<ITarget> target) override;
    /// The same pair as before is ignored.
    void NewTarget(BotAI& bot, IUnitBehaviour& target);
    void Update() override;

protected:
    virtual void Begin() = 0;
    virtual void Step() = 0;

    BotAI& Bot() const { return *m_bot.Lock(); }
    bool IsTargetAimed() const;
    void Chase();

    engine::Ref<IUnitBehaviour> m_target;
    bool m_wasTargetVisible = false;
    engine::Injected<IBotSettings> m_settings;

private:
    engine::Weak<BotAI> m_bot;
};

/// Stops while the gun is on the target, and chases it otherwise.
class AttackFromTheSpot final : public VehicleAttack
{
public:
    uint8_t Chance() const override;

private:
    void Begin() override;
    void Step() override;
};

/// Drives between random points around the target. When the gun loses it, the bot chases it for three plans.
class NearbyAttack final : public VehicleAttack
{
public:
    uint8_t Chance() const override;

private:
    void Begin() override;
    void Step() override;
    void NewAttack();
    engine::Vec3 PointNearTarget() const;
    float ReplanInterval() const;

    bool m_isNearbyAttack = false;
    int m_counterAttackAhead = 0;
    float m_timeUpdateWait = 0;
    engine::Injected<Navigation::ICheckerNavMesh> m_checkerNavMesh;
};
}
