/*
 * Reads a scene's description from its asset and loads its pictures by name. The picture getters
 * share one helper that looks in "UI/Textures/" and ask Resources at each call, as the entity
 * keeps only the names.
 */
#include "game/data/scenes/MapEntity.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/Sprite.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MapEntity)

namespace
{
Ref<engine::Sprite> Picture(const std::string& name) { return Resources::Load<engine::Sprite>("UI/Textures/" + name); }
}

void MapEntity::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("title", m_title)("id", m_id)("serverId", m_serverId)("description", m_description)("icon", m_icon);
    fields("minimap", m_minimap)("path", m_path)("mapType", m_mapType)("location", m_location);
    fields("loadingScreen", m_loadingScreen);
    fields("isVip", m_isVip)("isNewYear", m_isNewYear)("isHalloween", m_isHalloween);
}

// A tutorial counts as a battle, so Scenes also takes its bundle from "maps/" and treats leaving
// it as the end of a battle.
bool MapEntity::IsBattle() const { return m_mapType == KV::MapType::Battle || m_mapType == KV::MapType::Tutorial; }

Ref<engine::Sprite> MapEntity::Minimap() const
{
    Ref<engine::Sprite> picture = Picture(m_minimap);
    // The warning doesn't stop the call: the caller still gets null.
    if (!picture)
        Log::Warning("the minimap of " + m_title + " is missing: " + m_minimap);
    return picture;
}

Ref<engine::Sprite> MapEntity::Sprite() const { return Picture(m_icon); }
Ref<engine::Sprite> MapEntity::LoadingScreen() const { return Picture(m_loadingScreen); }
}
