#pragma once

#include <cstdint>
#include <string>

namespace KV
{
/// A bundle on a server or on this device.
struct Bundleinfo
{
    std::string bundleName;
    std::string pathOrUri;
    std::string hash;
    int64_t size = 0;   // 0: unknown
};
}
