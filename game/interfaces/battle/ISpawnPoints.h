/*
 * Stores spawn places as scene objects and hands them out by team and player, at random or by
 * index. SetPoints replaces the lists that Points shows and that the lookups draw on.
 */
#pragma once

#include "engine/base/maths/Math.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
class IUnitBehaviour;

/// The places where vehicles enter a battle, one list for each team.
class ISpawnPoints : public virtual ISender, public virtual ISubscriber
{
public:
    using TeamPoints = std::vector<engine::Ref<engine::SceneObject>>;

    // Two levels deep: the outer entry is a team, the inner one a place of that team.
    virtual const std::vector<TeamPoints>& Points() = 0;
    virtual void SetPoints(std::vector<TeamPoints> points) = 0;
    virtual engine::Vec3 GetCorrectPosition(IUnitBehaviour& vehicle, engine::Ref<engine::SceneObject> target) = 0;
    virtual engine::Ref<engine::SceneObject> GetRandomPoint(int teamId, int playerId) = 0;
    virtual engine::Ref<engine::SceneObject> GetRandomPoint(IUnitBehaviour& vehicle, int teamId, int playerId) = 0;
    virtual engine::Ref<engine::SceneObject> GetPoint(int teamId, int playerId, int index) = 0;
    // Gives a number where GetRandomPoint gives the object; GetPoint takes such an index for the
    // same team and player.
    virtual int GetRandomIndex(int teamId, int playerId, bool reserve) = 0;   // of a free point
};
}
