/*
 * Stands in for the game's connector and passes the room client's notices on as two events, which
 * other sandbox classes subscribe to. Requests that the sandbox has no use for, such as handing
 * over the master, throw through NotImplemented.
 */
#pragma once

#include "engine/base/objects/Action.h"
#include "game/core/bus/RtmSenderBase.h"
#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/multiplayer/IConnector.h"

namespace KV
{
class IGameManager;

/// Turns the notices of the room client into the sandbox's start: lobby, then room.
class TDDBattleConnectManager final : public RtmSenderBase, public virtual IConnector
{
public:
    enum class CatcherState
    {
        Sleep,
        InBattle,
        InRoom,
        Connected,
        CannotConnect,
        WaitingMasterResponse,
        ForcedDisconnect,
    };

    // Static, so that listeners can subscribe without having an instance of the manager.
    static inline engine::Global<engine::Action<>> JoinedLobbyEvent;
    static inline engine::Global<engine::Action<>> JoinedRoomEvent;

    CatcherState State() const { return m_state; }
    // A constant that doesn't depend on m_state.
    bool InBattle() const override { return false; }
    void ForcedDisconnect(std::function<void()> callback) override { NotImplemented(); }
    void HandOverMaster() override { NotImplemented(); }
    void SetPing();

    void OnConnected() override { m_state = CatcherState::Connected; }
    void OnLobbyEntered() override;
    void OnRoomEntered() override { (*JoinedRoomEvent)(); }
    void Reaction(Message message, engine::Params& parameters) override { NotImplemented(); }

private:
    // Changed only by OnConnected; entering the lobby or the room leaves it at its last value.
    CatcherState m_state = CatcherState::Sleep;
    engine::Injected<IGameManager> m_gameManager;
};
}
