#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class DrawnMesh;
class Mesh;
}

namespace KV
{
class VehicleInfo;

/// Marks a vehicle model of the hangar. Its object's name has three parts with "_" between them: the vehicle's id, any
/// word, and the technical name.
class HangarVehicle final : public engine::Component
{
public:
    engine::Ref<VehicleInfo> Info() const { return m_info; }
    int IdFromObjectName() const;
    std::string TechnicalName() const;
    engine::Ref<engine::SceneObject> Body() const;
    engine::Ref<engine::DrawnMesh> BodyRenderer() const;
    engine::Ref<engine::Mesh> BodyMesh() const;

    HangarVehicle();
    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<VehicleInfo> m_info;
};
}
