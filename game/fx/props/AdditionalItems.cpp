/*
 * Moves loose parts onto a vehicle and tilts them as a wheel travels. AdditionalItems first
 * completes its references, then either hides both groups or attaches them and adds an
 * AdditionalItem to each child. From then on each item works alone, following one randomly picked
 * wheel.
 */
#include "game/fx/props/AdditionalItems.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/tools/MiscTools.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/Wheel.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(AdditionalItems)

void AdditionalItems::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("body", m_body)("turret", m_turret)("additionalBody", m_additionalBody)(
        "additionalTurret", m_additionalTurret);
}

void AdditionalItems::InitComponents()
{
    // References that are already set are kept; a path that leads nowhere leaves its reference
    // empty.
    for (auto [object, path] : {std::pair(&m_body, "Body"), std::pair(&m_turret, "Body/Turret"),
             std::pair(&m_additionalBody, "AdditionalItems/Body"),
             std::pair(&m_additionalTurret, "AdditionalItems/Turret")})
        if (!*object)
            *object = Here().Find(path);
}

void AdditionalItems::StepStart()
{
    InitComponents();
    bool areShown = !m_input->IsMobile() || m_options->AddObj();
    for (const auto& [root, carrier] : {std::pair(m_additionalBody, m_body), std::pair(m_additionalTurret, m_turret)})
        if (root && areShown)
            Attach(*root, carrier);
        else if (root)
            root->SetActive(false);
}

void AdditionalItems::Attach(SceneObject& root, const Ref<SceneObject>& carrier)
{
    // Without a carrier the group stays where it is, but its children still become loose parts.
    if (carrier)
        root.SetParent(carrier);
    for (const Ref<SceneObject>& item : root.Children())
        item->Add<AdditionalItem>();
}

void AdditionalItem::StepStart()
{
    m_startEulerAngles = Here().LocalAngles();
    // Brings the angle into a signed range, so 350 becomes -10.
    if (m_startEulerAngles.x > 180)
        m_startEulerAngles.x -= 360;
    // Gives each part its own strength, from -60 to -240 with the default.
    m_maxAngle *= Random::Global().Range(0.5f, 2.f);
    std::vector<Ref<Wheel>> wheels = Here().Root().AllBelow<Wheel>(Inactive::Skip);
    if (wheels.empty())
        return Log::Error("A loose part needs a vehicle with wheels", this);
    m_wheel = MiscTools::GetRandomItem(wheels);
}

void AdditionalItem::StepFrame()
{
    constexpr Vec3 axis{-1, 0, 0};
    // Counting from the start angles avoids drift. A wheel 0.1 above its start gives -0.1 * -120 =
    // 12, which the axis turns into -12 degrees about x.
    if (m_wheel)
        Here().SetLocalAngles(m_startEulerAngles +
            axis * ((m_wheel->StartPosition().y - m_wheel->Here().LocalPosition().y) * m_maxAngle));
}
}
