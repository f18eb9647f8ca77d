#pragma once

#include "engine/base/text/Json.h"

namespace engine
{
/// Merges `over` into `base`: objects field by field, components by class name, children by name.
Json Extended(const Json& base, const Json& over);
/// Returns whether the key holds a template's children or a scene's objects.
bool HoldsObjects(const std::string& key);
}
