/*
 * Keeps the list of players, their split into teams, and the own player with his team, and answers
 * look-ups on them. Callers fill the containers through the references that PlayersData() and
 * Teams() hand out, and nothing here brings the two into line. GetPlayersByTeam() therefore goes
 * by each player's own Team() in the flat list, not by m_teams, and GetPlayerPlace() builds on it.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/PlayerRank.h"

using namespace engine;

namespace KV
{
/// The players and teams of the present or the last battle. It lives with the main data, so the hangar can read it too.
class PlayerListInfo final : public Component, public virtual IPlayerListInfo
{
public:
    OrderedMap<int, Players>& Teams() override { return m_teams; }
    void SetTeams(OrderedMap<int, Players> teams) override { m_teams = std::move(teams); }
    Players& PlayersData() override { return m_players; }
    Ref<IUIPlayer> MyPlayer() const override;
    void SetMyPlayer(Ref<IUIPlayer> player) override { m_me = player; }
    int MyTeam() const override { return m_myTeam; }
    void SetMyTeam(int team) override;
    // 0 stands for no place: either the own player is unknown, or GetPlayerPlace() has none for
    // him.
    int Pedestal() const override { return MyPlayer() ? GetPlayerPlace(MyPlayer()->ID()) : 0; }

    void ResetData() override;
    Ref<IUIPlayer> GetPlayer(int id) const override;
    int GetPlayerPlace(int playerID) const override;
    Players GetPlayersByTeam(int team) const override;

private:
    Players m_players;
    OrderedMap<int, Players> m_teams;
    Ref<IUIPlayer> m_me;
    int m_myTeam = -1;
    Injected<ILogger> m_logger{"battle"};
};

ENGINE_CLASS(PlayerListInfo)

Ref<IUIPlayer> PlayerListInfo::MyPlayer() const
{
    if (m_me)
        return m_me;
    // Searched from the back, so of several entries that say IsMe() the last one added wins. The
    // result is not stored in m_me.
    auto me = std::find_if(m_players.rbegin(), m_players.rend(), [](const auto& player) { return player->IsMe(); });
    return me == m_players.rend() ? nullptr : *me;
}

void PlayerListInfo::SetMyTeam(int team)
{
    m_logger->Log("[PlayerListInfo] Set my team: {0}", team);
    m_myTeam = team;
}

void PlayerListInfo::ResetData()
{
    // m_teams keeps its content; whoever needs empty teams has to replace or clear them as well.
    m_players.clear();
    m_myTeam = -1;
    m_me = nullptr;
}

Ref<IUIPlayer> PlayerListInfo::GetPlayer(int id) const
{
    for (const Ref<IUIPlayer>& player : m_players)
        if (player->ID() == id)
            return player;
    m_logger->Warning("[PlayerListInfo] Player with id {0} not found in PlayerList!", id);
    return nullptr;
}

/// Within the player's team, or among all in a Deathmatch. There is no place while none of them has dealt any damage.
int PlayerListInfo::GetPlayerPlace(int playerID) const
{
    Ref<IUIPlayer> player = GetPlayer(playerID);
    if (!player)
    {
        m_logger->Error("[PlayerListInfo] Player with ID: {0} not found!", playerID);
        return 0;
    }
    const Players rivals = GameData::IsTeamMode() ? GetPlayersByTeam(player->Team()) : m_players;
    const auto hasHurt = [](const Ref<IUIPlayer>& rival) {
        return rival->GetStatisticItem(StatisticParameter::Damage, 0) > 0;
    };
    // Only a strictly lower rank counts as better, so equals share a place: with two rivals ahead
    // the place is 1 + 2 = 3, also for somebody who ties with the player.
    const auto isBetter = [&](const Ref<IUIPlayer>& rival) { return RankOf(*rival) < RankOf(*player); };
    return std::ranges::any_of(rivals, hasHurt) ? 1 + int(std::ranges::count_if(rivals, isBetter)) : 0;
}

IPlayerListInfo::Players PlayerListInfo::GetPlayersByTeam(int team) const
{
    // Works on a copy, since the erasing below must not shorten the real list. A team without
    // players gives an empty result.
    Players players = m_players;
    std::erase_if(players, [&](const Ref<IUIPlayer>& player) { return player->Team() != team; });
    return players;
}
}
