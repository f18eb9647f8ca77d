/*
 * Reports no current map, no hangar map and empty map lists, and says that no battle is on. A move
 * to the loading scene goes to NotImplemented.
 */
#pragma once

#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/data/ISceneManager.h"

namespace KV
{
/// The sandbox knows no maps and changes no scene.
class TDDScenes final : public Substitute<ISceneManager>
{
public:
    engine::Ref<IMapEntity> CurrentMap() const override { return {}; }
    // A constant that does not follow the sandbox's room, so it stays false even after the
    // tester's vehicle has been created.
    bool InBattle() const override { return false; }
    engine::Ref<IMapEntity> HangarMap() const override { return {}; }
    const std::vector<engine::Ref<IMapEntity>>& Maps() const override
    {
        return Empty<std::vector<engine::Ref<IMapEntity>>>();
    }
    const std::vector<engine::Ref<IMapEntity>>& BattleMaps() const override
    {
        return Empty<std::vector<engine::Ref<IMapEntity>>>();
    }
    void GoToLoadingScene() override { NotImplemented(); }
};
}
