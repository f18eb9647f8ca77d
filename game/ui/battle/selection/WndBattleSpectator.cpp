/*
 * Shows the nickname and the vehicle of the unit that the camera follows. The arrows only ask the
 * camera to move on; the names change when the OnSpectate event brings a unit to Watch. The quit
 * button opens the message box for leaving to the hangar.
 */
#include "game/ui/battle/selection/WndBattleSpectator.h"

#include "engine/base/objects/Creatable.h"
#include "game/core/text/ShownName.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/framework/pages/WndMessageBox.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleSpectator)

void WndBattleSpectator::Init()
{
    // A target that the camera already has is shown at once; later ones arrive by event.
    if (m_battleController->SpectatorMode())
        Watch(m_mainCamera->CurrentTarget());
    // Without a touch screen just the two arrows are removed, and Quit stays.
    if (!m_input->IsMobile())
        for (Button arrow : {Button::Previous, Button::Next})
            GetChild(KELItem::Button, int(arrow))->View().Kill();
}

void WndBattleSpectator::Watch(const Ref<IUnitBehaviour>& unit)
{
    // Without a unit the last names stay.
    if (!unit)
        return;
    View().SetPlainWidget("Nick", ShownName(unit->Indicator()->Nick()));
    View().SetWidget("Unit", unit->UnitBattle()->Name());
}

void WndBattleSpectator::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::OnSpectate)
        Watch(param.Get<IUnitBehaviour>());
}

void WndBattleSpectator::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    switch (e.IndexAs<Button>())
    {
    case Button::Previous:
        return m_mainCamera->NextUnit(-1);
    case Button::Next:
        return m_mainCamera->NextUnit(1);
    case Button::Quit:
        return WndMessageBox::MB_QuitToHangar();
    }
}
}
