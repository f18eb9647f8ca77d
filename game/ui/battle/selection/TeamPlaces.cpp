/*
 * Keeps the places of two teams in step with the players who have joined. Init makes the places
 * from a template, and Update can be repeated at any time after that: Fill first empties the
 * places whose player has changed sides, then seats the newcomers. A player who leaves is not
 * noticed by Update and keeps his place until Free is called with his id.
 */
#include "game/ui/battle/selection/TeamPlaces.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/ui/battle/common/BattleLookups.h"
#include "game/ui/battle/selection/ItemBattlePlayer.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TeamPlaces)

namespace
{
void FreePlace(ItemBattlePlayer& place)
{
    place.SetPlayer(nullptr);
    place.View().SetWidget("IconTeam", "Empty");
}
}

void TeamPlaces::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("place", m_place);
}

/// With an odd number of players the lower team has one place more.
void TeamPlaces::Init()
{
    const int count = m_gameData->MaxPlayers();
    for (int index = 0; index < count; ++index)
    {
        // With 5 players, 5 / 2 is 2: the indices 0 and 1 go to side 0, and 2, 3 and 4 go to side
        // 1.
        const int side = index >= count / 2;
        Ref<ItemBattlePlayer> place = AddChild(m_place).As<ItemBattlePlayer>();
        place->View().SetIndex(side);
        m_places[side].push_back(place);
    }
    DelayedFunction(0, [this] { Update(); });   // once the places have started
}

void TeamPlaces::Update()
{
    const int myTeam = m_maindata->PlayerListInfo().MyTeam();
    if (myTeam < 0 || !m_rooms->CurrentRoom())
        return;
    const OrderedMap<int, Players> teams = m_playerListController->GetTeams();
    // Outside team mode team 0 is on top, whichever team the player has. The lower side gets 1 -
    // topTeam, which relies on the teams being numbered 0 and 1.
    const int topTeam = GameData::IsTeamMode() ? myTeam : 0;
    Fill(m_places[0], topTeam, teams.Get(topTeam));
    Fill(m_places[1], 1 - topTeam, teams.Get(1 - topTeam));
}

/// Each player without a place takes the first free one, while there is one.
void TeamPlaces::Fill(const Places& places, int team, const Players& players)
{
    for (const Ref<ItemBattlePlayer>& place : places)
        if (place->Player() && place->Team() != team)   // he has been moved to the other side
            FreePlace(*place);
    for (const Ref<IUIPlayer>& player : players)
    {
        auto placeOf = [&](int id) { return std::ranges::find(places, id, &ItemBattlePlayer::PlayerId); };
        // A place without a player reports the id -1, so the same search finds it. The second
        // search skips players who are already seated; otherwise each Update would give them
        // another place.
        const auto free = placeOf(-1);
        if (free == places.end() || placeOf(player->ID()) != places.end())
            continue;
        const bool isOwnSide = IsOnOwnSide(*player, m_maindata->PlayerListInfo());
        (*free)->SetPlayer(player);
        (*free)->View().SetWidget("IconTeam", isOwnSide ? "rhomb_green" : "rhomb_red");
    }
}

void TeamPlaces::Free(int playerId)
{
    for (const Places& places : m_places)
        for (const Ref<ItemBattlePlayer>& place : places)
            if (place->PlayerId() == playerId)
                FreePlace(*place);
}
}
