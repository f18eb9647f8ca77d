/*
 * Makes the present map reachable from anywhere, fades in its border grid as the player's vehicle
 * nears it, and picks random points on the ground. StepStart measures the grid and hides it. Each
 * MainTankAppeared event then starts the fading routine, which ends once the grid or the vehicle
 * is gone.
 */
#include "game/interfaces/data/maps/Map.h"

#include "engine/base/Global.h"
#include "engine/base/maths/Random.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Map)

namespace
{
constexpr const char* gridColour = "_Color";
Global<Ref<Map>> present;
}

Ref<Map> Map::Instance() { return *present; }
Ref<SceneObject> Map::MapCenter() { return *present ? (*present)->m_mapCenter : nullptr; }

void Map::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("outlineGrid", m_outlineGrid)("mapCenter", m_mapCenter)("mapCollider", m_mapCollider);
}

void Map::StepCreate()
{
    present = Ref<Map>(*this);
    Dispatcher::Subscribe(EventId::MainTankAppeared, Bind<&Map::OnMainTankAppeared>(this));
}

void Map::StepStart()
{
    constexpr float sideMargin = 80;
    constexpr float unseenShare = 0.7f;   // of the squared way to the border
    if (!m_outlineGrid)
        return;
    // The fade replaces only the alpha of this colour, so it is read before the first change.
    m_outlineGridColor = m_outlineGrid->OwnMaterial().GetColour(gridColour);
    Vec3 extents = m_outlineGrid->WorldBounds().Extents();
    // With extents of 480 and 500 the reach is min(400, 500) = 400 and the offset 0.7 * 160000 =
    // 112000, so the grid stays hidden up to about 335 units from its centre.
    float reach = std::min(extents.x - sideMargin, extents.z);
    m_offset = unseenShare * reach * reach;
    SetActiveOutlineGrid(false);
}

void Map::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::MainTankAppeared, Bind<&Map::OnMainTankAppeared>(this));
    // A newer map may already have taken the place, and it must not be cleared.
    if (*present == Ref<Map>(*this))
        present = Ref<Map>();
}

void Map::SetActiveOutlineGrid(bool active)
{
    m_isOutlineGridActivated = active;
    if (m_outlineGrid)
        m_outlineGrid->SwitchOn(active);
}

void Map::OnMainTankAppeared(EventId, const EventInfo&)
{
    // The event can come again for a new vehicle, and two routines would both set the grid's
    // colour.
    StopRoutine(m_fader);
    m_fader = RunRoutine(FadeOutlineGrid());
}

/// The nearer the player's vehicle is to the border, the more of the grid shows.
Routine Map::FadeOutlineGrid()
{
    while (m_outlineGrid && m_battleController->CurrentUnit())
    {
        Vec3 way = m_outlineGrid->Here().Position() - m_battleController->CurrentUnit()->Position();
        float beyond = way.x * way.x + way.z * way.z - m_offset;
        // Distances stay squared, which saves the root. With an offset of 112000, a vehicle 400
        // units away gives 48000 / 112000, an alpha of about 0.43. An offset of 0 would divide by
        // zero, so the grid stays hidden.
        float alpha = m_offset > 0 ? std::clamp(beyond / m_offset, 0.f, 1.f) : 0;
        if ((alpha > 0) != m_isOutlineGridActivated)
            SetActiveOutlineGrid(alpha > 0);
        Colour colour = m_outlineGridColor;
        colour.a = alpha;
        m_outlineGrid->OwnMaterial().SetColour(gridColour, colour);
        co_await Seconds(0.1);
    }
}

/// Only correct for a map that is centred on the origin.
Vec3 Map::FindRandomPointOnMap() const
{
    constexpr float belowTop = 10, farDown = 10000;
    Bounds bounds = m_mapCollider->WorldBounds();
    float z = Random::Global().Range(bounds.Min.z, bounds.Max.z);
    float x = Random::Global().Range(bounds.Min.x, bounds.Max.x);
    // The bounds are already in world space and the centre is added to them, hence the limit to
    // the origin. There the range of x is symmetric, so the minus sign does no harm.
    Vec3 origin = m_mapCenter->Position() + Vec3{-x, bounds.Max.y - belowTop, z};
    Hit ground;
    // The ray takes the first hit on any layer, so the point can lie on an object above the
    // ground. A miss gives a default Vec3.
    return Physics::Ray(origin, Vec3::Up * -1.f, farDown, Layers::All, ground) ? ground.Point : Vec3();
}
}
