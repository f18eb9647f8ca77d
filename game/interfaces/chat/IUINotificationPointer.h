/*
 * Pairs a notice's text and picture with the kind of control it points at.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Sprite;
}

namespace KV
{
// The stated int base lets Type() be declared without the full enum.
enum class NPointerType : int;

/// A notice that points at a button.
class IUINotificationPointer
{
public:
    virtual ~IUINotificationPointer() = default;

    virtual std::string Text() const = 0;
    virtual engine::Ref<engine::Sprite> Sprite() const = 0;
    virtual NPointerType Type() const = 0;
};
}
