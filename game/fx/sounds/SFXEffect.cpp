/*
 * Finds a sound's clip: its own at once if it has one, else an asynchronous load from the bundle
 * named after its mixer.
 */
#include "game/fx/sounds/SFXEffect.h"

#include "engine/audio/SoundClip.h"
#include "engine/base/text/Text.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
void SFXEffect::Fields(FieldList& fields)
{
    Resource::Fields(fields);
    fields("mixer", m_mixer)("path", m_path)("clip", m_clip);
}

Pending<Ref<SoundClip>> SFXEffect::GetClip() const
{
    if (m_clip)
        return Pending<Ref<SoundClip>>::Of(m_clip);
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole name is kept.
    const std::string name = FullPath().substr(FullPath().rfind('/') + 1);
    return AssetBundleManager::LoadAssetAsync<SoundClip>("sounds/" + Lower(NameOf(m_mixer)), name);
}
}
