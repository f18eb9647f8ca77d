/*
 * Tells bots that no base can be targeted and forgets the bases that register. Every search for a
 * target goes to NotImplemented rather than returning an empty one, so bots must not ask for
 * targets here.
 */
#pragma once

#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/bots/ITargetManager.h"

namespace KV
{
/// The sandbox's bots follow routes and have no targets.
class TDDTargetManager final : public engine::Object, public virtual ITargetManager
{
public:
    // False from the start, so there is no need to call SetTargetBaseUnavailable, which must not
    // be reached.
    bool TargetBaseAvailable() const override { return false; }
    engine::Ref<ITarget> GetClosestBonus(
        engine::Vec3 vehiclePosition, float distance, Dustline::MapBonusType type) override
    {
        NotImplemented();
    }
    engine::Ref<ITarget> GetAnyBonusPoint(engine::Vec3 vehiclePosition) override { NotImplemented(); }
    engine::Ref<ITarget> GetClosestEnemy(
        IUnitBehaviour& unit, float distance, engine::Ref<ITarget> ignoreTarget) override
    {
        NotImplemented();
    }
    void SetTargetBaseUnavailable() override { NotImplemented(); }
    // Left empty so that bases can register as usual; neither the base nor its two targets are
    // kept, and the team is not read.
    void RegisterBase(IBaseIndicator& teamBase, engine::Ref<ITarget> forAssaulting, engine::Ref<ITarget> forDefending,
        int team) override
    {
    }
    engine::Ref<ITarget> GetCapturingPoint(BotAI& botAi) override { NotImplemented(); }
    engine::Ref<ITarget> GetDefendingPoint(BotAI& botAi) override { NotImplemented(); }
};
}
