#pragma once

namespace KV
{
/// Registers the device for push messages.
class IPushWoosh
{
public:
    virtual ~IPushWoosh() = default;

    virtual bool HasService() const = 0;   // else nobody can send the player anything
};
}
