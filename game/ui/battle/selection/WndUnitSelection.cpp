#include "game/ui/battle/selection/WndUnitSelection.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/IUIItemBottom.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/UIUnitSlot.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/ui/battle/common/BattleLookups.h"
#include "game/ui/battle/selection/ItemBattlePlayer.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/pages/WndMessageBox.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndUnitSelection)

namespace
{
constexpr auto waitingFadesOut = KELAnimationEvent::Custom1;   // of loadPlayers
constexpr auto waitingFadesIn = KELAnimationEvent::Custom2;
constexpr auto consumablesAppear = KELAnimationEvent::Custom1;
constexpr auto countdownLeaves = KELAnimationEvent::Custom1;   // of bottomPanel
}

void WndUnitSelection::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("buttonBack", m_buttonBack)("scrollRect", m_scrollRect)("grid", m_grid)("bottomPanel", m_bottomPanel);
    fields("battleMode", m_battleMode)("battleMap", m_battleMap)("loadPlayers", m_loadPlayers);
    fields("consumables", m_consumables)("equipments", m_equipments);
    fields("contentPlayers", m_contentPlayers)("gridPlayers", m_gridPlayers)("playerPrefab", m_playerPrefab);
    fields("soundOfTimeCountdown", m_soundOfTimeCountdown)("soundSelectedVehicle", m_soundSelectedVehicle);
}

WindowShowCause WndUnitSelection::Cause() { return NIMBOManager::Notes().unitSelectionCause; }

void WndUnitSelection::OnSetup(KELParams& param)
{
    NIMBOManager::Notes().unitSelectionCause = param.Get<WindowShowCause>();
    m_allDead = !m_maindata->HasAliveUnits();
    if (param.Contains<std::vector<Ref<IUIUnit>>>())
    {
        const auto offered = param.Get<std::vector<Ref<IUIUnit>>>();
        m_content.assign(offered.begin(), offered.end());
    }
    const bool isTimed = Cause() == WindowShowCause::UnitSelection || Cause() == WindowShowCause::UnitSelectionFirst;
    if (isTimed && param.Contains<int>())
        m_autoClose = param.Int();

    m_bottomPanel->View().EnableWidget("Title", true);
    m_bottomPanel->View().EnableWidget("Anchor", true);
    if (Ref<IMapEntity> map = param.Get<IMapEntity>())
        m_battleMap->View().SetWidget("text", map->Name());

    constexpr int tallHeight = 1440;
    const int height = KELGUI::ResolutionParameters()->ActiveHeight();
    View().SetWidget("Background", Vec2{height == tallHeight ? 2520.f : 2160.f, float(height)});
    KELGUI::Event(KELEvent::Button, {ButtonKey::Fire1, ButtonMode::Up});
}

void WndUnitSelection::Init()
{
    for (int slot = 0; slot < m_profile->EmptySlots(); ++slot)
        m_content.push_back(New<UIUnitSlot>("UI_EmptySlot", -1));
    NIMBOTools::PlaySound(Sound());
    m_loadPlayers->View().PlayAnimation(waitingFadesOut);

    const int countPlayers = m_gameData->MaxPlayers();
    AddPlayers(0, countPlayers / 2, 0);
    AddPlayers(countPlayers / 2, countPlayers, 1);

    if (Cause() != WindowShowCause::BattleEnd)
        ShowTopIndicators();
    switch (Cause())
    {
    case WindowShowCause::UnitSelection:
        ShowRespawn();
        UpdateTanks();
        break;
    case WindowShowCause::UnitSelectionFirst:
        if (m_autoClose >= 1)
            ShowCountdown();
        UpdateTanks();
        break;
    case WindowShowCause::BattleEnd:
        UpdateTanks();
        break;
    case WindowShowCause::UserInput:
        EnableQuickAppearMode();
        m_bottomPanel->Here().SetActive(false);
        break;
    default:
        break;
    }
    EnableUpdate(true);
}

/// After a destruction only the bottom panel is shown, and the battle stays visible above it.
void WndUnitSelection::ShowRespawn()
{
    m_loadPlayers->View().PlayAnimation(waitingFadesIn);
    for (const Ref<VNController>& part : {m_battleMap, m_battleMode, m_loadPlayers, m_consumables})
        part->Here().SetActive(false);
    for (const char* widget : {"Title", "Background", "gradient_side_right", "gradient_side_left", "gradient_big"})
        View().EnableWidget(widget, false);
    ShowCountdown();
    m_bottomPanel->View().EnableWidget("background", true);
    if (!m_allDead)
        return;
    m_bottomPanel->View().EnableWidget("Text", false);
    m_bottomPanel->View().EnableWidget("Time", false);
    m_buttonBack->Here().SetActive(true);
}

void WndUnitSelection::ShowTopIndicators()
{
    for (KELWindow window : {KELWindow::BattleScoreOfCommand, KELWindow::BattleIndicatorCommands})
        KELGUI::SetWindowSiblingIndex(window, Here().SiblingIndex() + 1);
}

void WndUnitSelection::EnableQuickAppearMode()
{
    for (KELView* view : {&m_scrollRect->View(), &View()})
    {
        view->SetAnimationDelay(KELAnimationEvent::Open, 0);
        view->SetAnimationTime(KELAnimationEvent::Open, 0);
    }
}

void WndUnitSelection::KELEventHandler(KELEvent event, KELParams& param)
{
    switch (event)
    {
    case KELEvent::UnitHangarSelected:
        m_consumables->View().PlayAnimation(consumablesAppear);
        return ViewConsumable();
    case KELEvent::LayoutRequest:
        m_stability = true;
        return;
    case KELEvent::ToHangar:
        return EnableUpdate(false);
    case KELEvent::UnitBattleSelected:
        m_blockChooseTank = true;
        if (Cause() == WindowShowCause::UnitSelectionFirst)   // later the next car comes at once
            m_bottomPanel->View().SetWidget("ChooseTankText", "UI_Battle_Waiting");
        return m_bottomPanel->View().PlayAnimation(countdownLeaves);
    case KELEvent::PlayerDisconnected:
        return OnPlayerDisconnect(param.Get<int>(1), param.Bool());
    case KELEvent::PrepareToEndBattle:
        return KELGUI::Hide({KELWindow::UnitSelection});
    default:
        return;
    }
}

/// The battle page is laid out only once the player's vehicle exists, so the request is repeated until it closes this
/// window.
void WndUnitSelection::UpdateEventHandler(KELUpdateType type)
{
    if (type != KELUpdateType::Sec1 || !View().IsOpened())
        return;
    if (m_autoClose >= 0)
        CountDown();
    UpdatePlayers();
    if (m_stability)
        NIMBOManager::Layout(VNPage::Battle);
}

void WndUnitSelection::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Bottom)
        return Choose(e.Index());
    if (e.Item() != KELItem::Button)
        return;
    if (e.IndexAs<Button>() == Button::Quit)
        WndMessageBox::MB_QuitToHangar();
    else if (e.IndexAs<Button>() == Button::Spectate && m_allDead)
    {
        KELGUI::Event(KELEvent::Button, {ButtonKey::Spectator});
        KELGUI::Hide({KELWindow::UnitSelection});
    }
}

void WndUnitSelection::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    if (&controller == &*m_loadPlayers && (event == waitingFadesOut || event == waitingFadesIn))
        controller.View().PlayAnimation(event == waitingFadesOut ? waitingFadesIn : waitingFadesOut);
}

// Vehicles

void WndUnitSelection::UpdateTanks()
{
    for (const Ref<KELController>& item : std::exchange(m_items, {}))
        item->View().Kill();
    if (m_content.empty())
        return;
    m_scrollRect->View().Open();
    for (const Ref<IUIItemBottom>& entry : m_content)
        AddItem(entry);
    if (m_allDead)
        m_bottomPanel->View().SetWidget("ChooseTankText", "UI_NoAvailableTanks");
    DelayedFunction(0, [this] { FocusFirstCar(); });
}

/// Without this the gamepad's focus would start on the last card, which may be an empty slot. With no car
/// left it starts on the spectator button.
void WndUnitSelection::FocusFirstCar()
{
    const auto card = std::ranges::find_if(m_items, [](const auto& item) { return item->View().IsSelectable(); });
    if (NIMBOManager::IsGamepad())
        (card != m_items.end() ? card->As<VNController>() : m_buttonBack)->JoyFocus();
}

void WndUnitSelection::AddItem(const Ref<IUIItemBottom>& entry)
{
    Ref<KELController> item = m_scrollRect->AddChild(KELItem::Bottom, m_grid, "", /*monopolist*/ true);
    item->View().SetIndex(int(m_items.size()));
    item->Set(*KELParams::New({entry, ConsumableSlotType::None}));
    Ref<IUIUnit> unit = entry.As<IUIUnit>();
    item->View().SetIsSelectable(unit && !unit->IsDestroyed());
    m_items.push_back(item);
}

void WndUnitSelection::Choose(int index)
{
    Ref<IUIUnit> unit = m_content.at(index).As<IUIUnit>();
    if (m_blockChooseTank || !unit || unit->IsDestroyed())
        return;
    for (const Ref<KELController>& item : m_items)
        if (item->View().Index() != index)
            item->View().Disable();
    constexpr int stoppedByChoice = -10;
    m_autoClose = stoppedByChoice;
    m_selectedVehicle = true;
    NIMBOTools::PlaySound(m_soundSelectedVehicle);
    KELGUI::Event(KELEvent::UnitBattleSelected, {unit->ID()});
    KELGUI::Event(KELEvent::UnitHangarSelected, {unit->ID()});
}

void WndUnitSelection::ChooseHangarUnit()
{
    const int wanted = m_maindata->SelectedHangarUnit()->ID();
    for (const Ref<KELController>& item : m_items)
        if (m_content[item->View().Index()]->ID() == wanted)
            item->View().Click();
        else
            item->View().Disable();
}

void WndUnitSelection::ShowCountdown()
{
    constexpr int minutesAndSeconds = 2;
    m_bottomPanel->View().SetWidget(
        "Time", KELTools::GetDigitTimeString(m_autoClose, minutesAndSeconds, /*showZeros*/ true));
}

void WndUnitSelection::CountDown()
{
    ShowCountdown();
    if (!m_selectedVehicle)
        NIMBOTools::PlaySound(m_autoClose > 0 ? m_soundOfTimeCountdown : m_soundSelectedVehicle);
    if (m_autoClose == 0 && Cause() == WindowShowCause::UnitSelectionFirst)
        ChooseHangarUnit();
    --m_autoClose;
}

void WndUnitSelection::ViewConsumable()
{
    for (const Ref<VNController>& slot : m_equipments)
    {
        Ref<IUIConsumable> consumable = GetForSlot(slot->View().Index());
        slot->View().Enable();
        if (consumable)
            slot->View().GetWidget("Image")->SetRot({});
        slot->Setup({consumable});
    }
}

Ref<IUIConsumable> WndUnitSelection::GetForSlot(int slot) const
{
    return InstalledInSlot(m_maindata->SelectedHangarUnit()->InstalledConsumables(), slot);
}

// Players

void WndUnitSelection::AddPlayers(int start, int allCount, int team)
{
    for (int index = start; index < allCount; ++index)
    {
        Ref<ItemBattlePlayer> row = m_contentPlayers->AddChild(m_playerPrefab, m_gridPlayers).As<ItemBattlePlayer>();
        row->View().SetIndex(team);
        m_players[team].push_back(row);
    }
}

void WndUnitSelection::UpdatePlayers()
{
    if (m_maindata->PlayerListInfo().MyTeam() >= 0 && m_rooms->CurrentRoom())
        SetTeamPlayers(m_playerListController->GetTeams());
}

/// Each player without a row takes the first free row of his team, while there is one. The own team is on top.
void WndUnitSelection::SetTeamPlayers(const OrderedMap<int, Players>& teams)
{
    const IPlayerListInfo& list = m_maindata->PlayerListInfo();
    const int topTeam = GameData::IsTeamMode() ? list.MyTeam() : 0;
    for (int team : {topTeam, 1 - topTeam})
    {
        const Rows& rows = m_players[team != topTeam];
        for (const Ref<ItemBattlePlayer>& row : rows)
            if (row->Player() && row->Team() != team)   // he has been moved to the other side
                FreeRow(*row);
        for (const Ref<IUIPlayer>& player : teams.Get(team))
        {
            auto rowOf = [&](int id) { return std::ranges::find(rows, id, &ItemBattlePlayer::PlayerId); };
            const auto free = rowOf(-1);
            if (free == rows.end() || rowOf(player->ID()) != rows.end())
                continue;
            (*free)->SetPlayer(player);
            (*free)->View().SetWidget("IconTeam", IsOnOwnSide(*player, list) ? "rhomb_green" : "rhomb_red");
        }
    }
}

void WndUnitSelection::FreeRow(ItemBattlePlayer& row)
{
    row.SetPlayer(nullptr);
    row.View().SetWidget("IconTeam", "Empty");
}

void WndUnitSelection::OnPlayerDisconnect(int playerId, bool inBattle)
{
    if (inBattle)
        return;
    for (const Rows& rows : m_players)
        for (const Ref<ItemBattlePlayer>& row : rows)
            if (row->PlayerId() == playerId)
                FreeRow(*row);
}
}
