#include "game/core/values/GlobalMaxSettings.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(GlobalMaxSettings)

void GlobalMaxSettings::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("maximalSettings", m_maximalSettings);
}

float GlobalMaxSettings::GetMaxParameter(Setting name) const
{
    if (m_maximalSettings.Contains(name))
        return m_maximalSettings[name]->Max();
    Log::Error("GetMaxParameter() " + NameOf(name) + " == NULL");
    return 0;
}
}
