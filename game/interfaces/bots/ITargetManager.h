/*
 * Answers where a bot should go or whom it should fight, and returns an ITarget whatever the kind
 * of goal. Bases enter through RegisterBase with separate targets for assaulting and defending,
 * which match the two calls that take a bot's AI.
 */
#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace KV
{
class BotAI;
class IBaseIndicator;
class ITarget;
class IUnitBehaviour;

namespace Dustline
{
enum class MapBonusType : int;
}

/// Knows everything that bots can drive to or shoot at.
class ITargetManager
{
public:
    virtual ~ITargetManager() = default;

    virtual bool TargetBaseAvailable() const = 0;
    virtual engine::Ref<ITarget> GetClosestBonus(engine::Vec3 vehiclePosition, float distance,
        Dustline::MapBonusType type) = 0;   // Default stands for any
    virtual engine::Ref<ITarget> GetAnyBonusPoint(engine::Vec3 vehiclePosition) = 0;
    virtual engine::Ref<ITarget> GetClosestEnemy(
        IUnitBehaviour& unit, float distance, engine::Ref<ITarget> ignoreTarget) = 0;
    // Takes no team or base, and this interface offers no call that turns it back.
    virtual void SetTargetBaseUnavailable() = 0;
    virtual void RegisterBase(
        IBaseIndicator& teamBase, engine::Ref<ITarget> forAssaulting, engine::Ref<ITarget> forDefending, int team) = 0;
    virtual engine::Ref<ITarget> GetCapturingPoint(BotAI& botAi) = 0;
    virtual engine::Ref<ITarget> GetDefendingPoint(BotAI& botAi) = 0;
};
}
