/*
 * Sets up the two touch sticks of the battle, the left one for moving and the right one for
 * aiming. JoystickBase does the shared part: at the start and after each change of the settings it
 * asks IsFloating of the derived class whether the stick moves to the touch, and adjusts the stick
 * and its touch region. The right stick also turns touches into Fire1 events.
 */
#include "game/ui/battle/touch/JoystickBase.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/ui/framework/pages/NIMBOManager.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleJoystickLeft)
ENGINE_CLASS(WndBattleJoystickRight)

void JoystickBase::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("touchJoystick", m_touchJoystick)("touchRegion", m_touchRegion);
}

TouchJoystick& JoystickBase::TouchJoystick() const { return *m_touchJoystick; }

void JoystickBase::Init()
{
    // In the tutorial the stick goes one step before open settings among the windows, to 4 if they
    // are at 5, so that it doesn't lie over them.
    if (KELGUI::WindowExists(KELWindow::Settings) && NIMBOManager::IsTutorial())
        KELGUI::SetWindowSiblingIndex(KELGUI::GetWindow(*this), KELGUI::GetWindowSiblingIndex(KELWindow::Settings) - 1);
    SetFloatingJoystick();
}

void JoystickBase::SetFloatingJoystick()
{
    m_touchRegion->SetActive(IsFloating());
    m_touchJoystick->SetMovesToTouch(IsFloating());
    if (!IsFloating())
        return;
    // A floating stick has to be under the finger at once, without gliding there.
    m_touchJoystick->SetAnimatesMove(false);
    m_touchJoystick->SetAnimatesReturn(false);
}

void JoystickBase::KELEventHandler(KELEvent event, KELParams&)
{
    // A changed option takes effect during the battle, and a new vehicle starts with a cleared
    // stick.
    if (event == KELEvent::SettingsChanged)
        SetFloatingJoystick();
    else if (event == KELEvent::UnitBattleGot)
        m_touchJoystick->Clear();
}

/// The option is inverted: when it is on, the stick is fixed. The settings label it "Fixed stick".
bool WndBattleJoystickLeft::IsFloating() const { return !m_options->FloatingJoystickMove(); }

// Not inverted, unlike the option of the left stick.
bool WndBattleJoystickRight::IsFloating() const { return m_options->FloatingJoystickAiming(); }

void WndBattleJoystickRight::OnAwake()
{
    VNController::OnAwake();
    // Down and Up have to stay a pair: without the Up, Fire1 would remain pressed after the finger
    // has left the stick.
    TouchJoystick().TouchedDown.Add(this, [] {
        KELGUI::Event(KELEvent::Button, {ButtonKey::Fire1, ButtonMode::Down});
    });
    TouchJoystick().TouchedUp.Add(this, [] { KELGUI::Event(KELEvent::Button, {ButtonKey::Fire1, ButtonMode::Up}); });
}
}
