/*
 * Switches off the listed scene objects when the component starts. The list comes from the
 * "amazonObjects" field, which has to be filled before StepStart.
 */
#include "game/economy/bank/platform/AndroidMarket.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(AndroidMarket)

void AndroidMarket::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("amazonObjects", m_amazonObjects);
}

void AndroidMarket::StepStart()
{
    for (const Ref<SceneObject>& object : m_amazonObjects)
        object->SetActive(false);
}
}
