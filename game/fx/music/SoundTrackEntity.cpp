/*
 * Loads a music clip by name from the bundle "sounds/music" and starts it on a source that the
 * caller supplies. Loading is asynchronous, so Play returns before the music begins. The fade
 * times are only stored, not applied here.
 */
#include "game/fx/music/SoundTrackEntity.h"

#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SoundTrackEntity)

void SoundTrackEntity::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("id", m_id)("clipName", m_clipName)("placement", m_placement)("battleResult", m_battleResult);
    fields("mapID", m_mapID)("fadeIn", m_fadeIn)("fadeOut", m_fadeOut);
}

/// Only the last part of a path counts.
void SoundTrackEntity::Init() { m_clipName.erase(0, m_clipName.rfind('/') + 1); }

void SoundTrackEntity::Play(SoundSource& source, bool log)
{
    // A track without a clip name is valid and leaves the source as it is.
    if (m_clipName.empty())
        return;
    if (log)
        Log::Error("Try to play clip 'Sounds/Music/" + m_clipName + "'", this);
    AssetBundleManager::LoadAssetAsync<SoundClip>("sounds/music", m_clipName)
        .Then(&source, [&source](const Ref<SoundClip>& clip) {
            // The source is captured by reference, so this entity does not keep it alive while the
            // clip loads.
            source.Clip = clip;
            source.Play();
        });
}

void SoundTrackEntity::Stop(SoundSource& source) { source.Stop(); }
}
