#pragma once

#include "engine/base/maths/Math.h"

namespace KV
{
/// A game server as the player picks it.
class IUIServer
{
public:
    virtual ~IUIServer() = default;

    virtual std::string Name() const = 0;
    virtual std::string ShortName() const = 0;
    virtual bool Active() const = 0;
    virtual bool Debug() const = 0;
    virtual engine::Colour Color() const = 0;   // of the ping
    virtual int Ping() const = 0;   // ms, at most 999
    virtual bool Current() const = 0;
    virtual void UpdatePing() = 0;
};
}
