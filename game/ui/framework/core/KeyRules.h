#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class VNController;
enum class ButtonKey : int;
enum class KELWindow : int;

/// How far a pressed key gets.
enum class KeyReach
{
    Nowhere,
    Windows,   // they hear KELEvent::Input
    Controls,   // it also clicks the control that has the focus, or one that has it as its hot key
    Question,   // only the buttons of the message box
};

/// Decided by the windows that are open.
KeyReach ReachOf(ButtonKey key);

/// Whom the player's devices serve.
enum class Controls
{
    Windows,
    Shared,   // keys, sticks and triggers drive, or change the watched car; the mouse and a gamepad's buttons click
    Car,
};

/// A window that takes the devices from the car only at times. It is asked each time that this matters, so that nobody
/// has to remember what it shows.
class ITakesControls
{
public:
    virtual ~ITakesControls() = default;
    virtual Controls WantedControls() const = 0;
};

/// Decided by what is open during a battle, by the keys that free the mouse, and by whether the player drives or
/// watches.
Controls WhoHasControls();
/// Returns whether the window is open and takes all devices from the car.
bool HasControls(KELWindow window);

/// Returns whether a message box, or else the locker, covers this control. What is drawn over the locker stays usable,
/// such as the card of a rewarded video.
bool IsCovered(const engine::Ref<VNController>& control);
}
