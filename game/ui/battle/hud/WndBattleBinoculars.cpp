/*
 * Reacts to the camera entering or leaving its zoomed state by playing matching animations on a
 * frame and a touch button, and turns a press of that button into a zoom request. m_isZoomed keeps
 * the latest state, so that the end of an animation can be judged against it. The button's place
 * follows a setting, read at the start and again when the setting changes.
 */
#include "game/ui/battle/hud/WndBattleBinoculars.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleBinoculars)

namespace
{
constexpr auto zoomsIn = KELAnimationEvent::Custom1;
constexpr auto zoomsOut = KELAnimationEvent::Custom2;
}

void WndBattleBinoculars::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("panelFrame", m_panelFrame)("buttonBinocularView", m_buttonBinocularView);
}

void WndBattleBinoculars::OnStart()
{
    // Without touch input the button is removed. The exchange empties the member first, so the
    // later tests of it skip the button.
    if (!m_input->IsMobile())
        std::exchange(m_buttonBinocularView, {})->Kill();
    // Goes one place before the BattleCenter window, from 3 to 2 for instance; max turns the -1
    // that comes from place 0 back into 0.
    Here().MoveToIndex(std::max(KELGUI::GetWindowSiblingIndex(KELWindow::BattleCenter) - 1, 0));
    if (m_options->AlterMobileControl())
        PlaceButton();
}

void WndBattleBinoculars::PlaceButton()
{
    constexpr Vec2 usualPlace{-106, 520}, alternativePlace{-200, 250};
    if (m_buttonBinocularView)
        m_buttonBinocularView->Rect().SetAnchoredPosition(
            m_options->AlterMobileControl() ? alternativePlace : usualPlace);
}

void WndBattleBinoculars::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::CameraStateSwitched)
        ShowZoom(param.Bool());
    else if (event == KELEvent::SettingsChanged &&
        param.Get<GameSettingsParameter>() == GameSettingsParameter::AlterMobileControl)
        PlaceButton();
}

void WndBattleBinoculars::ShowZoom(bool zoomed)
{
    m_isZoomed = zoomed;
    // The frame may have been disabled when the last zoom-out ended, so it is enabled before its
    // animation starts.
    if (zoomed)
        m_panelFrame->Enable();
    m_panelFrame->PlayAnimation(zoomed ? zoomsIn : zoomsOut);
    if (m_buttonBinocularView)
        m_buttonBinocularView->PlayAnimation(zoomed ? zoomsIn : zoomsOut);
}

void WndBattleBinoculars::OnViewAnimationCompleted(KELController&, KELAnimationEvent event)
{
    // If the view was zoomed again while the zoom-out animation still ran, m_isZoomed is true here
    // and the frame stays.
    if (event == zoomsOut && !m_isZoomed)
        m_panelFrame->Disable();
}

void WndBattleBinoculars::OnChildMouseDown(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Button && e.Index() == 0)
        KELGUI::Event(KELEvent::Button, {ButtonKey::Zoom});
}
}
