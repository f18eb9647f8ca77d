/*
 * Binds the field name "wrapper" to the one reference that this component holds and hands out
 * through Wrapper.
 */
#include "game/progression/lessons/TutorialHolder.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TutorialHolder)

void TutorialHolder::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("wrapper", m_wrapper);
}
}
