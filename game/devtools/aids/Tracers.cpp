/*
 * Reports through the log what a developer wants to know about a running scene: switching of an
 * object, the amount of debris, and the state of an injected service. The first and last report by
 * themselves from the component's steps, while the count runs when its operation is called.
 */
#include "game/devtools/aids/Tracers.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "game/core/tools/SceneTools.h"
#include "game/fx/destruction/CrashableObjectDebris.h"
#include "game/interfaces/fx/IEffects.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(LogGameObjectStateChange)
ENGINE_CLASS(CrushUobjectCounter)
ENGINE_CLASS(TestUeser)

void LogGameObjectStateChange::StepActivate() { Log::Error(GetFullTransformName(Here()) + " OnEnable"); }
void LogGameObjectStateChange::StepDeactivate() { Log::Error(GetFullTransformName(Here()) + " OnDisable"); }

void CrushUobjectCounter::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields.Operation("Count", this, &CrushUobjectCounter::Count);
}

// Inactive things are skipped, so their pieces are missing from the sum too. Two active things
// with 3 and 5 pieces give 2 and 8.
void CrushUobjectCounter::Count()
{
    const std::vector<Ref<CrashableObjectDebris>> things = FindAll<CrashableObjectDebris>(Inactive::Skip);
    int parts = 0;
    for (const Ref<CrashableObjectDebris>& thing : things)
        parts += thing->DebrisCount();
    Log::Error(Format("chashObjects = {0} smallObjects = {1}", int(things.size()), parts));
}

void TestUeser::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("effects", m_effectsTemplate);
}

// The copy isn't put into m_effects, which is left to injection.
void TestUeser::StepCreate()
{
    if (m_effectsTemplate)
        Services::Active().Create(m_effectsTemplate)->Name = "myNew";
}

void TestUeser::StepFrame() { Log::Error(Format("m_effects = {0}", bool(m_effects))); }
}
