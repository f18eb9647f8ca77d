#pragma once

#include "game/interfaces/data/ISceneManager.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
/// The real one is Scenes. It takes over when there is a hangar that it can open; until then the first scene stays.
class StandInSceneManager final : public StandIn<ISceneManager>
{
public:
    engine::Ref<IMapEntity> CurrentMap() const override { return {}; }
    bool InBattle() const override { return {}; }
    engine::Ref<IMapEntity> HangarMap() const override { return {}; }
    const std::vector<engine::Ref<IMapEntity>>& Maps() const override
    {
        return None<std::vector<engine::Ref<IMapEntity>>>();
    }
    const std::vector<engine::Ref<IMapEntity>>& BattleMaps() const override
    {
        return None<std::vector<engine::Ref<IMapEntity>>>();
    }
    void GoToLoadingScene() override {}
};
}
