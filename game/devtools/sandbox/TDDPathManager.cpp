/*
 * Leads bots around their waypoints. StepFrame draws the route of each preset that has a vehicle,
 * and when the vehicle arrives it moves the preset's index on and raises the event with the bot's
 * id and new destination. The index lives in the dispatcher's presets, so GetNextPosition and the
 * dispatcher's ResetPresets work on the same one.
 */
#include "game/devtools/sandbox/TDDPathManager.h"

#include "engine/base/App.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/DebugDraw.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/bots/ai/BotAI.h"
#include "game/devtools/aids/GizmoArrow.h"
#include "game/devtools/sandbox/TDDBotDispatcher.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TDDPathManager)

namespace
{
/// Draws the loop of waypoints in the bot's colour, an arrow to the next one, and in white the path that the bot found.
void DrawRoute(const TDDBotDispatcher::SpawnPreset& preset, Colour colour)
{
    constexpr Vec3 lift{0, 1.5f, 0};   // clears the bumps of the ground
    constexpr float waypointRadius = 1;
    for (size_t i = 0; i < preset.points.size(); ++i)
    {
        const Vec3 point = preset.points[i]->Position() + lift;
        DebugDraw::Sphere(point, waypointRadius, colour);
        // The remainder closes the loop: of four points, the last, 3, is joined to 0.
        DebugDraw::Line(point, preset.points[(i + 1) % preset.points.size()]->Position() + lift, colour);
    }
    // Needs a vehicle, so StepFrame passes over presets without one before it calls this.
    GizmoArrow().Draw(preset.VehicleTransform->Position() + lift, preset.Destination() + lift, waypointRadius, colour);

    const Ref<IUnitBehaviour> unit = preset.VehicleTransform->GetBelow<IUnitBehaviour>(Inactive::Skip);
    const Ref<BotAI> ai = unit ? unit->BotAI().As<BotAI>() : nullptr;
    const std::vector<Vec3> path = ai ? ai->Path() : std::vector<Vec3>();
    // Starts at 1 to join each point to the one before, so a path of one point or none draws
    // nothing. At half the lift, 0.75, the path stays apart from the loop at 1.5.
    for (size_t i = 1; i < path.size(); ++i)
        DebugDraw::Line(path[i - 1] + lift / 2, path[i] + lift / 2, Colour::White);
}
}

void TDDPathManager::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("_movementByPoints", m_movementByPoints)("dispatcher", m_dispatcher);
}

void TDDPathManager::SetBotTransform(int viewId, Ref<SceneObject> transform)
{
    m_dispatcher->SetBotTransform(viewId, transform);
}

Vec3 TDDPathManager::GetNextPosition(int viewId)
{
    for (const TDDBotDispatcher::SpawnPreset& preset : m_dispatcher->SpawnPresets())
        if (preset.photonViewId == viewId)
            return preset.Destination();
    // Any position would pass for a real destination, so an unknown id throws.
    throw std::out_of_range("no spawn preset has the view " + std::to_string(viewId));
}

void TDDPathManager::StepFrame()
{
    constexpr float probeAhead = 2, arrivalDistance = 2.5f;
    // With the switch off, or outside development builds, waypoints don't advance either, and
    // GetNextPosition keeps giving the same place.
    if (!m_movementByPoints || !App::IsDevelopment())
        return;
    for (TDDBotDispatcher::SpawnPreset& preset : m_dispatcher->SpawnPresets())
    {
        if (!preset.VehicleTransform)
            continue;
        const Vec3 position = preset.VehicleTransform->Position();
        DrawRoute(preset, m_dispatcher->GetColorDebug(preset.photonViewId));
        // Measured from a point 2 ahead of the vehicle: on level ground one that heads straight
        // for the waypoint arrives at less than 4.5 from it, one that faces away only at less than
        // 0.5.
        if (Distance(position + preset.VehicleTransform->Forward() * probeAhead, preset.Destination()) >=
            arrivalDistance)
            continue;
        // The list can't be empty here, since Destination would have thrown above, so the
        // remainder is defined. The cast keeps the sum signed.
        preset.currentWaypoint = (preset.currentWaypoint + 1) % int(preset.points.size());
        // Raised after the index has moved, so a listener that calls GetNextPosition gets the same
        // place as the event carries.
        m_destinationChanged(preset.photonViewId, preset.Destination());
    }
}
}
