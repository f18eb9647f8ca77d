#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/ui/WindowShowCause.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class IGameData;
class IPlayerListController;
class IUIConsumable;
class IUIItemBottom;
class IUIPlayer;
class ItemBattlePlayer;

/// The choice of the vehicle to spawn with, at the start of a battle and after each destruction. Without its bottom
/// panel it is the table of players.
class WndUnitSelection final : public VNController
{
public:
    static WindowShowCause Cause();   // of the last setup

    const std::vector<engine::Ref<KELController>>& Items() const { return m_items; }

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    using Rows = std::vector<engine::Ref<ItemBattlePlayer>>;
    using Players = std::vector<engine::Ref<IUIPlayer>>;

    enum class Button
    {
        Spectate = 1,
        Quit = 22,
    };

    void ShowRespawn();
    void ShowTopIndicators();
    void EnableQuickAppearMode();

    void UpdateTanks();
    void FocusFirstCar();
    void AddItem(const engine::Ref<IUIItemBottom>& entry);
    void Choose(int index);
    void ChooseHangarUnit();
    void ShowCountdown();
    void CountDown();
    void ViewConsumable();
    engine::Ref<IUIConsumable> GetForSlot(int slot) const;

    void AddPlayers(int start, int allCount, int team);
    void UpdatePlayers();
    void SetTeamPlayers(const engine::OrderedMap<int, Players>& teams);
    static void FreeRow(ItemBattlePlayer& row);
    void OnPlayerDisconnect(int playerId, bool inBattle);

    // Parts of the template
    engine::Ref<VNController> m_buttonBack;   // to go on as a spectator
    engine::Ref<VNController> m_scrollRect;
    engine::Ref<VNController> m_battleMode;
    engine::Ref<VNController> m_battleMap;
    engine::Ref<VNController> m_bottomPanel;
    engine::Ref<VNController> m_loadPlayers;
    engine::Ref<VNController> m_consumables;
    engine::Ref<VNController> m_contentPlayers;
    engine::Ref<engine::Template> m_playerPrefab;
    engine::Ref<engine::SceneObject> m_grid;
    engine::Ref<engine::SceneObject> m_gridPlayers;
    std::vector<engine::Ref<VNController>> m_equipments;   // the view index of each is its slot id
    int m_soundOfTimeCountdown = -1;
    int m_soundSelectedVehicle = -1;

    bool m_stability = false;   // a layout was requested: from now on the window asks for the battle page
    bool m_selectedVehicle = false;
    bool m_blockChooseTank = false;
    bool m_allDead = false;
    int m_autoClose = -1;   // seconds until the automatic choice; negative without a countdown
    std::vector<engine::Ref<IUIItemBottom>> m_content;
    std::vector<engine::Ref<KELController>> m_items;   // one for each entry of m_content
    std::array<Rows, 2> m_players;   // of the upper and the lower team

    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
