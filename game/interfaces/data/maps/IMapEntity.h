#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Sprite;
}

namespace KV
{
enum class FXLocation : int;
enum class MapType : int;

/// The description of a scene: a hangar, the loader or a battle map. Pictures are loaded at each call.
class IMapEntity
{
public:
    virtual ~IMapEntity() = default;

    virtual int ID() const = 0;
    virtual int ServerID() const = 0;
    virtual std::string Name() const = 0;
    virtual std::string Description() const = 0;
    virtual std::string Path() const = 0;   // the scene's name
    virtual std::string Icon() const = 0;
    virtual bool IsBattle() const = 0;   // also for the tutorial's map
    virtual bool IsHangar() const = 0;
    virtual bool IsActive() const = 0;
    virtual bool IsVip() const = 0;
    virtual bool IsNewYear() const = 0;
    virtual bool IsHalloween() const = 0;
    virtual engine::Ref<engine::Sprite> Minimap() const = 0;
    virtual engine::Ref<engine::Sprite> Sprite() const = 0;
    virtual engine::Ref<engine::Sprite> LoadingScreen() const = 0;
    virtual KV::MapType MapType() const = 0;
    virtual FXLocation Location() const = 0;
};
}
