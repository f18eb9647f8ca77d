#pragma once

#include "engine/base/OrderedMap.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class IGameData;
class IPlayerListController;
class IUIPlayer;
class ItemBattlePlayer;

/// The places of both teams, each marked once a player has joined. The own team is on top.
class TeamPlaces final : public VNController
{
public:
    void Update();
    void Free(int playerId);

    void Fields(engine::FieldList& fields) override;
    void Init() override;

private:
    using Places = std::vector<engine::Ref<ItemBattlePlayer>>;
    using Players = std::vector<engine::Ref<IUIPlayer>>;

    void Fill(const Places& places, int team, const Players& players);

    engine::Ref<engine::Template> m_place;
    std::array<Places, 2> m_places;   // of the upper and the lower team

    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
