#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "game/interfaces/vehicles/IAimingBehaviour.h"

namespace KV
{
/// The aiming of other players' vehicles: their owners aim, so it only keeps the record that it is given.
class DummyAimingBehaviour final : public SubscriberComponent<>, public virtual IAimingBehaviour
{
public:
    AimPointInfo AimPoint() const override { return m_aimPoint; }
    void SetAimPoint(AimPointInfo info) override { m_aimPoint = info; }
    void Init(IUnitBehaviour& unit) override {}
    void Aiming() override {}
    void ResetGunsight() override {}
    void SetNewAimPointInfo(AimPointInfo pointInfo) override {}

    std::string Description() const override { return Here().Name; }
    void Reaction(Message message, engine::Params& parameters) override {}

private:
    AimPointInfo m_aimPoint;
};
}
