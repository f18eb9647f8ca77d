/*
 * Lets a bot's AI drive and aim the arcade car. In each frame the vehicle updates first and the AI
 * after it; the AI's target gives the aim point, and its wanted direction decides on which side of
 * the car the look-ahead point lies.
 */
#include "game/vehicles/control/TankBotControllerVN.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/rooms/TransformSync.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/UnitOptions.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TankBotControllerVN)

void TankBotControllerVN::NormalUpdate()
{
    Ref<IBotAI> ai = BotAI();
    // Without an AI the whole frame is skipped, the vehicle's own update included.
    if (!ai)
        return Log::Error(Format("tankBotAI == NULL, {0}, {1}", Name(), UnitOptions().id));
    BotVehicle::NormalUpdate();
    ai->Update();
}

Vec3 TankBotControllerVN::TargetPosition() const
{
    constexpr float aimHeight = 1.5f;
    // With no target the aim point is one unit ahead of the car, raised by the same height.
    Ref<ITarget> target = BotAI() ? BotAI()->AimTarget() : nullptr;
    return (target ? target->DestinationPoint() : Position() + Here().Forward()) + Vec3::Up * aimHeight;
}

/// A copy takes the announced direction: its own gun lags behind the master's.
bool TankBotControllerVN::PrimaryFire(Vec3 position, Rotation rotation)
{
    if (!MayFire())
        return false;
    FireMainWeapon(position, IsSimulated() ? TurretController()->ShotPoint()->Turn() : rotation, m_currentAcceleration);
    return true;
}

Vec3 TankBotControllerVN::SeeAhead() const
{
    const Vec3 forward = Here().Forward();
    // A wanted direction behind the car, or exactly square to it, looks backwards: with a distance
    // of 6 the point then lies 6 behind the car.
    const bool goesForward = Dot(BotAI()->UnitTargetDirection(), forward) > 0;
    return Position() + (goesForward ? forward : -forward) * m_botSettings->DistanceSeeAhead();
}

const OrderedMap<std::string, float>& TankBotControllerVN::SteeringScalers() const
{
    static const OrderedMap<std::string, float> scalers{{"Seek", 0.055f}, {"Flee", 0.055f}, {"Avoidance", 0.08f}};
    return scalers;
}

void TankBotControllerVN::Death(int attackerId)
{
    BotVehicle::Death(attackerId);
    StopRoutines();
    Here().SetActive(false);
}

void TankBotControllerVN::OnMasterSwitched(EventId id, const EventInfo& info)
{
    BotVehicle::OnMasterSwitched(id, info);
    if (TransformSync())
        TransformSync()->Clear();
}
}
