#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "game/interfaces/vehicles/IAimingBehaviour.h"

namespace engine
{
struct Hit;
}

namespace KV
{
class ICollidersContainer;

/// The aiming of a bot's vehicle. It sends TargetAimed when the gun comes on target and when it leaves it.
class BotAimingBehaviour final : public engine::Component, public virtual IAimingBehaviour
{
public:
    void Init(IUnitBehaviour& unit) override;
    void Aiming() override;

    AimPointInfo AimPoint() const override { return m_aimPointInfo; }
    void SetAimPoint(AimPointInfo info) override {}
    void SetNewAimPointInfo(AimPointInfo pointInfo) override;
    void ResetGunsight() override { SetNewAimPointInfo({}); }
    AimPointInfo GetAimPointFromHit(const engine::Hit& hit) const;

    std::string Description() const override;   // the scene object's name
    void SetDescription(const std::string& name);
    void Reaction(Message message, engine::Params& parameters) override {}

private:
    void SendTargetAimed(int targetId, bool isAimed) const;

    engine::Ref<IUnitBehaviour> m_unit;
    engine::Ref<engine::SceneObject> m_shotPoint;
    AimPointInfo m_aimPointInfo;
    bool m_aimed = false;

    engine::Injected<ICollidersContainer> m_collidersContainer;
};
}
