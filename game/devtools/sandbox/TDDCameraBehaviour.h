#pragma once

#include "game/vehicles/camera/CameraBehavior.h"

namespace KV
{
/// The battle camera with clipping planes of its own, since the sandbox's options name no render distance.
class TDDCameraBehaviour final : public CameraBehavior
{
public:
    void SetTarget(engine::Ref<IUnitBehaviour> unit) override;
    void StepStart() override;

private:
    void SetClippingPlanes();
};
}
