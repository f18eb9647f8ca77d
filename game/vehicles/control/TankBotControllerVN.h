/*
 * Joins two bases: the bot template supplies the AI and its inputs, the arcade car supplies the
 * driving. The AI's stick values are passed on as the acceleration axes, and most of what the
 * navigation interface asks for is forwarded from the injected bot settings.
 */
#pragma once

#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"
#include "game/vehicles/control/BotVehicle.h"
#include "game/vehicles/control/TankControllerVN.h"

namespace KV
{
/// The arcade car of a bot. The AI's two axes are the heading that it wants, in world space.
class TankBotControllerVN final : public BotVehicle<TankControllerVN>, public virtual Navigation::IBotMovable
{
public:
    // The control value is 0 while there is no AI, so such a bot asks for no heading.
    float XAxisAcceleration() const override { return XAxisControl(); }
    float YAxisAcceleration() const override { return YAxisControl(); }
    engine::Vec3 TargetPosition() const override;
    bool PrimaryFire(engine::Vec3 position, engine::Rotation rotation) override;

    // Call this only while the bot has an AI, whose wanted direction it reads.
    engine::Vec3 SeeAhead() const override;
    // A static table that all bots share, so its numbers do not vary with the bot settings.
    const engine::OrderedMap<std::string, float>& SteeringScalers() const override;
    float SqrAchievementPoint() const override { return m_botSettings->SqrAchievementPoint(); }
    float SqrSlowingRadius() const override { return m_botSettings->SqrSlowingRadius(); }
    float AngleEndRotate() const override { return m_botSettings->AngleEndRotate(); }
    float AngleSlowingRotate() const override { return m_botSettings->AngleSlowingRotate(); }
    int AreaMask() const override { return m_botSettings->AreaMask(); }
    std::string TypeAgentName() const override { return m_botSettings->TypeAgentName(); }
    float RadiusSearchPointOnNavmesh() const override { return m_botSettings->RadiusSearchPointOnNavmesh(); }

private:
    void NormalUpdate() override;
    void Death(int attackerId) override;
    void OnMasterSwitched(EventId id, const EventInfo& info) override;

    engine::Injected<IBotSettings> m_botSettings;
};
}
