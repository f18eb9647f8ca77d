/*
 * Loads a vehicle model's camera distance and leads from the model to its look points.
 */
#include "game/vehicles/hangar/HangarVehicleCamParams.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/vehicles/hangar/CameraLookPoints.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(HangarVehicleCamParams)

void HangarVehicleCamParams::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("MinDistanceToVehicle", MinDistanceToVehicle);
}

Ref<CameraLookPoints> HangarVehicleCamParams::CameraLookPoints() const
{
    Ref<SceneObject> points = Here().Find("CamLookPoints");
    // Inside this class the bare name means the method, so the component's type needs its
    // namespace.
    return points ? points->Get<KV::CameraLookPoints>() : nullptr;
}
}
