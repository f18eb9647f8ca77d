/*
 * Polls the device's actions in each frame and turns them, with double taps and pinches, into
 * messages. Buttons go out directly unless denied. Axes first go into m_loggerContainer, where the
 * device's value is merged with the interface's, and a merged value is sent only if it differs
 * from the archived one. Incoming messages arrive in Reaction, which passes on buttons, stores
 * axis values, edits the deny lists and hands control over between battle and interface. m_buttons
 * and m_axises run parallel to their enum lists, so change them only through AddButtons and
 * AddAxises.
 */
#include "game/vehicles/input/InputController.h"

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/input/InputPlayer.h"
#include "engine/input/Pointer.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/widgets/Pointers.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/text/TextTools.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/Input.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(InputController)

namespace
{
constexpr float moveFrom = 0.05f;   // how far a stick must go to move anything
constexpr float heldBack = -0.85f;

std::string LockModeName(bool isLocked) { return isLocked ? "Locked" : "None"; }

/// Denied keys and axes stand in their list once.
template<class T> void Allow(std::vector<T>& denied, T item, bool isAllowed)
{
    // Erasing first also means that a single allow undoes repeated denials.
    std::erase(denied, item);
    if (!isAllowed)
        denied.push_back(item);
}

template<class T> std::vector<std::string> NamesOf(const std::vector<T>& members)
{
    std::vector<std::string> names;
    for (T member : members)
        names.push_back(NameOf(member));
    return names;
}
}

// Life

void InputController::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("debug", m_debug)("buttonsEnums", m_buttonsEnums)("axisesEnums", m_axisesEnums);
    fields("forceGamepad", m_forceGamepad);
    m_gestures.Fields(fields);
    fields.Operation("ButtonDown", this, &InputController::ButtonDown);
    fields.Operation("ButtonUp", this, &InputController::ButtonUp);
}

void InputController::StepCreate() { App::FocusGained->Add(Bind<&InputController::FocusGained>(this)); }

void InputController::StepStart()
{
    ReadSettings();
    // The two subscribe to each other: the interface hears what is sent here, and its own messages
    // come in through Reaction.
    m_ui->AddSubscriber(*this);
    AddSubscriber(m_ui.TheRef());
    InputPlayer::Get().ActiveDeviceChanged.Add(Bind<&InputController::ActiveControllerChanged>(this));
}

void InputController::ReadSettings()
{
    m_cameraVerticalControl = m_options->CameraVerticalControl();
    AddButtons(m_buttonsEnums);
    AddAxises(m_axisesEnums);
    m_gestures.FitScreen();
}

void InputController::StepFrame()
{
    PollButtons();
    PollAxes();
    // Comes after PollAxes, since it asks IsMove, which reads the values archived there.
    TapsUpdate();
    if (m_debug)
        ShowAxes();
    KeepCursor();
}

void InputController::StepDestroy()
{
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
}

// What others ask

bool InputController::IsMobile() const { return App::IsTouch(); }

// Judged by the last values sent, not by the device, so it agrees with what listeners were told. A
// deflection of 0.04 either way counts as rest.
bool InputController::IsMove() const
{
    return std::abs(Archived(Axis::Horizontal)) > moveFrom || std::abs(Archived(Axis::Vertical)) > moveFrom;
}

bool InputController::IsTurretMove() const
{
    return std::abs(Archived(Axis::Cam_X)) > moveFrom || std::abs(Archived(Axis::Cam_Y)) > moveFrom;
}

// Backwards is negative: -0.9 counts, -0.8 does not.
bool InputController::IsMoveOnCheckPoint() const { return Archived(Axis::Vertical) < heldBack; }

void InputController::AddButtons(std::vector<ButtonKey> buttons)
{
    // The names are built before the move empties the list. Because the list comes by value,
    // ReadSettings can hand in m_buttonsEnums itself.
    m_buttons = NamesOf(buttons);
    m_buttonsEnums = std::move(buttons);
}

void InputController::AddAxises(std::vector<Axis> axises)
{
    m_axises = NamesOf(axises);
    m_axisesEnums = std::move(axises);
}

// Devices

void InputController::ActiveControllerChanged(DeviceKind device)
{
    using enum KV::ControlsType;
    // With m_forceGamepad set the result is Gamepad whatever the device.
    KV::ControlsType type = device == DeviceKind::Gamepad || m_forceGamepad ? Gamepad : MouseAndKeyboard;
    if (std::exchange(m_controlsType, type) == type)
        return;
    m_logger->Log("Controls type changed to {0}", type);
    Event(Message::InputTypeChanged, {type});
}

/// The key that freed the cursor may have been released outside.
void InputController::FocusGained() { Event(Message::Button, {ButtonKey::Cursor, ButtonMode::Up}); }

// A key sends Down and Press in its first frame, Press alone in each further frame while held, and
// Up when it is let go. Listeners that act once should therefore wait for Down, not Press.
void InputController::PollButtons()
{
    for (size_t i = 0; i < m_buttons.size(); ++i)
    {
        ButtonKey key = m_buttonsEnums[i];
        if (key == ButtonKey::Fire1 && Pointers::IsWidgetHeld())
            continue;   // a press on a window never goes on as a shot, though the window has closed
        if (Korvane::Input::GetButton(m_buttons[i]))
        {
            if (Korvane::Input::GetButtonDown(m_buttons[i]))
                SendButton(key, ButtonMode::Down);
            SendButton(key, ButtonMode::Press);
        }
        if (Korvane::Input::GetButtonUp(m_buttons[i]))
            SendButton(key, ButtonMode::Up);
    }
}

void InputController::PollAxes()
{
    for (size_t i = 0; i < m_axises.size(); ++i)
    {
        Axis axis = m_axisesEnums[i];
        m_loggerContainer.SetAxis(InputSender::External, axis, Korvane::Input::GetAxis(m_axises[i]));
        // With 0.3 from the stick and -0.8 from the interface, merged is -0.8. Once control of the
        // car ends it is 0, whatever the sources still hold.
        float merged = m_isCarControlled ? m_loggerContainer.GetAxis(axis) : 0;   // nobody else has a use for axes
        float archived = Archived(axis);
        // A denied axis must be left out here too: SendAxis would refuse it, but the interface
        // buttons below would still go out.
        if (merged == archived || std::ranges::count(m_denyAxises, axis))
            continue;
        SendAxis(axis, merged);
        // A menu step is sent only when the axis leaves zero or changes sign. Going from 0 to 0.5
        // gives one step, from 0.5 to 0.7 none, and from 0.7 to -0.2 one the other way. A return
        // to 0 gets through after a negative value, but SendInterfaceButtons drops it.
        if ((merged < 0) != (archived < 0) || archived == 0)
            SendInterfaceButtons(axis, merged);
    }
}

void InputController::SendButton(ButtonKey key, ButtonMode mode)
{
    if (!std::ranges::count(m_denyButtons, key))
        Event(Message::Button, {key, mode, InputSender::Manager});
}

// An index outside the list makes at() throw; a negative one turns into a huge size_t and throws
// as well.
void InputController::ButtonDown(int index) { SendButton(m_buttonsEnums.at(size_t(index)), ButtonMode::Down); }
void InputController::ButtonUp(int index) { SendButton(m_buttonsEnums.at(size_t(index)), ButtonMode::Up); }

void InputController::SendAxis(Axis axis, float value)
{
    if (std::ranges::count(m_denyAxises, axis))
        return;
    Event(Message::Axis, {axis, value, InputSender::Manager});
    // Without this, PollAxes would find the same difference in the next frame and send the value
    // again.
    m_loggerContainer.SetAxis(InputSender::Archive, axis, value);
}

/// A stick also moves through menus.
void InputController::SendInterfaceButtons(Axis axis, float value)
{
    if (value == 0)
        return;
    if (axis == Axis::Vertical)
        SendButton(value < 0 ? ButtonKey::Down : ButtonKey::Up, ButtonMode::Down);
    else if (axis == Axis::Horizontal)
        SendButton(value < 0 ? ButtonKey::Left : ButtonKey::Right, ButtonMode::Down);
}

void InputController::EnableControls(bool enable)
{
    m_logger->Log("EnableControls '{0}'", enable);
    // Listeners get a 0 for each axis that is not denied, so nothing keeps moving on the old value
    // when control changes hands. This also resets the archive, so a stick still held at 0.5 is
    // sent anew by the next PollAxes if the battle has control.
    for (Axis axis : m_axisesEnums)
        SendAxis(axis, 0);
    m_isCarControlled = enable;
    Korvane::Input::SwitchCategory(enable);
}

// Fingers

void InputController::TapsUpdate()
{
    // With the option off FindDoubleTap is not called at all, so the area for gestures stays as
    // FitScreen set it.
    if (m_options->DoubleTapShot() && m_gestures.FindDoubleTap(Time().Time()))
    {
        m_logger->Log("Double Tap!");
        RunRoutine(Shoot());
    }
    // FindPinch is called even while the player moves or fires, since a refusal makes it forget
    // the distance between the fingers. Otherwise the first frame afterwards would compare with an
    // outdated one.
    if (float zoom = m_gestures.FindPinch(!IsMove() && !Korvane::Input::GetButton("Fire1")))
        Event(Message::Pinch, {zoom, InputSender::Manager});
}

void InputController::Touches()
{
    if (IsMobile())
        return;
    if (Pointer::Pressed(0))
        SendButton(ButtonKey::Fire1, ButtonMode::Down);
    if (Pointer::Released(0))
        SendButton(ButtonKey::Fire1, ButtonMode::Up);
}

// Down and Up go out a frame apart, so that listeners see a key that was held and then released.
// Each passes the deny list on its own.
Routine InputController::Shoot()
{
    SendButton(ButtonKey::Fire1, ButtonMode::Down);
    co_await NextFrame();
    SendButton(ButtonKey::Fire1, ButtonMode::Up);
}

void InputController::ShowAxes() const
{
    for (const auto& [sender, values] : m_loggerContainer.Loggers())
        for (const auto& [axis, value] : values)
            KELGUI::Debug(Format("{0}=>{1}", sender, axis), value);
}

// The cursor

void InputController::LockCursor(bool doLocking)
{
    // KeepCursor enforces this value from now on, so code that sets the engine's lock directly is
    // overruled in the next frame.
    m_requiredCursorLock = doLocking;
    m_logger->Log("Request cursor locking change ({0}) to {1}", doLocking, LockModeName(doLocking));
    Cursor::SetVisible(!doLocking);
    Cursor::SetLocked(doLocking);
}

void InputController::KeepCursor()
{
    if (Cursor::IsLocked() != m_requiredCursorLock)
    {
        m_logger->Warning("Cursor lock mode is {0}, but {1} is required", LockModeName(Cursor::IsLocked()),
            LockModeName(m_requiredCursorLock));
        Cursor::SetLocked(m_requiredCursorLock);
    }
    // The state is logged only when it differs from the last one logged, not in every frame.
    if (Cursor::IsVisible() == m_curVisible && Cursor::IsLocked() == m_curLocked)
        return;
    m_curVisible = Cursor::IsVisible();
    m_curLocked = Cursor::IsLocked();
    m_logger->Log("Cursor state changed. Visible:{0} LockMode:{1} RequiredLockMode:{2}", m_curVisible,
        LockModeName(m_curLocked), LockModeName(m_requiredCursorLock));
}

// Messages

void InputController::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::Button:
        PassOnButton(parameters);
        break;
    case Message::Axis:
        TakeAxis(parameters);
        break;
    case Message::SettingsChanged:
        m_cameraVerticalControl = m_options->CameraVerticalControl();
        break;
    // The flag in the message is true to allow and false to deny. The parameters are picked by
    // their type, not by position.
    case Message::EnableButton:
        Allow(m_denyButtons, PickByValue<ButtonKey>(parameters), PickByValue<bool>(parameters));
        break;
    case Message::EnableAxis:
        m_logger->Log(
            PickByValue<bool>(parameters) ? "Enable axis {0}" : "Disable axis {0}", PickByValue<Axis>(parameters));
        Allow(m_denyAxises, PickByValue<Axis>(parameters), PickByValue<bool>(parameters));
        break;
    case Message::BattleUnitControl:
        EnableControls(PickByValue<bool>(parameters));
        break;
    default:
        break;
    }
}

void InputController::PassOnButton(Params& parameters)
{
    if (PickByValue<InputSender>(parameters) == InputSender::Manager)
        return;
    ButtonKey key = PickByValue<ButtonKey>(parameters);
    // The lists are cleared before the check below, so this key gets through even if it was denied
    // itself, and everything denied so far works again.
    if (key == ButtonKey::SkipTutor)
    {
        m_denyButtons.clear();
        m_denyAxises.clear();
    }
    if (std::ranges::count(m_denyButtons, key))
    {
        m_logger->Log("{0}:: deny button contains '{1}'", Here().Name, key);
        return;
    }
    if (m_logger->IsVerboseEnabled())
        m_logger->Verbose("{0}>>{1}:{2}", Here().Name, Message::Button, ToFullString(parameters));
    // Zoom from the interface ends here and is not sent on.
    if (key == ButtonKey::Zoom)
        return;
    // The mark goes onto a copy, because the parameters came by reference and the sender's own
    // list must not change.
    Params passedOn = parameters;
    passedOn.push_back(InputSender::UI);   // for those who hear the interface too, and would take one click for two
    Event(Message::Button, passedOn);
}

/// The value reaches the bus with the next frame's merge.
void InputController::TakeAxis(const Params& parameters)
{
    if (PickByValue<InputSender>(parameters) == InputSender::Manager)
        return;
    if (m_debug)
        Log::Warning(Format("{0}>>{1}:{2}", Here().Name, Message::Axis, ToFullString(parameters)), this);
    Axis axis = PickByValue<Axis>(parameters);
    // Mouse_Y counts only while the option for vertical camera control is on. A refused value
    // leaves the interface's previous one in place.
    if ((axis != Axis::Mouse_Y || m_cameraVerticalControl) && !std::ranges::count(m_denyAxises, axis))
        m_loggerContainer.SetAxis(InputSender::UI, axis, PickByValue<float>(parameters));
}
}
