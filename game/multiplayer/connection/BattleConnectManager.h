/*
 * Declares the component that stands between the room client and the rest of the battle. The
 * overridden On... methods are the room client's notices, and Reaction receives the bus messages;
 * both work on the few flags at the end of the class. ForcedDisconnect, HandOverMaster and
 * ToHangar let other code end the connection or give up the master role.
 */
#pragma once

#include "engine/base/Enum.h"
#include "game/core/bus/RtmSenderBase.h"
#include "game/interfaces/multiplayer/IConnector.h"

namespace KV
{
class EventInfo;
class IBattleController;
class IBattleServer;
class IBattleStatistics;
class IDevelopmentData;
class ILogger;
class IMatchMaker;
class IProfile;
class ISceneManager;
class IServerList;
class IUI;
class PlayerController;
enum class EventId : int;

namespace NET::Master
{
class MasterChooserByScore;
}
}

namespace KV::Disconnect
{
// The values are no ranking: a notice overwrites the state without looking at the one before.
// InBattle() and OnDisconnected() are its readers.
ENGINE_ENUM(CatcherState, Sleep = 0, InBattle = 1, InRoom = 2, Connected = 3, CannotConnect = 4,
    WaitingMasterResponse = 5, ForcedDisconnect = 6)

/// Turns the room client's notices into dispatcher events, reports a lost connection, and keeps the master role with
/// the player whose device and connection suit it best. It stands in battle scenes only.
class BattleConnectManager final : public RtmSenderBase, public virtual IConnector
{
public:
    // Decides in OnEnterFailed whether a refused join is announced as an event or ends in a box
    // for the player.
    bool FirstConnect = true;
    int LastMasterId = 0;

    bool InBattle() const override { return m_state == CatcherState::InBattle; }
    bool IsEnabled() const;   // reconnecting is allowed
    // An empty callback means the usual exit to the hangar.
    void ForcedDisconnect(std::function<void()> callback) override;
    void HandOverMaster() override;
    void ToHangar(const std::string& disconnectCause);
    void Reaction(Message message, engine::Params& parameters) override;

    void OnConnected() override;
    void OnLobbyEntered() override;
    void OnRoomsChanged() override;
    void OnRoomCreated() override;
    void OnRoomEntered() override;
    void OnEnterFailed(int code, const std::string& text) override;
    void OnPlayerLeft(const engine::RoomPlayer& player) override;
    void OnMasterChanged(const engine::RoomPlayer& master) override;
    void OnRoomLeft() override;
    void OnConnectFailed(int cause) override;
    void OnConnectionLost(int cause) override;
    void OnDisconnected() override;

    void StepStart() override;
    void StepDestroy() override;

private:
    void SetPing();
    void ShowDebugLine(const std::string& suffix) const;
    void ShowDisconnectBox(const std::string& text, const std::string& button);
    void OnDisconnectBoxAnswered();
    void OnBoxClosed();
    void OnMainTankAppeared(EventId id, const EventInfo& info);
    // Quitting counts as a wanted disconnect, so OnDisconnected reports no trouble.
    void OnQuitting() { m_state = CatcherState::ForcedDisconnect; }

    // To be called only when the room has just named this client master; false means that the role
    // was passed on.
    bool TakeOrPassMaster(bool isReturned);
    void PassMaster(const engine::RoomPlayer& player);
    void AnnounceMasterSwitch(const std::string& what);
    void OnNewPlayerConnected(PlayerController& player);
    engine::Routine CompareWithNewcomer(engine::Ref<PlayerController> newcomer);
    void MasterChoosePrintDebug(const engine::RoomPlayer& player) const;

    CatcherState m_state = CatcherState::Sleep;
    // Blocks comparisons with newcomers until the client keeps the role again.
    bool m_masterSwitched = false;   // this client has passed the role on
    // Holds from PassMaster to the next OnMasterChanged. If that notice names this client, the
    // pass has failed and the role is kept.
    bool m_isPassUnderway = false;
    // Cleared by the answer, be it a button or the cross of the box.
    bool m_isLossUnanswered = false;   // the player has been told of it
    // Scene time in seconds of the last master notice, whoever became master.
    double m_lastTimeSwitched = 0;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IMatchMaker> m_matchMaker;
    engine::Injected<IServerList> m_serverList;
    engine::Injected<IDevelopmentData> m_developmentData;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IUI> m_ui;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IBattleServer> m_battleServer;
    engine::Injected<IBattleStatistics> m_battleStatistics;
    engine::Injected<NET::Master::MasterChooserByScore> m_chooserMaster;
    engine::Injected<ILogger> m_logger{"battle"};
};
}
