#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "game/interfaces/bots/ITargetManager.h"
#include "game/interfaces/bots/TargetBase.h"

namespace KV
{
namespace Dustline
{
class IBonusPointsContainer;
}
class IBattleController;

/// Knows the bases, bonus points and enemies of the battle.
class TargetManager final : public engine::Object, public virtual ITargetManager
{
public:
    bool TargetBaseAvailable() const override { return m_targetBaseAvailable; }
    engine::Ref<ITarget> GetClosestBonus(
        engine::Vec3 vehiclePosition, float distance, Dustline::MapBonusType type) override;
    engine::Ref<ITarget> GetAnyBonusPoint(engine::Vec3 vehiclePosition) override;
    engine::Ref<ITarget> GetClosestEnemy(
        IUnitBehaviour& unit, float distance, engine::Ref<ITarget> ignoreTarget) override;
    void SetTargetBaseUnavailable() override;
    void RegisterBase(IBaseIndicator& teamBase, engine::Ref<ITarget> forAssaulting, engine::Ref<ITarget> forDefending,
        int team) override;
    /// These two return none when the map has no such base.
    engine::Ref<ITarget> GetCapturingPoint(BotAI& botAi) override;
    engine::Ref<ITarget> GetDefendingPoint(BotAI& botAi) override;

private:
    using BaseTarget = engine::Ref<Navigation::TargetBase>;
    using Copies = engine::OrderedMap<int, BaseTarget>;   // by bot id

    /// The prototypes that a base has made.
    struct Base
    {
        BaseTarget ForAssaulting;
        BaseTarget ForDefending;
    };

    static BaseTarget CopyFor(BotAI& botAi, Copies& copies, BaseTarget prototype, bool isDefendable);

    bool m_targetBaseAvailable = false;   // there are bases, and none has been captured
    engine::OrderedMap<int, Base> m_registeredBases;   // by team
    Copies m_forAssaultBases;
    Copies m_forDefendBases;

    engine::Injected<Dustline::IBonusPointsContainer> m_bonusPointsContainer;
    engine::Injected<IBattleController> m_battleController;
};
}
