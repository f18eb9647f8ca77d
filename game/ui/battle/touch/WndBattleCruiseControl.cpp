#include "game/ui/battle/touch/WndBattleCruiseControl.h"

#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleCruiseControl)

void WndBattleCruiseControl::Init()
{
    m_buttonView = Children().at(0)->View();
    const bool isTutorial = m_sceneManager->CurrentMap()->MapType() == MapType::Tutorial;
    if (isTutorial)
        std::exchange(m_buttonView, {})->Kill();
    else if (m_input->IsMobile())
        PlaceButton();
    View().EnableWidget("Back", !isTutorial && !m_input->IsMobile());
    SetUnit();
    Here().MoveToIndex(std::max(KELGUI::GetWindowSiblingIndex(KELWindow::BattleCenter) - 1, 0));
}

void WndBattleCruiseControl::PlaceButton()
{
    constexpr Vec2 usualPlace{107, 552}, alternativePlace{107, 485};
    if (m_buttonView)
        m_buttonView->Rect().SetAnchoredPosition(m_options->AlterMobileControl() ? alternativePlace : usualPlace);
}

/// A new vehicle starts without cruise control.
void WndBattleCruiseControl::SetUnit()
{
    if (std::exchange(m_unit, m_battleController->CurrentUnit()) != m_battleController->CurrentUnit())
        OnChangeState(false);
}

void WndBattleCruiseControl::OnChangeState(bool isActive)
{
    constexpr auto switchesOn = KELAnimationEvent::Custom1;
    constexpr auto switchesOff = KELAnimationEvent::Custom2;
    m_cruiseIsActive = isActive;
    if (m_buttonView)
        (m_input->IsMobile() ? *m_buttonView : View()).PlayAnimation(isActive ? switchesOn : switchesOff);
}

void WndBattleCruiseControl::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::CruiseControleStateChanged)
        OnChangeState(param.Bool());
    else if (event == KELEvent::SettingsChanged &&
        param.Get<GameSettingsParameter>() == GameSettingsParameter::AlterMobileControl)
        PlaceButton();
}

void WndBattleCruiseControl::OnChildMouseDown(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Button && e.Index() == 0)
        KELGUI::Event(KELEvent::Button, {ButtonKey::CruiseControl, ButtonMode::Down});
}
}
