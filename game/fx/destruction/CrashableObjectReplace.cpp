/*
 * Exchanges an object for its broken version and back. CrashItself detaches the broken version
 * before the object is hidden, and RestoreItself returns it to its saved place. Derived classes
 * can change what is hidden through HideSelf and ShowSelf. ReadyForCrash demands a crashObject, so
 * both steps use it unchecked.
 */
#include "game/fx/destruction/CrashableObjectReplace.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CrashableObjectReplace)

void CrashableObjectReplace::Fields(FieldList& fields)
{
    CrashableObjectBase::Fields(fields);
    fields("crashObject", m_crashObject);
}

void CrashableObjectReplace::StepCreate()
{
    CrashableObjectBase::StepCreate();
    if (!m_crashObject)
        Log::Error("A replaced object needs a crashObject", this);
}

void CrashableObjectReplace::CrashItself(const Ref<Collider>& collider)
{
    m_beforeCrash = TakeOut(*m_crashObject);
    HideSelf();
    m_crashObject->SetActive(true);
    PlaySounds();
    PlayEffect();
    // The messages go out last, so subscribers find the swap already done.
    CrashableObjectBase::CrashItself(collider);
}

void CrashableObjectReplace::RestoreItself()
{
    ShowSelf();
    m_crashObject->SetActive(false);
    m_beforeCrash.PutBack(*m_crashObject);
    // SavedPlace holds no scale, so the scale is set apart from it, to 1.
    m_crashObject->SetLocalScale(Vec3::One);
}

void CrashableObjectReplace::ShowSelf() { Here().SetActive(true); }
void CrashableObjectReplace::HideSelf() { Here().SetActive(false); }

void CrashableObjectReplace::CopySettings(const CrashableObjectReplace& other)
{
    m_clips = other.m_clips;
    m_effect = other.m_effect;
    m_crashObject = other.m_crashObject;
}
}
