/*
 * Compares the device's memory with two sets of thresholds and suggests a quality. The test for
 * weak devices comes first, and the one for strong devices runs only if it gives nothing.
 * platformType takes no part in either.
 */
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

std::optional<int> QualitySystemRequirements::GetQualityByMinRequirements() const
{
    // One shortfall is enough: by the default values, 1400 MB of system memory is weak whatever
    // the graphics memory. A negative setMinQuality switches this rule off.
    const bool isWeak = App::DeviceMemory() < minSystemMemorySize || App::GraphicsMemory() < minGraphicsMemorySize;
    return isWeak && setMinQuality >= 0 ? std::optional(setMinQuality) : std::nullopt;
}

std::optional<int> QualitySystemRequirements::GetQualityByMaxRequirements() const
{
    const bool isStrong = App::DeviceMemory() >= systemMemorySize && App::GraphicsMemory() >= graphicsMemorySize;
    return isStrong && setMaxQuality >= 0 ? std::optional(setMaxQuality) : std::nullopt;
}

std::optional<int> QualitySystemRequirements::GetQualityByRequirements() const
{
    // By the default values, 2000 and 700 MB pass neither test and give none.
    const std::optional<int> lowest = GetQualityByMinRequirements();
    return lowest ? lowest : GetQualityByMaxRequirements();
}
}
