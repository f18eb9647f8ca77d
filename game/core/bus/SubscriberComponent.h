#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// A component that subscribes to the message bus. Log lines name it by its class and its scene object.
template<class Base = engine::Component> class SubscriberComponent : public Base, public virtual ISubscriber
{
public:
    /// "[EngineSound] name of the scene object"
    std::string Description() const override
    {
        return "[" + engine::Class::Of(typeid(*this)).Name() + "] " + this->Here().Name;
    }
    /// Renames the scene object.
    void SetDescription(const std::string& name) { this->Here().Name = name; }
};
}
