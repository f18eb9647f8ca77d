/*
 * Holds what the game knows about a scene before loading it: ids, texts, picture names, type and
 * seasonal flags. The fields are filled from the asset through Fields and are only read
 * afterwards, so the getters can be called at any time once it is loaded. Scenes uses the path and
 * the type to find, group and load the scene.
 */
#pragma once

#include "engine/resources/Asset.h"
#include "game/interfaces/data/FXLocation.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapType.h"

namespace KV
{
/// The data asset that describes a scene. Every scene that can become active needs one.
class MapEntity final : public engine::Asset, public virtual IMapEntity
{
public:
    void Fields(engine::FieldList& fields) override;

    int ID() const override { return m_id; }
    // Scenes compares this one, not ID, with the server's list of offered maps.
    int ServerID() const override { return m_serverId; }
    std::string Name() const override { return m_title; }
    std::string Description() const override { return m_description; }
    // Has to equal the name of the active scene exactly, or Scenes doesn't find the entity.
    std::string Path() const override { return m_path; }
    std::string Icon() const override { return m_icon; }
    bool IsBattle() const override;
    bool IsHangar() const override { return m_mapType == KV::MapType::Hangar; }
    bool IsActive() const override { return true; }
    bool IsVip() const override { return m_isVip; }
    bool IsNewYear() const override { return m_isNewYear; }
    bool IsHalloween() const override { return m_isHalloween; }
    engine::Ref<engine::Sprite> Minimap() const override;
    engine::Ref<engine::Sprite> Sprite() const override;
    engine::Ref<engine::Sprite> LoadingScreen() const override;
    KV::MapType MapType() const override { return m_mapType; }
    FXLocation Location() const override { return m_location; }

private:
    std::string m_title;
    int m_id = 0;
    int m_serverId = 0;
    std::string m_description;
    std::string m_icon;
    std::string m_minimap;
    std::string m_path;   // the scene's name
    // An asset that sets no type is neither a battle nor a hangar.
    KV::MapType m_mapType = KV::MapType::None;
    FXLocation m_location = FXLocation::Common;
    std::string m_loadingScreen;
    bool m_isVip = false;
    bool m_isNewYear = false;
    bool m_isHalloween = false;
};
}
