/*
 * Lists a vehicle's six look points as loadable fields and finds one by its name.
 */
#include "game/vehicles/hangar/CameraLookPoints.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CameraLookPoints)

void CamLookPoint::Fields(FieldList& fields) { fields("LookPoint", LookPoint)("Pivot", Pivot); }

void CameraLookPoints::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("Engine", Engine)("Cannon", Cannon)("Reloader", Reloader)("Armor", Armor)("Tracks", Tracks)("Decal", Decal);
}

// The table of member pointers is built on the first call and shared by all instances. The name
// must match a key exactly, since `at` throws std::out_of_range for an unknown one.
const CamLookPoint& CameraLookPoints::For(const std::string& name) const
{
    static const std::map<std::string, CamLookPoint CameraLookPoints::*> points = {
        {"Engine", &CameraLookPoints::Engine}, {"Cannon", &CameraLookPoints::Cannon},
        {"Reloader", &CameraLookPoints::Reloader}, {"Armor", &CameraLookPoints::Armor},
        {"Tracks", &CameraLookPoints::Tracks}, {"Decal", &CameraLookPoints::Decal}};
    return this->*points.at(name);
}
}
