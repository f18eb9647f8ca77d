#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/rooms/ISpawned.h"
#include "engine/rooms/IStateSource.h"
#include "engine/scene/Component.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class IBattleController;
class ILogger;
class IMainData;
class IPlayerListController;
class IUIPlayer;

/// A player's object in the room: it carries the player's identity to the other clients and shares level, vehicle,
/// team and score with them.
class PlayerController : public engine::Component, public virtual engine::ISpawned, public virtual engine::IStateSource
{
public:
    int ID() const;
    int Team() const;
    std::string Name() const;
    engine::Ref<IUIPlayer> PlayerInfo() const { return m_playerInfo; }
    void SetPlayerData(engine::Ref<IUIPlayer> player) { m_playerInfo = player; }
    int ReservedSpawnPoint() const { return m_reservedSpawnPoint; }   // an index in the team's list, -1 for none
    void SetSpawnPoint(int index) { m_reservedSpawnPoint = index; }
    bool Synchronized() const { return m_synchronized; }   // the owner's state has arrived
    engine::Ref<engine::SharedView> SharedView() const { return m_sharedView; }

    void OnSpawned(int sender, double time, engine::SharedView& view) override;
    void WriteState(engine::ValueList& out) override;
    void ReadState(const engine::ValueList& in) override;
    void StepDestroy() override;

protected:
    /// Makes the model of a bot the player of this object.
    void CreateBotInfo(
        int id, std::string name, int level, int innerId, std::string country, int clanId, std::string clanName);
    /// Joins the player list once team and spawn point are known.
    engine::Routine WaitForSync();

    engine::Ref<IUIPlayer> m_playerInfo;
    bool m_synchronized = false;
    int m_reservedSpawnPoint = -1;
    engine::Ref<engine::SharedView> m_sharedView;

    engine::Injected<engine::Services> m_container;
    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<ILogger> m_logger{"battle"};

private:
    void TakeStreamedTeam(int team);
};
}
