#pragma once

namespace KV
{
class KELView;

/// A burst is a series of presses with the pointer, or with the gamepad's confirm button, without a pause between them.
///
/// When the screen changes in answer to one press, the others of its burst are ignored: the player aimed them at what
/// was there before, so they must not click, let alone buy, what is there now. The same goes for a press on a button
/// that has just come to cost more, or to sell something else, while he was aiming at it.
class ClickBurst final
{
public:
    static void AimAt(KELView& control);   // by the pointer or by the gamepad's focus
    static void Press();   // each press, wherever it lands
    /// The screen has changed. However late that was, the player needs a moment to see it.
    static void IgnoreOthers();
    /// Also counts the keys of the text that the player is typing, since he goes on for a while.
    static void IgnoreOthersAndTyping();
    /// What interrupted the typing is gone.
    static void StopCountingKeys();
    static bool IsIgnored();   // the last press and its click
    static bool NeedsPause();   // the next press would be ignored too
    static float Pause();   // seconds since the last press or change
    static void Frame();
};
}
