#pragma once

#include <string>

namespace KV
{
/// Provides a name for log lines, such as "[MainData] Hangar".
class IDescribed
{
public:
    virtual ~IDescribed() = default;
    virtual std::string Description() const = 0;
};
}
