#pragma once

#include "engine/scene/Component.h"

namespace KV
{
class CameraLookPoints;

/// How near the hangar's camera comes to a vehicle model.
class HangarVehicleCamParams final : public engine::Component
{
public:
    float MinDistanceToVehicle = 0;

    engine::Ref<KV::CameraLookPoints> CameraLookPoints() const;   // none without the child "CamLookPoints"

    void Fields(engine::FieldList& fields) override;
};
}
