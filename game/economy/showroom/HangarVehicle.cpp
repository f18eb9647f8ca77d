/*
 * Derives a showroom vehicle's id and technical name from its scene object's name, and looks up
 * the renderer and mesh of its body on that object. Nothing is cached, so each call parses or
 * searches again and follows a later rename.
 */
#include "game/interfaces/economy/HangarVehicle.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/meshes/Mesh.h"
#include "engine/render/DrawnMesh.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/data/VehicleInfo.h"

#include <charconv>

using namespace engine;

namespace KV
{
ENGINE_CLASS(HangarVehicle)

HangarVehicle::HangarVehicle() : m_info(New<VehicleInfo>()) {}

void HangarVehicle::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("isComingSoon", m_info->isComingSoon);
}

int HangarVehicle::IdFromObjectName() const
{
    // "7_ussr_T34" gives 7. "7a_ussr_T34" throws, because parsing stops at the "a" before the
    // group ends; a group without leading digits throws too.
    std::string id = Split(Here().Name, "_").front();
    int number = 0;
    auto [end, error] = std::from_chars(id.data(), id.data() + id.size(), number);
    if (error != std::errc() || end != id.data() + id.size())
        throw std::runtime_error("The name of " + Here().Name + " does not begin with a vehicle's id");
    return number;
}

std::string HangarVehicle::TechnicalName() const
{
    std::vector<std::string> groups = Split(Here().Name, "_");
    // "7_ussr_T34" gives "T34". Two or four groups are logged and give an empty string, so callers
    // must expect one.
    if (groups.size() == 3)
        return groups[2];
    Log::Error(Format("Wrong template name <{0}>! The name must have 3 groups, separated by '_' ", Here().Name));
    return "";
}

Ref<SceneObject> HangarVehicle::Body() const
{
    Ref<SceneObject> body = Here().Find("Body");
    return body ? body : Here().Find("Mesh");
}

Ref<DrawnMesh> HangarVehicle::BodyRenderer() const { return Body()->Get<DrawnMesh>(); }

Ref<Mesh> HangarVehicle::BodyMesh() const { return BodyRenderer()->TheMesh(); }
}
