#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class VNController;
enum class KELWindow : int;

/// What has had a gamepad's focus on each screen, which is a set of open windows. So whatever opens a page or a window
/// has the focus again after it.
class FocusStory
{
public:
    using Controllers = std::vector<engine::Ref<VNController>>;

    /// To be called when windows have opened or closed. If the player was on this screen before, what came after it is
    /// forgotten.
    void Enter(const std::vector<KELWindow>& screen);
    void Remember(const VNController& control);
    /// Returns those that had the focus on this screen, the latest first. They may have been made anew since.
    Controllers Find(const Controllers& among) const;

private:
    struct Step
    {
        std::vector<KELWindow> screen;
        std::string control;   // its path in the window
        bool operator==(const Step&) const = default;
    };
    std::vector<Step> m_steps;   // the latest first
    std::vector<KELWindow> m_screen;
};
}
