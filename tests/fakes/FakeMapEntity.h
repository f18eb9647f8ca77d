/*
 * Describes one map by an id, a type, a location and a name, which a test may change after
 * construction. It builds on engine::Object and not on FakeService, so it keeps no record of
 * messages.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/data/FXLocation.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapType.h"

namespace KV
{
/// A map without pictures.
class FakeMapEntity final : public engine::Object, public virtual IMapEntity
{
public:
    // Without arguments this makes a battle map with id 1.
    explicit FakeMapEntity(KV::MapType type = KV::MapType::Battle, int id = 1) : id(id), type(type) {}

    int id;
    // The KV:: prefix is needed because the MapType() method hides the type's name inside the
    // class.
    KV::MapType type;
    FXLocation location = FXLocation::Common;
    std::string name;

    int ID() const override { return id; }
    // Server id and local id are the same number here, so a test can't tell which of the two the
    // code used.
    int ServerID() const override { return id; }
    std::string Name() const override { return name; }
    std::string Description() const override { return {}; }
    std::string Path() const override { return name; }
    std::string Icon() const override { return {}; }
    // Worked out from type on each call, as is IsHangar(), so the two can't both be true.
    bool IsBattle() const override { return type == KV::MapType::Battle; }
    bool IsHangar() const override { return type == KV::MapType::Hangar; }
    bool IsActive() const override { return true; }
    bool IsVip() const override { return false; }
    bool IsNewYear() const override { return false; }
    bool IsHalloween() const override { return false; }
    engine::Ref<engine::Sprite> Minimap() const override { return {}; }
    engine::Ref<engine::Sprite> Sprite() const override { return {}; }
    engine::Ref<engine::Sprite> LoadingScreen() const override { return {}; }
    KV::MapType MapType() const override { return type; }
    FXLocation Location() const override { return location; }
};
}
