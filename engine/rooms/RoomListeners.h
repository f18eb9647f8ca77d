#pragma once

#include "engine/rooms/IRoomListener.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
/// Who hears the notices of a client: single listeners in the order in which they came, then the parts of scene
/// objects.
class RoomListeners
{
public:
    void Add(const Ref<IRoomListener>& listener);
    void Remove(const Ref<IRoomListener>& listener);
    void AddObject(const Ref<SceneObject>& object);
    void RemoveObject(const Ref<SceneObject>& object);
    void ClearObjects() { m_objects.clear(); }

    /// Nobody hears it twice. What one of them throws is logged.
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
