#pragma once

#include "engine/rooms/IRoomListener.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
/// The listeners of a room client: single ones in the order of adding, then the components of scene objects.
class RoomListeners
{
public:
    void Add(const Ref<IRoomListener>& listener);
    void Remove(const Ref<IRoomListener>& listener);
    void AddObject(const Ref<SceneObject>& object);
    void RemoveObject(const Ref<SceneObject>& object);
    void ClearObjects() { m_objects.clear(); }

    /// Calls each listener once. Exceptions are logged.
    void Tell(const std::function<void(IRoomListener&)>& tell) const;
    template<class... P>
    void Tell(void (IRoomListener::*notice)(P...), const std::type_identity_t<P>&... arguments) const
    {
        Tell([&](IRoomListener& listener) { (listener.*notice)(arguments...); });
    }

private:
    std::vector<Weak<IRoomListener>> m_listeners;
    std::vector<Ref<SceneObject>> m_objects;
};
}
