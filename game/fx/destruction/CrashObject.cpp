/*
 * Swaps a whole scene object for its crashed version when the operation registered as "Crash" is
 * run, and offers the templates of a breakable thing as named fields. Nothing here swaps the two
 * versions back.
 */
#include "game/fx/destruction/CrashObject.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CrashObject)
ENGINE_CLASS(Breakable)

void CrashObject::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("defaultVersion", m_defaultVersion)("crashVersion", m_crashVersion)
        .Operation("Crash", this, &CrashObject::Crash);
}

void CrashObject::Crash()
{
    m_crashVersion->SetActive(true);
    m_defaultVersion->SetActive(false);
}

void Breakable::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("destroyedVersion", destroyedVersion)("explosion", explosion)("blastMark", blastMark);
}
}
