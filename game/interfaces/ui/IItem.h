#pragma once

#include "engine/base/Value.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
/// An item that places itself in a list by its index.
class IItem
{
public:
    virtual ~IItem() = default;

    virtual void Move(int index) = 0;
    virtual void Initialize(const engine::ValueList& parameters) = 0;
    virtual void DesrtoySelf() = 0;
    virtual void SetParent(engine::SceneObject& parent, bool worldPositionStays) = 0;
    virtual void UpdateText(const std::string& text) = 0;
};
}
