#include "game/core/values/SettingsContainer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SettingsContainer)

void SettingsContainer::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("settings", *m_settings);
}
}
