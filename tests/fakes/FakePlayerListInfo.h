/*
 * Keeps teams, players and the player's own entry as separate fields, which both the test and the
 * code under test can change. The lookups by id or team don't search them.
 */
#pragma once

#include "game/interfaces/multiplayer/IPlayerListInfo.h"

namespace KV
{
/// The players that the test names.
class FakePlayerListInfo final : public engine::Object, public virtual IPlayerListInfo
{
public:
    engine::OrderedMap<int, Players> teams;
    Players playersData;
    engine::Ref<IUIPlayer> myPlayer;
    int myTeam{};

    engine::OrderedMap<int, Players>& Teams() override { return teams; }
    // The parameter hides the field of the same name, so this-> is needed to reach the field.
    void SetTeams(engine::OrderedMap<int, Players> teams) override { this->teams = teams; }
    Players& PlayersData() override { return playersData; }
    engine::Ref<IUIPlayer> MyPlayer() const override { return myPlayer; }
    void SetMyPlayer(engine::Ref<IUIPlayer> player) override { myPlayer = player; }
    int MyTeam() const override { return myTeam; }
    void SetMyTeam(int team) override { myTeam = team; }
    int Pedestal() const override { return 0; }
    // Leaves teams and players in place.
    void ResetData() override {}
    // Empty even for the id of myPlayer.
    engine::Ref<IUIPlayer> GetPlayer(int id) const override { return {}; }
    int GetPlayerPlace(int playerID) const override { return 0; }
    Players GetPlayersByTeam(int team) const override { return {}; }
};
}
