#pragma once

#include <string>
#include <string_view>

namespace engine
{
class CodeDevice;
class InputPlayer;
}

namespace Korvane
{
/// The devices' actions by name.
class Input
{
public:
    virtual ~Input() = default;

    static bool GetButton(std::string_view actionName);   // held
    static bool GetButtonDown(std::string_view actionName);   // pressed in this frame
    static bool GetButtonUp(std::string_view actionName);   // released in this frame
    static float GetAxis(std::string_view actionName);
    /// What stands on the key, or on the gamepad's button, that drives an action: "3", "X", "LB".
    static std::string SignOf(std::string_view actionName, bool onGamepad);
    /// On-screen controls write into it.
    static engine::CodeDevice& TouchController();
    /// Either the actions of the battle are live or those of the interface.
    static void SwitchCategory(bool isUnitControl);
    /// The same for the gamepad's buttons alone, which can serve the interface while sticks and triggers drive.
    static void SwitchPadButtons(bool isUnitControl);

private:
    static engine::InputPlayer& Player();
};
}
