/*
 * Collects three start-up conditions and turns the window from a progress display into a prompt
 * once the last of them holds. Setup parameters, events and progress reports all feed one counter,
 * which enables input when it is full. From then on a bound key, a polled key and a click end in
 * the same handler, which closes the prompt and starts an animation. When that animation is
 * complete, the window raises the event that says a key was pressed.
 */
#include "game/ui/hangar/start/WndLoader.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/hangar/vehicle/parameters/PlaceThumb.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndLoader)

namespace
{
constexpr int conditionCount = 3;   // bundles, version check, hangar data

constexpr KELAnimationEvent promptPulse = KELAnimationEvent::Custom1;   // of the prompt; the others are the window's
constexpr KELAnimationEvent promptAnswered = KELAnimationEvent::Custom1;
constexpr KELAnimationEvent barAppears = KELAnimationEvent::Custom2;
constexpr KELAnimationEvent barDoneLast = KELAnimationEvent::Custom3;   // the other conditions already hold
constexpr KELAnimationEvent barDoneEarly = KELAnimationEvent::Custom4;
}

void WndLoader::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("child", m_child);
}

void WndLoader::OnSetup(KELParams& param)
{
    // Conditions that hold before the window opens come as parameters. The hangar's data has none,
    // so it counts through its event alone.
    if (param.Get<bool>(0))
        Count(m_preloaded);
    if (param.Get<bool>(1))
        Count(m_versionMatches);
}

void WndLoader::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::WindowOpened)
        Here().MoveToIndex(-1);
    else if (event == KELEvent::VersionMatches && param.Bool())
        Count(m_versionMatches);
    else if (event == KELEvent::DataInited)
        Count(m_dataInited);
    else if (event == KELEvent::Input)
        AnyKey();
    else if (event == KELEvent::PreLoading)
        ShowProgress(param);
}

void WndLoader::Count(bool& condition)
{
    // The exchange lets each flag count once. A repeated report finds the flag set and leaves
    // m_loaded alone, so the input is enabled a single time.
    if (!std::exchange(condition, true) && ++m_loaded == conditionCount)
        EnableInput();
}

void WndLoader::ShowProgress(const KELParams& param)
{
    const float progress = param.Float();
    View().SetWidget("Bar", progress);
    // The cast cuts the fraction off: a progress of 0.999 shows as 99%.
    View().SetWidget("Value", std::to_string(int(progress * 100)) + "%");
    View().SetWidget("Type", param.Contains<std::string>() ? "[" + param.String() + "]" : "");
    PlaceThumb(View(), progress);

    if (progress == 1 && !m_preloaded)
    {
        // The choice must come before Count, which raises m_loaded. With the version and the data
        // in, m_loaded is 2 here, equal to 3 - 1, and barDoneLast plays.
        View().PlayAnimation(m_loaded == conditionCount - 1 ? barDoneLast : barDoneEarly);
        Count(m_preloaded);
    }
    else if (progress != 1 && !std::exchange(m_loaderShown, true))
        View().PlayAnimation(barAppears);
}

void WndLoader::EnableInput()
{
    KELDebug::Log(KELDebug::Source::Temp, "EnableInput");
    m_ready = true;
    m_child->View().SetWidget("Text", "UI_PressAnyKey");
    m_child->View().PlayAnimation(promptPulse);
    KELGUI::Event(KELEvent::AnyKeyReady);
}

/// Polls the keyboard, because keys without a binding raise no Input event.
void WndLoader::StepFrame()
{
    if (Keyboard::AnyPressed())
        AnyKey();
}

void WndLoader::OnViewMouseDown(const KELViewEventArgs&) { AnyKey(); }

void WndLoader::AnyKey()
{
    // A key pressed too early doesn't use up m_done, because m_ready is tested first.
    if (!m_ready || std::exchange(m_done, true))
        return;
    m_child->View().StopCyclicAnimations();
    m_child->View().Close();
    View().PlayAnimation(promptAnswered);
}

void WndLoader::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    // Both animations are Custom1, so the sender has to tell them apart.
    if (&controller == this && event == promptAnswered)
        KELGUI::Event(KELEvent::AnyKeyPressed);
    else if (&controller != this && event == promptPulse)
        controller.View().PlayAnimation(promptPulse);   // the prompt pulses until it is answered
}
}
