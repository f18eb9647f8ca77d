#include "game/vehicles/parts/CrashTransformVehicle.h"

#include "engine/base/maths/Random.h"
#include "engine/base/objects/Creatable.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/physics/MeshShape.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Particles.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/tools/SceneTools.h"
#include "game/interfaces/data/GameData.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CrashTransformVehicle)

void CrashTransformVehicle::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("turret", m_turret)("speedFall", m_speedFall);
}

void CrashTransformVehicle::Init()
{
    if (Ref<NavObstacle> obstacle = Here().Get<NavObstacle>())
        obstacle->Carve = true;
}

void CrashTransformVehicle::Crash(Rotation turretRotation)
{
    Here().SetParent(nullptr);
    SetLayer(Here(), Layers::Number("Default"));
    if (m_turret)
        m_turret->SetTurn(turretRotation);
    Land();
    Here().SetActive(true);
    for (const Ref<RigidBody>& piece : Here().AllBelow<RigidBody>(Inactive::Skip))
        Throw(*piece);
    RunRoutine(Clear());
}

/// Pieces fly up and away from the middle. They touch only the ground, and never a car.
void CrashTransformVehicle::Throw(RigidBody& piece) const
{
    constexpr float leastRise = 8, mostRise = 13, outwards = 5;   // metres a second
    constexpr float spin = 14;   // radians a second
    SetLayer(piece.Here(), Layers::Number("Debris"));
    const Vec3 way = Normalised(OnPlane(piece.Here().Position() - Here().Position(), Vec3::Up));
    Random& random = Random::Global();
    piece.SetVelocity(Vec3::Up * random.Range(leastRise, mostRise) + way * outwards + random.InSphere() * 2);
    piece.SetAngularVelocity(random.InSphere() * spin);
}

/// A car that is destroyed in a jump or on two wheels would leave a wreck that hangs there.
void CrashTransformVehicle::Land()
{
    constexpr float unevenness = 0.3f;   // of ground on which a car stands
    constexpr float farDown = 50;
    const Vec3 position = Here().Position();
    Hit ground;
    if (Physics::Ray(
            position + Vec3::Up, -Vec3::Up, farDown, Layers::Mask({"Default", "Terrain"}), ground, Triggers::Ignore) &&
        position.y - ground.Point.y > unevenness)
        Here().SetPose(ground.Point, Rotation::Facing(OnPlane(Here().Forward(), ground.Normal), ground.Normal));
}

Routine CrashTransformVehicle::Clear()
{
    co_await Seconds(GameData::options->timeBeforeCleaningUnits);

    if (Ref<NavObstacle> obstacle = Here().Get<NavObstacle>())
        obstacle->SwitchOn(false);
    for (const Ref<Particles>& fire : Here().AllBelow<Particles>(Inactive::Skip))
        fire->Stop();   // now, so that no smoke is left to vanish with the wreck
    for (const Ref<RigidBody>& piece : Here().AllBelow<RigidBody>(Inactive::Skip))
        piece->SwitchOn(false);   // they sink with the wreck
    float height = 0;
    for (const Ref<MeshShape>& collider : Here().AllBelow<MeshShape>(Inactive::Skip))
    {
        height += collider->WorldBounds().Size().y;
        collider->SwitchOn(false);
    }

    const float lowest = Here().Position().y - 2 * height;
    while (Here().Position().y > lowest)
    {
        co_await AfterDrawing();
        Here().SetPosition(Here().Position() - Vec3::Up * m_speedFall * Time().FrameTime());
    }
    Destroy(Here());
}
}
