#pragma once

#include "engine/base/Enum.h"

#include <optional>

namespace engine
{
class FieldList;
}

namespace KV
{
ENGINE_ENUM(PlatformType, PC = 0, Mobile = 1, WebGL = 2)

/// Which quality suits a device, by its memory.
struct QualitySystemRequirements
{
    using PlatformType = KV::PlatformType;

    void Fields(engine::FieldList& fields);
    std::optional<int> GetQualityByMinRequirements() const;   // none unless the device is weak
    std::optional<int> GetQualityByMaxRequirements() const;   // none unless it is strong
    /// None when the device is neither weak nor strong.
    std::optional<int> GetQualityByRequirements() const;

    PlatformType platformType = PlatformType::Mobile;
    // Below either minimum a device gets the lowest quality. All sizes are in MB.
    int minSystemMemorySize = 1500;
    int minGraphicsMemorySize = 500;
    int setMinQuality = 0;
    // With both of these it gets the highest quality.
    int systemMemorySize = 3000;
    int graphicsMemorySize = 1000;
    int setMaxQuality = 2;
};
}
