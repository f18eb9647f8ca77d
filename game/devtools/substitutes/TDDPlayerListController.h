/*
 * Keeps player controllers by id: AddPlayer fills the map, bots arrive through OnBotConnected by
 * the same path, and GetPlayerController reads it. The tester's data and controller are held apart
 * from the map and are made in StepCreate and OnRoomEntered, in that order. Questions about the
 * battle get constants, and much of the remaining interface goes to NotImplemented.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/RtmSenderBase.h"
#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"

namespace KV
{
class IBattleController;
class IGameManager;
class IMainData;
class IProfile;
class PlayerData;
// A declaration alone is enough for a function that returns this by value; the source file that
// defines and calls TestersIdentity needs the full type.
struct PlayerIdentity;

/// Makes the tester's player and vehicle when the room is entered, and registers the bots.
class TDDPlayerListController final : public RtmSenderBase, public virtual IPlayerListController
{
public:
    // A constant, not a look at m_players, so it says false even before anyone is added.
    bool IsEmpty() const override { return false; }
    // The KV:: prefix is needed because the method's own name hides the type inside the class.
    KV::StaticType StaticType() const override { return {}; }
    void SaveInstance() override { NotImplemented(); }
    void DeleteInstance() override { NotImplemented(); }
    bool BattleStarted() const override { return false; }
    int MyKiller() const override { return 0; }
    // The id is dropped, so MyKiller goes on returning 0.
    void SetMyKiller(int playerId) override {}
    // Valid even before the room is entered, when the tester's player has not been spawned yet.
    int MyPlayerID() const override { return testerId; }
    void AddPlayer(PlayerController& controller) override;
    // Entries cannot be taken out, so a controller added to m_players stays there as long as this
    // object does.
    void RemovePlayer(int playerID) override { NotImplemented(); }
    engine::Ref<PlayerController> GetPlayerController(int id) const override { return m_players.Get(id); }
    const engine::OrderedMap<int, std::vector<engine::Ref<IUIPlayer>>>& GetTeams() const override { NotImplemented(); }
    void SetMyUnitData(engine::Ref<TankData> data) override { NotImplemented(); }
    void OnBotConnected(PlayerController& bot) override { AddPlayer(bot); }
    void RefreshMyStat() override { NotImplemented(); }
    void ChooseUnit(int unitID) override { NotImplemented(); }
    bool AreFriends(int player1, int player2) const override { return false; }
    void OnMasterSwitched(EventId id, const EventInfo& info) override { NotImplemented(); }

    // Goes into the tester's identity and into CreateVehicle, and MyPlayerID reports it. These
    // uses must keep the same number for the tester to be recognised as the local player.
    static constexpr int testerId = 1001;

    void StepCreate() override;
    void OnRoomEntered() override;
    // A message delivered here is not ignored but ends in NotImplemented, so this object must not
    // be sent any.
    void Reaction(Message message, engine::Params& parameters) override { NotImplemented(); }

private:
    PlayerIdentity TestersIdentity() const;

    // One object shared by the player list info and the tester's controller, so a change made
    // through either is seen by both.
    engine::Ref<PlayerData> m_me;
    // Empty until the first room entry; once set, it keeps OnRoomEntered from spawning again.
    engine::Ref<PlayerController> m_myPlayerController;
    engine::OrderedMap<int, engine::Ref<PlayerController>> m_players;

    engine::Injected<IGameManager> m_gameManager;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IBattleController> m_battleController;
};
}
