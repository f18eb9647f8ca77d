/*
 * Keeps a plane on the ground below a vehicle and shows it only while the shadows option is off.
 * The options decide whether the object is active, at creation and by message afterwards; the
 * physics step moves it with a ray against the terrain.
 */
#include "game/interfaces/fx/ShadowPlane.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ShadowPlane)

std::string ShadowPlane::Description() const { return Here().Name; }

void ShadowPlane::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("correctHeight", m_correctHeight);
}

void ShadowPlane::StepCreate()
{
    m_options->AddSubscriber(*this);
    m_shadowLayer = Layers::Mask({"Terrain"});
    Here().SetActive(!m_options->Shadows());
}

void ShadowPlane::StepDestroy() { m_options->RemoveSubscriber(*this); }

void ShadowPlane::Reaction(Message message, Params& parameters)
{
    // The message is tested first, because the parameters are only read as a setting and its new
    // value for SettingsChanged.
    if (message == Message::SettingsChanged &&
        PickByValue<GameSettingsParameter>(parameters) == GameSettingsParameter::Shadows)
        Here().SetActive(!PickByValue<bool>(parameters));
}

void ShadowPlane::StepPhysics()
{
    constexpr int period = 5;   // physics steps
    constexpr float farthestGround = 11;   // from a metre above the vehicle
    // Four of five steps end here, which saves rays; the plane moves on the fifth.
    if (++m_frame % period != 0)
        return;
    Vec3 vehicle = Here().Parent()->Position();
    Hit ground;
    // The ray starts a metre up, so it still finds ground slightly above the vehicle's origin, and
    // reaches 10 metres below that origin. On a miss the plane stays where it was.
    if (Physics::Ray(vehicle + Vec3::Up, -Vec3::Up, farthestGround, m_shadowLayer, ground))
        Here().SetPosition(ground.Point + Vec3::Up * m_correctHeight);
}
}
