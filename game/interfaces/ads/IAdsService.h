#pragma once

namespace KV
{
/// Marks a service that shows advertisements between two screens.
class IAdsService
{
public:
    virtual ~IAdsService() = default;
};
}
