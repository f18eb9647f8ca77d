#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IMapEntity;

/// The one service that changes scenes. Each change leads through the small loader scene.
class ISceneManager : public virtual ISender, public virtual ISubscriber
{
public:
    virtual engine::Ref<IMapEntity> CurrentMap() const = 0;
    virtual bool InBattle() const = 0;
    virtual engine::Ref<IMapEntity> HangarMap() const = 0;
    virtual const std::vector<engine::Ref<IMapEntity>>& Maps() const = 0;
    virtual const std::vector<engine::Ref<IMapEntity>>& BattleMaps() const = 0;   // those that the game server offers
    /// Loads the loader scene, and from there the requested map or else the default hangar.
    virtual void GoToLoadingScene() = 0;
};
}
