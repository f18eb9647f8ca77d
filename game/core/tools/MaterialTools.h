#pragma once

#include <string>

namespace engine
{
class DrawnMesh;
}

namespace KV
{
enum class MaterialQualityLevel : int;

/// Switches every drawn mesh to its materials' variants for this level. They load asynchronously; a material without a
/// variant stays.
void ChangeMaterialQuality(MaterialQualityLevel level);
void ChangeMaterialQuality(engine::DrawnMesh& drawn, MaterialQualityLevel level);

/// Returns the name of the variant for this level: "Road_mat" becomes "Road_max".
std::string GetMaterialName(MaterialQualityLevel level, std::string name);
}
