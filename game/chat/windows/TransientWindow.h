/*
 * Hides a window four seconds after its own opening animation, and lets a derived class place
 * itself right above another window.
 */
#pragma once

#include "game/interfaces/ui/KELGUI.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELView.h"

namespace KV
{
/// A window that hides itself some seconds after its opening animation.
class TransientWindow : public VNController
{
public:
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override
    {
        constexpr float secondsShown = 4;
        // Both checks matter: other controllers' animations, or other animations of this window,
        // must not start the delay.
        if (&controller == this && event == KELAnimationEvent::Open)
            DelayedFunction(secondsShown, [this] { KELGUI::Hide({View().Window()}); });
    }

protected:
    void DrawJustAbove(KELWindow window)
    {
        if (KELGUI::WindowExists(window))
            Here().MoveToIndex(KELGUI::GetWindowSiblingIndex(window) + 1);
    }
};
}
