/*
 * Switches its whole object off on a crash, with sounds and an effect, and on again when Restore
 * is called; nothing here restores it by itself.
 */
#include "game/fx/destruction/CrashableObjectDisappear.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CrashableObjectDisappear)

void CrashableObjectDisappear::CrashItself(const Ref<Collider>&)
{
    Here().SetActive(false);
    PlaySounds();
    PlayEffect();
}

void CrashableObjectDisappear::RestoreItself() { Here().SetActive(true); }
}
