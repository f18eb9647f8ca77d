#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/battle/ISpawnPoints.h"
#include "game/interfaces/devtools/IGizmos.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class EventInfo;
class IBattleController;
class IPlayerListController;
class IProfile;
class ITeamManager;
enum class EventId : int;

/// The places where vehicles start on a map, for one game mode. A map has two such objects: the name of the one for
/// team battles ends in "_T", that of the one for free-for-all battles in "_D". The places of each team are the
/// children of the child "0" or "1". In a free-for-all battle everybody uses those of "0".
class SpawnPoints : public NodeSenderBase, public virtual ISpawnPoints, public virtual IGizmos
{
public:
    static constexpr float CHECK_SPHERE_RADIUS = 4;

    /// The scene's holder for the present game mode.
    static engine::Ref<SpawnPoints> FindForMode();

    const std::vector<TeamPoints>& Points() override;
    void SetPoints(std::vector<TeamPoints> points) override { m_points = std::move(points); }
    engine::Vec3 GetCorrectPosition(IUnitBehaviour& vehicle, engine::Ref<engine::SceneObject> target) override;
    engine::Ref<engine::SceneObject> GetRandomPoint(int teamId, int playerId) override;
    engine::Ref<engine::SceneObject> GetRandomPoint(IUnitBehaviour& vehicle, int teamId, int playerId) override;
    engine::Ref<engine::SceneObject> GetPoint(int teamId, int playerId, int index) override;
    int GetRandomIndex(int teamId, int playerId, bool reserve) override;

    void CollectPoints();
    /// For preparing maps: moves every point to terrainAligning above the ground.
    void Align();
    bool CheckPointAccessibility(engine::Vec3 point) const;   // no vehicle is near
    bool IsReserved(int teamId, int index) const;
    int GetReserved(int teamId, int playerId) const;   // -1 for none
    void SetReserved(int teamId, int index, int playerId, bool val);
    void CheckPointsOnBlock(engine::Vec3 wreck);

    void Reaction(Message message, engine::Params& parameters) override;
    void DrawGizmos() override;
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    bool FitsMode() const;
    int ListOf(int teamId) const;
    void OnPlayerTeamChange(EventId id, const EventInfo& info);

    float m_terrainAligning = 2;
    bool m_drawPoints = true;
    std::optional<std::vector<TeamPoints>> m_points;
    std::map<std::pair<int, int>, int> m_reservedPoints;   // (list, player id) to index
    bool m_didSpawnForTutorial = false;

    engine::Injected<IProfile> m_profile;
    engine::Injected<ITeamManager> m_teamManager;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
