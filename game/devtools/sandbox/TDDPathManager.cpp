#include "game/devtools/sandbox/TDDPathManager.h"

#include "engine/base/App.h"
#include "engine/base/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/devtools/aids/GizmoArrow.h"
#include "game/devtools/sandbox/TDDBotDispatcher.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TDDPathManager)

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
    throw std::out_of_range("no spawn preset has the view " + std::to_string(viewId));
}

void TDDPathManager::StepFrame()
{
    constexpr float probeAhead = 2, arrivalDistance = 2.5f;
    if (!m_movementByPoints || !App::IsDevelopment())
        return;
    for (TDDBotDispatcher::SpawnPreset& preset : m_dispatcher->SpawnPresets())
    {
        if (!preset.VehicleTransform)
            continue;
        const Vec3 position = preset.VehicleTransform->Position();
        GizmoArrow().Draw(
            position + Vec3::Up, preset.Destination() + Vec3::Up, 0, m_dispatcher->GetColorDebug(preset.photonViewId));
        if (Distance(position + preset.VehicleTransform->Forward() * probeAhead, preset.Destination()) >=
            arrivalDistance)
            continue;
        preset.currentWaypoint = (preset.currentWaypoint + 1) % int(preset.points.size());
        m_destinationChanged(preset.photonViewId, preset.Destination());
    }
}
}
