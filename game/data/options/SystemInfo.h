#pragma once

#include "engine/base/text/Json.h"

namespace KV
{
/// Facts about this machine. Unknown ones are empty or 0.
struct SystemInfo
{
    static SystemInfo Collect();
    /// The form field "SystemInfo" of the options request.
    engine::Json ToJson() const;

    std::string deviceModel;
    std::string processorType;
    int processorCount = 0;
    int processorFrequency = 0;   // MHz
    int systemMemorySize = 0;   // MB
    int graphicsMemorySize = 0;   // MB
    int graphicsShaderLevel = 0;
    std::string graphicsDeviceName;
    std::string operatingSystem;
};
}
