#pragma once

namespace KV
{
/// Marks a record that changes parameters of its vehicle.
class IStatGainer
{
public:
    virtual ~IStatGainer() = default;
};
}
