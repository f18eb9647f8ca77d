#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Sprite;
}

namespace KV
{
enum class ActionButtonType : int;

/// A notification from the server, with its buttons.
class IUINotification
{
public:
    virtual ~IUINotification() = default;

    virtual int ID() const = 0;
    virtual bool Loaded() const = 0;   // the picture has come, or will not
    virtual engine::Ref<engine::Sprite> Sprite() const = 0;
    virtual void SetSprite(engine::Ref<engine::Sprite> sprite) = 0;
    virtual std::string Title() const = 0;
    virtual std::string Message() const = 0;
    virtual std::string ImageUri() const = 0;
    virtual const std::vector<std::string>& Buttons() const = 0;   // their titles
    virtual ActionButtonType Button(int index) = 0;   // presses it
};
}
