#pragma once

#include "engine/base/objects/Object.h"
#include "engine/base/text/Json.h"

// Authoring aids that fill a scene's components from the list at `key` of a stored document. A component takes the
// entry whose "id" stands in its object's name, before or after the first "_". Two components with one id, and an entry
// that is no object, throw.
namespace KV
{
class BodykitInEditor;
class HangarVehicle;

void ImportComponentsVehicleInfo(
    const std::vector<engine::Ref<HangarVehicle>>& vehicles, const engine::Json& data, const std::string& key);
void ImportComponentsBodykitInEditor(
    const std::vector<engine::Ref<BodykitInEditor>>& bodykits, const engine::Json& data, const std::string& key);
}
