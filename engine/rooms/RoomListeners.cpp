/*
 * Keeps the listeners and calls them in a fixed order. Tell first gathers strong references to the
 * living ones and only then calls them, so a callback may add or remove listeners without
 * disturbing the round; one removed during it may still be called.
 */
#include "engine/rooms/RoomListeners.h"

#include "engine/scene/World.h"

namespace engine
{
void RoomListeners::Add(const Ref<IRoomListener>& listener)
{
    // Adding a listener again moves it to the end.
    Remove(listener);
    m_listeners.push_back(listener);
}

void RoomListeners::Remove(const Ref<IRoomListener>& listener)
{
    std::erase_if(m_listeners, [&](const Weak<IRoomListener>& known) { return !known || known.Lock() == listener; });
}

void RoomListeners::AddObject(const Ref<SceneObject>& object)
{
    RemoveObject(object);
    m_objects.push_back(object);
}

void RoomListeners::RemoveObject(const Ref<SceneObject>& object)
{
    std::erase_if(m_objects, [&](const Ref<SceneObject>& known) { return !known || known == object; });
}

void RoomListeners::Tell(const std::function<void(IRoomListener&)>& tell) const
{
    std::vector<Ref<IRoomListener>> listeners;
    for (const Weak<IRoomListener>& listener : m_listeners)
        if (listener)
            listeners.push_back(listener.Lock());
    for (const Ref<SceneObject>& object : m_objects)
        if (object)
            for (const Ref<IRoomListener>& part : object->GetAll<IRoomListener>())
                if (std::ranges::find(listeners, part) == listeners.end())
                    listeners.push_back(part);

    for (const Ref<IRoomListener>& listener : listeners)
        if (listener)
            World::Guard("a notice of the rooms failed", &*listener.As<Object>(), [&] { tell(*listener); });
}
}
