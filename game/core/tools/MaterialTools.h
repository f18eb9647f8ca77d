#pragma once

#include <string>

namespace engine
{
class DrawnMesh;
}

namespace KV
{
enum class MaterialQualityLevel : int;

/// Gives everything that is drawn the variants of its materials for this level. They arrive in later frames; where
/// there is none, the present material stays.
void ChangeMaterialQuality(MaterialQualityLevel level);
void ChangeMaterialQuality(engine::DrawnMesh& drawn, MaterialQualityLevel level);

/// "Road_mat" becomes "Road_max".
std::string GetMaterialName(MaterialQualityLevel level, std::string name);
}
