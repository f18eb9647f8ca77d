#pragma once

namespace KV
{
/// Registers the device for push messages.
class IPushWoosh
{
public:
    virtual ~IPushWoosh() = default;
};
}
