#pragma once

#include "game/battle/teams/SpawnPoints.h"

namespace KV
{
/// The sandbox's spawn points: every vehicle gets a point of the first list by its index, whatever its team.
class TDDSpawnPoints final : public SpawnPoints
{
public:
    using SpawnPoints::GetRandomPoint;
    engine::Ref<engine::SceneObject> GetRandomPoint(int teamId, int playerId) override;
    engine::Ref<engine::SceneObject> GetPoint(int teamId, int playerId, int index) override
    {
        return Points().at(0).at(index);
    }

    void StepStart() override {}   // it hears no other service
};
}
