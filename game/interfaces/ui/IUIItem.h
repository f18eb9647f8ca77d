#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Sprite;
}

namespace KV
{
enum class Status : int;

/// An entry that the UI's lists, slots and cards can show.
class IUIItem
{
public:
    virtual ~IUIItem() = default;

    virtual int ID() const = 0;
    virtual std::string Name() const = 0;   // often a text key
    virtual engine::Ref<engine::Sprite> Sprite() const = 0;
    virtual KV::Status Status() const = 0;
};
}
