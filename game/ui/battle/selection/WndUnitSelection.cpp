/*
 * Runs the window in which the player picks a car, and the same window as a mere table of players.
 * The cause passed to Setup decides which of them it is and which parts Init hides. CarChoice
 * holds the cards, ChoiceCountdown the time and TeamPlaces the players, and the update of each
 * second drives the last two. A choice counts only when the UnitBattleSelected event arrives,
 * whoever made it. Once a layout was requested or the battle is found running, the window keeps
 * asking for the battle page.
 */
#include "game/ui/battle/selection/WndUnitSelection.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/PickByName.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/ui/battle/common/BattleLookups.h"
#include "game/ui/battle/selection/CarChoice.h"
#include "game/ui/battle/selection/ChoiceCountdown.h"
#include "game/ui/battle/selection/TeamPlaces.h"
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
// The same event as waitingFadesOut, but played on m_consumables. A handler of finished animations
// therefore has to check the controller as well as the event.
constexpr auto consumablesAppear = KELAnimationEvent::Custom1;

void SetFootOfChat(float height)
{
    // While there is no chat window nothing happens; LiftChat is called again when WindowInited
    // reports one. A height of 0 takes the lift back.
    if (KELGUI::WindowExists(KELWindow::BattleChat))
        KELGUI::GetWindowController(KELWindow::BattleChat).As<VNController>()->Rect().SetOffsetMin({0, height});
}
}

void WndUnitSelection::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("cars", m_cars)("countdown", m_countdown)("places", m_places)("buttonBack", m_buttonBack);
    fields("battleMode", m_battleMode)("battleMap", m_battleMap)("bottomPanel", m_bottomPanel);
    fields("loadPlayers", m_loadPlayers)("consumables", m_consumables)("equipments", m_equipments);
}

const std::vector<Ref<KELController>>& WndUnitSelection::Items() const { return m_cars->Cards(); }

bool WndUnitSelection::MustChoose() const
{
    // UnitSelectionFirst stands for the start of a battle and UnitSelection for the time after a
    // destruction. With another cause the window is the table and shares the controls.
    return m_cause == WindowShowCause::UnitSelection || m_cause == WindowShowCause::UnitSelectionFirst;
}

/// Others ask MustChoose as soon as the window is open, before it has started.
void WndUnitSelection::Setup(KELParams& param)
{
    m_cause = param.Get<WindowShowCause>();
    VNController::Setup(param);
}

void WndUnitSelection::OnSetup(KELParams& param)
{
    // Read once, so that the notice about missing cars and the spectator button agree for as long
    // as the window is open.
    m_allDead = !m_maindata->HasAliveUnits();
    m_cars->Setup(param);
    // Without a time, or with a negative one, the countdown stays stopped. Tick then returns
    // false, and this window chooses no car for the player.
    if (MustChoose() && param.Contains<int>() && param.Int() >= 0)
        m_countdown->Start(param.Int());

    m_bottomPanel->View().EnableWidget("Title", true);
    m_bottomPanel->View().EnableWidget("Anchor", true);
    if (Ref<IMapEntity> map = param.Get<IMapEntity>())
        m_battleMap->View().SetWidget("text", map->Name());

    constexpr int tallHeight = 1440;
    const int height = KELGUI::ResolutionParameters()->ActiveHeight();
    View().SetWidget("Background", Vec2{height == tallHeight ? 2520.f : 2160.f, float(height)});
    // Releases Fire1, which may still be held down when the window opens in the middle of a fight.
    KELGUI::Event(KELEvent::Button, {ButtonKey::Fire1, ButtonMode::Up});
}

void WndUnitSelection::Init()
{
    if (m_cause == WindowShowCause::UnitSelectionFirst)   // the others may have begun without this player
        m_stability = m_battleController && m_battleController->BattleStarted();
    NIMBOTools::PlaySound(Sound());
    // Starts a blinking that OnViewAnimationCompleted keeps up by playing the opposite fade
    // whenever one ends.
    m_loadPlayers->View().PlayAnimation(waitingFadesOut);
    if (m_cause != WindowShowCause::BattleEnd)
        ShowTopIndicators();
    if (m_cause == WindowShowCause::UserInput)
        ShowPlayersOnly();
    if (m_cause == WindowShowCause::UnitSelection)
        ShowRespawn();
    EnableUpdate(true);
}

/// After a destruction only the bottom panel is shown, and the battle stays visible above it.
void WndUnitSelection::ShowRespawn()
{
    for (const Ref<VNController>& part : {m_battleMap, m_battleMode, m_loadPlayers, m_consumables})
        part->Here().SetActive(false);
    for (const char* widget : {"Title", "Background", "gradient_side_right", "gradient_side_left", "gradient_big"})
        View().EnableWidget(widget, false);
    m_bottomPanel->View().EnableWidget("background", true);
    if (m_allDead)
        ShowAllDead();
    DelayedFunction(0, [this] { LiftChat(); });   // once the panel has its size
}

/// The open chat would lie over the cars. Its window may also be made later, when the settings are closed.
void WndUnitSelection::LiftChat() const
{
    // The top edge of the bottom panel becomes the foot of the chat: a panel that ends at 300
    // lifts the chat by 300.
    const float height = m_bottomPanel->Rect().OnCanvas().Max.y;
    SetFootOfChat(m_cause == WindowShowCause::UnitSelection ? height : 0);
}

void WndUnitSelection::ShowAllDead()
{
    m_bottomPanel->View().SetWidget("ChooseTankText", "UI_NoAvailableTanks");
    m_countdown->Here().SetActive(false);
    m_buttonBack->Here().SetActive(true);
    if (NIMBOManager::IsGamepad())
        DelayedFunction(0, [this] { m_buttonBack->JoyFocus(); });
}

/// At once: the player looks at them while he drives. The map's name would cover the buttons at the top.
void WndUnitSelection::ShowPlayersOnly()
{
    m_battleMap->Here().SetActive(false);
    m_bottomPanel->Here().SetActive(false);
    View().SetAnimationDelay(KELAnimationEvent::Open, 0);
    View().SetAnimationTime(KELAnimationEvent::Open, 0);
}

void WndUnitSelection::ShowTopIndicators()
{
    for (KELWindow window : {KELWindow::BattleScoreOfCommand, KELWindow::BattleIndicatorCommands})
        KELGUI::SetWindowSiblingIndex(window, Here().SiblingIndex() + 1);
}

// The chat is a window of its own, so the lift has to be taken back when this one closes.
void WndUnitSelection::OnViewClose() { SetFootOfChat(0); }

void WndUnitSelection::KELEventHandler(KELEvent event, KELParams& param)
{
    switch (event)
    {
    case KELEvent::UnitHangarSelected:
        m_consumables->View().PlayAnimation(consumablesAppear);
        return ViewConsumable();
    case KELEvent::WindowInited:
        if (param.Get<KELWindow>() == KELWindow::BattleChat)
            LiftChat();
        return;
    case KELEvent::LayoutRequest:
        m_stability = true;
        return;
    // Stops the updates on the way to the hangar, so that neither the countdown nor the request
    // for the battle page goes on.
    case KELEvent::ToHangar:
        return EnableUpdate(false);
    case KELEvent::UnitBattleSelected:
        return OnCarChosen(param.Int());
    case KELEvent::PlayerDisconnected:
        // Before the battle a player who leaves frees his place; during it he keeps the place.
        if (const bool isInBattle = param.Bool(); !isInBattle)
            m_places->Free(PickByName<KELEvent::PlayerDisconnected, int>(param, "playerId"));
        return;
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
    // The countdown doesn't run until the window is fully open, so the player loses no seconds to
    // the opening.
    if (type != KELUpdateType::Sec1 || !View().IsOpened())
        return;
    // Tick returns true once for each Start that runs out, so TimeIsUp isn't repeated every
    // second.
    if (m_countdown->Tick())
        m_cars->TimeIsUp(m_cause);
    m_places->Update();
    if (m_stability)
        NIMBOManager::Layout(VNPage::Battle);
}

void WndUnitSelection::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return CloseTable();
    if (e.IndexAs<Button>() == Button::Quit)
        WndMessageBox::MB_QuitToHangar();
    else if (e.IndexAs<Button>() == Button::Spectate && m_allDead)
    {
        // No car can be chosen any more, so the window hides itself instead of waiting for the
        // battle page.
        KELGUI::Event(KELEvent::Button, {ButtonKey::Spectator});
        KELGUI::Hide({KELWindow::UnitSelection});
    }
}

void WndUnitSelection::OnViewClick(const KELViewEventArgs& e)
{
    VNController::OnViewClick(e);
    CloseTable();
}

/// On a touch screen nothing else does.
void WndUnitSelection::CloseTable() const
{
    // While a car must be chosen, a click beside the buttons must not close the window. The check
    // is made here, so the click handlers can call this for each cause.
    if (m_cause == WindowShowCause::UserInput)
        NIMBOManager::NavigateBack();
}

void WndUnitSelection::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    if (&controller == &*m_loadPlayers && (event == waitingFadesOut || event == waitingFadesIn))
        controller.View().PlayAnimation(event == waitingFadesOut ? waitingFadesIn : waitingFadesOut);
}

void WndUnitSelection::OnCarChosen(int unitId)
{
    // Reached by the player's own click and by a choice of the battle alike. Stopping the
    // countdown keeps TimeIsUp from choosing a second time.
    m_cars->Close(unitId);
    m_countdown->Stop();
    if (m_cause == WindowShowCause::UnitSelectionFirst)   // later the next car comes at once
        m_bottomPanel->View().SetWidget(
            "ChooseTankText", m_matchMaker->FightsWithoutHisClan() ? "UI_Battle_WithoutClan" : "UI_Battle_Waiting");
}

void WndUnitSelection::ViewConsumable()
{
    for (const Ref<VNController>& slot : m_equipments)
    {
        Ref<IUIConsumable> consumable = GetForSlot(slot->View().Index());
        slot->View().Enable();
        if (consumable)
            slot->View().GetWidget("Image")->SetRot({});
        // Empty slots are set up too, with a null, so that every slot is told about the newly
        // selected car.
        slot->Setup({consumable});
    }
}

Ref<IUIConsumable> WndUnitSelection::GetForSlot(int slot) const
{
    // An item that is installed but that the profile can't use is treated like an empty slot.
    const Ref<IUIConsumable> item = InstalledInSlot(m_maindata->SelectedHangarUnit()->InstalledConsumables(), slot);
    return item && m_profile->CanUse(*item.As<IConsumable>()) ? item : nullptr;
}
}
