#include "game/settings/model/QualitySystemRequirements.h"

#include "engine/base/App.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
void QualitySystemRequirements::Fields(FieldList& fields)
{
    fields("platformType", platformType)("minSystemMemorySize", minSystemMemorySize);
    fields("minGraphicsMemorySize", minGraphicsMemorySize)("setMinQuality", setMinQuality);
    fields("systemMemorySize", systemMemorySize)("graphicsMemorySize", graphicsMemorySize);
    fields("setMaxQuality", setMaxQuality);
}

std::optional<int> QualitySystemRequirements::GetQualityByRequirements() const
{
    if (App::DeviceMemory() < minSystemMemorySize || App::GraphicsMemory() < minGraphicsMemorySize)
        return setMinQuality;
    if (App::DeviceMemory() >= systemMemorySize && App::GraphicsMemory() >= graphicsMemorySize)
        return setMaxQuality;
    return std::nullopt;
}
}
