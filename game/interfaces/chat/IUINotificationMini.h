/*
 * Gives read access to the two texts and the picture of a notice, with no way to change them here.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Sprite;
}

namespace KV
{
/// A small notice of two lines.
class IUINotificationMini
{
public:
    virtual ~IUINotificationMini() = default;

    virtual std::string Text1() const = 0;
    virtual std::string Text2() const = 0;
    virtual engine::Ref<engine::Sprite> Sprite() const = 0;
};
}
