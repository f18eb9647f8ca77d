/*
 * Drives the middle of the battle screen at three rhythms. Interface events change health,
 * messages, visibility and the sight to follow; a one-second update announces completed tasks;
 * StepLate refreshes reloading and the sight's position in each frame. SetAimer hands a sight to
 * UpdateSight through m_sight and m_sightPosition, the second of which carries the smoothing from
 * frame to frame. Health, reloading and sight are hidden and shown together as the player loses a
 * vehicle, gets one or spectates.
 */
#include "game/ui/battle/hud/WndBattleCenter.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/text/ShownName.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IBattleTasksManager.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/link/IBattleServer.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/progression/IBattleTask.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/IIndicator.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/ISight.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleCenter)

namespace
{
// One row of the table that ShowCentralMessage searches. namesPlayer decides on the text widget
// and the animation as well as on adding the name.
struct CentralMessage
{
    TypeEventBattleCentralNotification kind;
    const char* sprite;
    const char* textKey;
    bool namesPlayer;
};

// A new kind of message needs a row here; a kind without one changes neither text nor picture and
// plays nothing.
constexpr CentralMessage centralMessages[] = {
    {TypeEventBattleCentralNotification::UnitDestroyed, "EnemyKilled2", "UI_Battle_UnitDestroyed", true},
    {TypeEventBattleCentralNotification::Revenge, "EnemyKilled3", "UI_Battle_Revenge", true},
    {TypeEventBattleCentralNotification::OwnUnitDestroyed, "OwnCarWrecked", "UI_Battle_OwnUnitDestroyed", true},
    {TypeEventBattleCentralNotification::BaseCaptureSuccess, "BaseCaptureSuccess", "UI_Battle_BaseCaptureSuccess",
        false},
    {TypeEventBattleCentralNotification::BaseCaptureFail, "BaseCaptureFail", "UI_Battle_BaseCaptureFail", false},
};

constexpr auto killMessageFlashes = KELAnimationEvent::Custom1;
constexpr auto captureMessageFlashes = KELAnimationEvent::Custom2;
}

void WndBattleCenter::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("progressBars", m_progressBars)("sightImage", m_sightImage)("sightStaticElement", m_sightStaticElement);
    fields("panelTasks", m_panelTasks)("buttonController", m_buttonController);
}

void WndBattleCenter::OnStart()
{
    // Covers a vehicle that exists before this window starts. Later changes of sight arrive with
    // the SetAimer event.
    if (Ref<IUnitBehaviour> unit = m_battleController->CurrentUnit())
        SetAimer(unit->Aimer());
}

void WndBattleCenter::Init()
{
    ShowFullHealth();
    View().SetWidget("Id", Format("ID {0}", m_battleServer->BattleID()));
    View().EnableWidget("IdPlate", !m_battleController->IsTutorial());   // the server doesn't number that battle
    if (m_battleController->SpectatorMode())
        m_progressBars->Here().SetActive(false);
    // The periodic update, and with it the news of completed tasks, is requested only after the
    // battle tutorial. Until then the settings button is made fully transparent instead.
    if (m_profile->BattleTutorialCompleted())
        EnableUpdate(true);
    else
        m_buttonController->SetAlpha(0);
}

void WndBattleCenter::KELEventHandler(KELEvent event, KELParams& param)
{
    constexpr float alphaWithoutTarget = 0.4f;
    switch (event)
    {
    case KELEvent::Hit:
        // The event also comes for other vehicles, and the indicator may be none; only a hit on
        // the player's own vehicle may change this bar.
        if (Ref<IIndicator> unit = param.Get<IIndicator>(); unit && unit->IsMine())
            m_progressBars->SetWidget("ProgressHP", param.Get<Clamper>()->Percent());
        return;
    case KELEvent::UnitBattleGot:
        // Brings back what the loss of the previous vehicle has hidden, then replaces the old
        // health value.
        ShowOwnVehicleParts(true);
        return ShowFullHealth();
    case KELEvent::UnitBattleDestroyed:
        // The number is the id of the player whose vehicle was destroyed, so the losses of others
        // leave the display alone.
        if (param.Int() == m_maindata->PlayerListInfo().MyPlayer()->ID())
            ShowOwnVehicleParts(false);
        return;
    case KELEvent::BattleCentralNotification:
        return ShowCentralMessage(param.Get<TypeEventBattleCentralNotification>(), ShownName(param.String()));
    case KELEvent::UnitAimed:
        return View().GetWidget("SightStatic")->SetAlpha(param.Bool() ? 1 : alphaWithoutTarget);
    case KELEvent::OnSpectate:
        if (m_battleController->SpectatorMode())
            ShowOwnVehicleParts(false);
        return;
    case KELEvent::SetAimer:
        return SetAimer(param.Get<ISight>());
    default:
        return;
    }
}

void WndBattleCenter::ShowFullHealth()
{
    // Takes the share of health the current unit has at this moment, which is full only if the
    // unit is undamaged. There must be a current unit when this is called.
    m_progressBars->SetWidget("ProgressHP", m_ui->CurrentUnit()->HP()->Percent());
}

void WndBattleCenter::ShowOwnVehicleParts(bool areShown)
{
    for (SceneObject* part : {&m_progressBars->Here(), &m_sightStaticElement->Here(), &m_sightImage->Here()})
        part->SetActive(areShown);
}

void WndBattleCenter::ShowCentralMessage(TypeEventBattleCentralNotification kind, const std::string& name)
{
    constexpr Vec3 tilt{0, 0, 5};
    View().GetWidget("CentralMessageImage")->SetRot(tilt);
    // Looks the row up by its kind, so the order of the table has no meaning.
    const auto message = std::ranges::find(centralMessages, kind, &CentralMessage::kind);
    if (message == std::end(centralMessages))
        return;
    View().SetWidget("CentralMessageImage", NIMBOTools::LoadSprite(message->sprite));
    // A line with a name is localised here, because the name has to be joined to the finished
    // text. A line without one hands over its key and uses the big text widget.
    if (message->namesPlayer)
        View().SetPlainWidget("CentralMessageText", KELGUI::Localize(message->textKey) + " " + name);
    else
        View().SetWidget("CentralMessageTextBig", message->textKey);
    // Chosen by the same flag as the text widget, so that the two stay matched.
    View().PlayAnimation(message->namesPlayer ? killMessageFlashes : captureMessageFlashes);
}

void WndBattleCenter::OnChildMouseDown(const KELViewEventArgs& e)
{
    // Compares addresses: the press must come from this very controller, not from one like it.
    if (&e.controller == &*m_buttonController)
        KELGUI::Event(KELEvent::Button, {ButtonKey::Settings});
}

void WndBattleCenter::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    // When the window's appearance ends, the parts are hidden again if there is no vehicle of
    // one's own to show them for.
    if (event == KELAnimationEvent::Enable && (m_battleController->SpectatorMode() || !m_maindata->HasAliveUnits()))
        ShowOwnVehicleParts(false);
    else if (event == KELAnimationEvent::Open && &controller == &*m_panelTasks)
        m_panelTasks->View().Close();
}

void WndBattleCenter::UpdateEventHandler(KELUpdateType type)
{
    if (type != KELUpdateType::Sec1 || !m_taskManager)
        return;
    const std::vector<Ref<IBattleTask>>& tasks = m_taskManager->ActiveTasks();
    // insert reports true only for a place that is new to the set, so a task that stays completed
    // is announced once and not every second. The set holds places and not tasks, which relies on
    // the list keeping its order.
    for (size_t place = 0; place < tasks.size(); ++place)
        if (tasks[place]->Status() == Status::Completed && m_taskCompleted.insert(place).second)
        {
            m_panelTasks->View().SetWidget("Text", tasks[place]->Task()->Name());
            m_panelTasks->View().Open();
        }
}

// Each frame

void WndBattleCenter::StepLate()
{
    if (!m_battleController)   // the scene has gone before the window
        return;
    UpdateReload();
    UpdateSight();
}

void WndBattleCenter::UpdateReload()
{
    if (Ref<IUnitBehaviour> unit = m_battleController->CurrentUnit())
        SetReloadingProgress(unit->WeaponReloadingProgress());
}

void WndBattleCenter::SetReloadingProgress(float progress)
{
    // exchange stores the new value and returns the old one. An unchanged value, such as that of a
    // loaded gun, doesn't touch the widget in each frame.
    if (std::exchange(m_reloadingProgress, progress) != progress)
        m_progressBars->SetWidget("ProgressReload", progress);
}

void WndBattleCenter::SetAimer(const Ref<ISight>& sight)
{
    m_sight = sight;
    // Starts the smoothing at the new sight's own position; otherwise the image would glide over
    // from the previous one. With no sight, UpdateSight stops at its first test.
    if (sight)
        m_sightPosition = m_mainCamera->Camera().ToScreen(sight->Position());
}

void WndBattleCenter::UpdateSight()
{
    constexpr Vec3 farPoint{-3000, -3000, 0};
    constexpr float followSpeed = 10;   // shares of the remaining way per second
    if (!m_sight || m_maindata->BattleEnded())
        return;
    const Vec3 onScreen = m_mainCamera->Camera().ToScreen(m_sight->Position());
    // A point behind the camera has no valid place on the screen, so the image is parked far
    // outside. In front, it covers part of the remaining way: at 0.02 s per frame the share is
    // 0.2, and a distance of 100 pixels shrinks to 80.
    m_sightPosition = onScreen.z > 0 ? Lerp(m_sightPosition, onScreen, followSpeed * Time().FrameTime()) : farPoint;
    // The smoothed position is in pixels; the coefficient converts it to the units of the canvas.
    m_sightImage->Rect().SetAnchoredPosition(Vec2{m_sightPosition.x, m_sightPosition.y} * m_ui->CanvasCoefficient());
    m_sightImage->SetTint(m_sight->ColorSight());
}
}
