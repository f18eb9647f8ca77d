#pragma once

#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/tools/SceneTools.h"

namespace KV
{
/// Objects that are active while all of the listed flags are set.
template<class T> struct VisualState
{
    std::vector<T> states;
    std::vector<engine::Ref<engine::SceneObject>> gameObjectsToSetActive;

    void Fields(engine::FieldList& fields)
    {
        fields("states", states)("gameObjectsToSetActive", gameObjectsToSetActive);
    }
};

/// Activates and deactivates objects by the flags of a state. For an object in several entries, the last one wins.
class StateVisualizer : public engine::Component
{
protected:
    template<class T> static void SetState(T state, const std::vector<VisualState<T>>& entries)
    {
        for (const VisualState<T>& entry : entries)
        {
            bool isSeen =
                std::ranges::all_of(entry.states, [=](T flag) { return (int(state) & int(flag)) == int(flag); });
            SetObjectsActivity(entry.gameObjectsToSetActive, isSeen);
        }
    }
};
}
