/*
 * Gathers facts about a Linux machine and turns them into JSON. Collect reads the model from
 * sysfs, the processor from /proc/cpuinfo, the system name from uname and the rest from the
 * engine; ToJson then writes the stored fields without asking the system again. Collect reads
 * graphicsCard, so the card must exist before the call.
 */
#include "game/data/options/SystemInfo.h"

#include "engine/base/App.h"
#include "engine/base/text/Text.h"
#include "engine/render/GraphicsCard.h"

#include <sys/utsname.h>

using namespace engine;

namespace KV
{
namespace
{
// A file that can't be opened leaves the line empty, which stands for an unknown fact.
std::string FirstLine(const char* file)
{
    std::string line;
    std::ifstream stream(file);
    std::getline(stream, line);
    return line;
}

/// Returns a field of the first processor in /proc/cpuinfo, such as "model name".
std::string OfProcessor(std::string_view name)
{
    // The first matching line wins. "cpu MHz : 2400.52" is cut after the colon and trimmed to
    // "2400.52", from which atoi in Collect makes 2400.
    std::ifstream stream("/proc/cpuinfo");
    for (std::string line; std::getline(stream, line);)
        if (line.starts_with(name))
            return std::string(Trimmed(std::string_view(line).substr(line.find(':') + 1)));
    // An empty text becomes 0 when Collect passes it to atoi.
    return "";
}
}

SystemInfo SystemInfo::Collect()
{
    // Zeroed first, so that the names are empty texts if uname fails.
    utsname system{};
    uname(&system);
    return {
        .deviceModel = FirstLine("/sys/class/dmi/id/product_name"),
        .processorType = OfProcessor("model name"),
        .processorCount = int(std::thread::hardware_concurrency()),
        .processorFrequency = std::atoi(OfProcessor("cpu MHz").c_str()),
        .systemMemorySize = App::DeviceMemory(),
        .graphicsMemorySize = App::GraphicsMemory(),
        .graphicsShaderLevel = graphicsCard->shaderLevel,
        .graphicsDeviceName = graphicsCard->name,
        .operatingSystem = std::string(system.sysname) + " " + system.release,
    };
}

Json SystemInfo::ToJson() const
{
    return Json::Object({
        {"deviceType", "Desktop"},
        {"deviceModel", deviceModel},
        {"systemMemorySize", systemMemorySize},
        {"processorType", processorType},
        {"processorCount", processorCount},
        {"processorFrequency", processorFrequency},
        {"graphicsDeviceType", "OpenGL"},
        {"graphicsDeviceName", graphicsDeviceName},
        {"graphicsMemorySize", graphicsMemorySize},
        {"graphicsShaderLevel", graphicsShaderLevel},
        {"operatingSystem", operatingSystem},
    });
}
}
