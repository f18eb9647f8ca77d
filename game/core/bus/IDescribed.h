#pragma once

#include <string>

namespace KV
{
/// Says in log lines who it is: "[MainData] Hangar".
class IDescribed
{
public:
    virtual ~IDescribed() = default;
    virtual std::string Description() const = 0;
};
}
