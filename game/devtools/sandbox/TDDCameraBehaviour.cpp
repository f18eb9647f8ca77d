/*
 * Sets the battle camera's clipping planes to 0.2 and 3000 after the base class has started, and
 * again before a different target is handed to it.
 */
#include "game/devtools/sandbox/TDDCameraBehaviour.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TDDCameraBehaviour)

void TDDCameraBehaviour::StepStart()
{
    CameraBehavior::StepStart();
    SetClippingPlanes();
}

void TDDCameraBehaviour::SetTarget(Ref<IUnitBehaviour> unit)
{
    // Compared before the base call, after which the current target may already be the new one.
    if (unit != CurrentTarget())
        SetClippingPlanes();
    CameraBehavior::SetTarget(unit);
}

void TDDCameraBehaviour::SetClippingPlanes()
{
    Camera().Near = 0.2f;
    Camera().Far = 3000;
}
}
