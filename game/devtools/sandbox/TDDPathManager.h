/*
 * Serves IBotRoutes from the dispatcher's presets: a vehicle is registered by its bot's id, and
 * its destination can be asked for or heard of through the event.
 */
#pragma once

#include "engine/base/objects/Action.h"
#include "engine/scene/Component.h"
#include "game/interfaces/bots/IBotRoutes.h"

namespace KV
{
class TDDBotDispatcher;

/// Moves each bot's destination along its preset's waypoints, and draws its route. Development builds only.
class TDDPathManager final : public engine::Component, public virtual IBotRoutes
{
public:
    void SetBotTransform(int viewId, engine::Ref<engine::SceneObject> transform) override;
    engine::Vec3 GetNextPosition(int viewId) override;
    // Gives out the member itself, so that listeners join the very action that StepFrame raises.
    engine::Action<int, engine::Vec3>& DynamicDestinationChangedEvent() override { return m_destinationChanged; }

    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    // Off unless the scene's field turns it on.
    bool m_movementByPoints = false;
    engine::Ref<TDDBotDispatcher> m_dispatcher;
    engine::Action<int, engine::Vec3> m_destinationChanged;
};
}
