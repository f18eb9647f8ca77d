/*
 * Answers questions about named actions from the engine's input player and switches its maps
 * between interface and battle. Every call goes through Player(), which puts the interface's maps
 * on at first use.
 */
#include "game/interfaces/vehicles/Input.h"

#include "engine/base/Global.h"
#include "engine/input/InputPlayer.h"

using namespace engine;

namespace Korvane
{
bool Input::GetButton(std::string_view actionName) { return Player().Held(actionName); }
bool Input::GetButtonDown(std::string_view actionName) { return Player().Pressed(actionName); }
bool Input::GetButtonUp(std::string_view actionName) { return Player().Released(actionName); }
float Input::GetAxis(std::string_view actionName) { return Player().Axis(actionName); }

std::string Input::SignOf(std::string_view actionName, bool onGamepad)
{
    return Player().SignOf(actionName, onGamepad ? DeviceKind::Gamepad : DeviceKind::KeyboardAndMouse);
}

CodeDevice& Input::TouchController() { return Player().DeviceFromCode("touchController"); }

void Input::SwitchCategory(bool isUnitControl)
{
    InputPlayer& player = Player();
    player.SwitchMaps("UI", !isUnitControl);
    player.SwitchMaps("Battle", isUnitControl);
    SwitchPadButtons(isUnitControl);
}

// Leaves the "UI" and "Battle" maps as they are, so the button maps can be switched apart from
// them.
void Input::SwitchPadButtons(bool isUnitControl)
{
    InputPlayer& player = Player();
    player.SwitchMaps("UIButtons", !isUnitControl);
    player.SwitchMaps("BattleButtons", isUnitControl);
}

InputPlayer& Input::Player()
{
    static Global<bool> isReady;
    // The flag is set before the call because SwitchCategory comes back here through Player(); set
    // afterwards, it would recurse without end.
    if (!std::exchange(*isReady, true))
        SwitchCategory(false);
    return InputPlayer::Get();
}
}
