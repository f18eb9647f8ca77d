#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace KV
{
class BotBehaviour;
class EventInfo;
class ITarget;
enum class BotBehaviours : int;

/// The AI of a bot as its vehicle knows it: what it reads in place of a player's input, and what it reports.
class IBotAI
{
public:
    virtual ~IBotAI() = default;

    virtual float XAxisControl() const = 0;
    virtual float YAxisControl() const = 0;
    virtual bool FireButtonPressed() const = 0;
    virtual engine::Ref<ITarget> AimTarget() const = 0;   // none while it fights nobody
    virtual engine::Vec3 UnitTargetDirection() const = 0;   // where it wants to drive
    virtual engine::Ref<BotBehaviour> CurrentBehaviour() const = 0;

    /// Chooses the behaviour and the role. Once.
    virtual void Init(BotBehaviours kind) = 0;
    /// Every frame, after the vehicle's own step.
    virtual void Update() = 0;
    /// Lets the current behaviour hear of kills, damage and the master.
    virtual void SubscribeBehaviour() = 0;
    virtual void Unsubscribes() = 0;

    virtual void OnBotTakesDamage(const EventInfo& info) = 0;
    virtual void OnBotAimed(int player, int target, bool isAimed, bool isWeaponReady) = 0;
    virtual void OnBotDestroy() = 0;
};
}
