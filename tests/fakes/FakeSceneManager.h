/*
 * Tells which map is current and which maps exist, all from fields that the test fills, and counts
 * the requests for the loading scene instead of loading anything.
 */
#pragma once

#include "game/interfaces/data/ISceneManager.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Counts how often it is sent to the next scene.
class FakeSceneManager final : public FakeService<ISceneManager>
{
public:
    engine::Ref<IMapEntity> currentMap;
    bool inBattle{};
    engine::Ref<IMapEntity> hangarMap;
    std::vector<engine::Ref<IMapEntity>> maps;
    // Not filtered from maps, so a battle map has to be put into both lists to appear in both.
    std::vector<engine::Ref<IMapEntity>> battleMaps;
    int loadings = 0;

    engine::Ref<IMapEntity> CurrentMap() const override { return currentMap; }
    bool InBattle() const override { return inBattle; }
    engine::Ref<IMapEntity> HangarMap() const override { return hangarMap; }
    const std::vector<engine::Ref<IMapEntity>>& Maps() const override { return maps; }
    const std::vector<engine::Ref<IMapEntity>>& BattleMaps() const override { return battleMaps; }
    // currentMap and inBattle stay as they were; a test that needs the arrival has to set them
    // itself.
    void GoToLoadingScene() override { ++loadings; }
};
}
