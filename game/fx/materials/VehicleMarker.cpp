/*
 * Switches the outlines on a vehicle's meshes when it is marked or unmarked. Init must come first:
 * it collects the outlines in m_outlines, gives those of the player's own vehicle special settings
 * and switches them on. Zoom events lead to ChangeOutlineWidth, which passes the camera's zoom
 * state to the outlines.
 */
#include "game/fx/materials/VehicleMarker.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/DrawnMesh.h"
#include "engine/resources/Resources.h"
#include "engine/scene/SceneObject.h"
#include "game/fx/materials/Outline.h"
#include "game/fx/materials/OutlinerSO.h"
#include "game/interfaces/fx/MaterialsContainer.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(VehicleMarker)

void VehicleMarker::Init(IUnitBehaviour& vehicle)
{
    m_unit = vehicle;
    // Removing the handler first keeps a repeated Init from subscribing it twice.
    Dispatcher::Unsubscribe(EventId::ZoomStateChanged, Bind<&VehicleMarker::OnZoomStateChanged>(this));
    Dispatcher::Subscribe(EventId::ZoomStateChanged, Bind<&VehicleMarker::OnZoomStateChanged>(this));

    // Null for other vehicles, whose outlines keep their settings and wait for SetMarkedStatus.
    Ref<OutlinerSO> own = vehicle.IsMine() ? Resources::Load<OutlinerSO>("Edgeglow/Ignore_Outliner") : nullptr;
    m_outlines.clear();
    for (const Ref<DrawnMesh>& renderer : Here().GetOrAdd<MaterialsContainer>().Renderers())
    {
        if (!renderer)
            Log::Error("[VehicleMarker] Alarm!!! " + Here().Name + ", some renderer is NONE: " + Here().Name, this);
        Ref<Outline> outline = renderer ? renderer->Here().Get<Outline>() : nullptr;
        // A missing renderer is logged and then skipped here, as is a mesh that has no outline.
        if (!outline)
            continue;
        m_outlines.push_back(outline);
        if (own)
        {
            outline->SetOutliner(own);
            outline->SwitchOn(true);
        }
    }
    ChangeOutlineWidth();
}

void VehicleMarker::StepStart()
{
    if (Ref<IUnitBehaviour> unit = Here().Get<IUnitBehaviour>())
        unit->AddSubscriber(*this);
}

void VehicleMarker::StepDestroy()
{
    // The dispatcher must not call a marker that is gone.
    Dispatcher::Unsubscribe(EventId::ZoomStateChanged, Bind<&VehicleMarker::OnZoomStateChanged>(this));
}

void VehicleMarker::SetMarkedStatus(bool marked)
{
    // An unchanged status does nothing. As m_marked starts as false, unmarking a vehicle that was
    // never marked leaves the outlines switched on by Init as they are.
    if (std::exchange(m_marked, marked) == marked)
        return;
    std::erase(m_outlines, nullptr);
    for (const Ref<Outline>& outline : m_outlines)
        outline->SwitchOn(marked);
    if (marked)
        ChangeOutlineWidth();
}

void VehicleMarker::ChangeOutlineWidth()
{
    // No camera counts as not zoomed.
    for (const Ref<Outline>& outline : m_outlines)
        if (outline)
            outline->SetZoomState(m_mainCamera && m_mainCamera->Zoom());
}

void VehicleMarker::OnZoomStateChanged(EventId, const EventInfo&)
{
    if (m_unit && !m_unit->IsDestroyed() && m_marked)
        ChangeOutlineWidth();
}
}
