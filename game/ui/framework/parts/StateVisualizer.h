#pragma once

#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

namespace KV
{
/// Objects that are seen while all of these flags are set.
template<class T> struct VisualState
{
    std::vector<T> states;
    std::vector<engine::Ref<engine::SceneObject>> gameObjectsToSetActive;

    void Fields(engine::FieldList& fields)
    {
        fields("states", states)("gameObjectsToSetActive", gameObjectsToSetActive);
    }
};

/// Shows and hides objects by the flags of a state. An object of several entries follows the last one.
class StateVisualizer : public engine::Component
{
protected:
    template<class T> static void SetState(T state, const std::vector<VisualState<T>>& entries)
    {
        for (const VisualState<T>& entry : entries)
        {
            bool isSeen =
                std::ranges::all_of(entry.states, [=](T flag) { return (int(state) & int(flag)) == int(flag); });
            for (const engine::Ref<engine::SceneObject>& object : entry.gameObjectsToSetActive)
                if (object)
                    object->SetActive(isSeen);
        }
    }
};
}
