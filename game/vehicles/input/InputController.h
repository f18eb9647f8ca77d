#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ControlsType.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/vehicles/input/InputLoggersContainer.h"
#include "game/vehicles/input/TouchGestures.h"

namespace engine
{
enum class DeviceKind;
}

namespace KV
{
class ILogger;
class IOptions;
class IUI;
enum class ButtonMode : int;

/// Sends what the player does on any device, and in the interface, as Button, Axis and Pinch. What it sends carries
/// InputSender::Manager; it passes over messages marked so, or it would hear itself through the interface. A button of
/// the interface that it passes on carries InputSender::UI.
class InputController : public NodeSenderBase, public virtual IInput
{
public:
    bool IsMobile() const override;
    KV::ControlsType ControlsType() const override { return m_controlsType; }
    bool ForceGamepad() const override { return m_forceGamepad; }
    bool IsMove() const override;
    bool IsMoveOnCheckPoint() const override;
    bool IsTurretMove() const;
    void LockCursor(bool doLocking) override;

    void AddButtons(std::vector<ButtonKey> buttons);
    void AddAxises(std::vector<Axis> axises);
    // For widgets' events. The index is a position in "buttonsEnums".
    void ButtonDown(int index);
    void ButtonUp(int index);
    void SendButton(ButtonKey key, ButtonMode mode);
    void SendAxis(Axis axis, float value);
    void EnableControls(bool enable);   // of the battle; or else those of the interface
    /// Looks for a double tap and a pinch in this frame.
    void TapsUpdate();
    /// On a desktop, sends this frame's press or release of the left mouse button as Fire1, bypassing the action map.
    void Touches();

    const std::vector<ButtonKey>& DenyButtons() const { return m_denyButtons; }
    const std::vector<Axis>& DenyAxises() const { return m_denyAxises; }
    const InputLoggersContainer& LoggerContainer() const { return m_loggerContainer; }

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepFrame() override;
    void StepDestroy() override;

protected:
    void ReadSettings();
    virtual void PollAxes();

private:
    void ActiveControllerChanged(engine::DeviceKind device);
    void FocusGained();

    void PollButtons();
    void SendInterfaceButtons(Axis axis, float value);
    engine::Routine Shoot();
    void ShowAxes() const;
    void KeepCursor();

    void PassOnButton(engine::Params& parameters);
    void TakeAxis(const engine::Params& parameters);
    float Archived(Axis axis) const { return m_loggerContainer.GetAxis(InputSender::Archive, axis); }

    // what the template sets
    bool m_debug = false;
    std::vector<ButtonKey> m_buttonsEnums;
    std::vector<Axis> m_axisesEnums;
    bool m_forceGamepad = false;
    TouchGestures m_gestures;

    // names of the device's actions, in the order of the keys and axes above
    std::vector<std::string> m_buttons;
    std::vector<std::string> m_axises;

    std::vector<ButtonKey> m_denyButtons;
    std::vector<Axis> m_denyAxises;
    KV::ControlsType m_controlsType = KV::ControlsType::MouseAndKeyboard;
    bool m_cameraVerticalControl = false;
    bool m_isCarControlled = false;   // or else the interface has the devices
    InputLoggersContainer m_loggerContainer;

    bool m_requiredCursorLock = false;
    bool m_curVisible = true;
    bool m_curLocked = false;

    engine::Injected<IOptions> m_options;
    engine::Injected<IUI> m_ui;
    engine::Injected<ILogger> m_logger{"input"};
};
}
