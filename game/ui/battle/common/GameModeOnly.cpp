/*
 * Compares the modes once, at the component's start, and only ever switches the object off; a
 * match leaves it as it is.
 */
#include "game/ui/battle/common/GameModeOnly.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/data/GameData.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(GameModeOnly)

void GameModeOnly::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("mode", m_mode);
}

void GameModeOnly::StepStart()
{
    if (GameData::Mode() != m_mode)
        Here().SetActive(false);
}
}
