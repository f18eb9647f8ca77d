// What the keys and a gamepad's buttons do in the windows.
#include "engine/scene/World.h"
#include "engine/widgets/controls/DropDown.h"
#include "engine/widgets/controls/TextField.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/ui/framework/core/KeyRules.h"
#include "game/ui/framework/core/NIMBOInput.h"
#include "game/ui/framework/core/VNInput.h"
#include "game/ui/framework/core/VNSlider.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/DeliberatePress.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
using Source = KELDebug::Source;

void NIMBOInput::Reaction(Message message, Params& parameters)
{
    if (message != Message::Button || PickByValue<ButtonMode>(parameters) != ButtonMode::Down)
        return;
    ButtonKey key = PickByValue<ButtonKey>(parameters);
    const KeyReach reach = ReachOf(key);
    if (reach == KeyReach::Nowhere)
        return;
    if (key == ButtonKey::Cancel)   // a gamepad's second way back
        key = ButtonKey::Esc;
    bool isBlocked = KELGUI::BlockingAnimationExists();
    KELDebug::Log(Source::NIMBOInput, "<color=magenta>INPUT {0}{1} </color>", isBlocked ? "BLOCKED; " : "", key);
    if (isBlocked || (key == ButtonKey::Esc && DropDown::HideSelected()))
        return;

    if (reach != KeyReach::Question)
        KELGUI::Event(KELEvent::Input, {key});
    if (reach == KeyReach::Windows)
        return;
    if (NIMBOManager::IsBattle() && reach != KeyReach::Question)
        JoyInputBattle(key);
    else
        JoyInputHangar(key);
}

void NIMBOInput::JoyInputHangar(ButtonKey key)
{
    if (key == ButtonKey::UIFocus || key == ButtonKey::UIAction)
        KELDebug::Log(Source::NIMBOInput, "JoyInputHangar {0}", key);
    const Ref<VNInput> field = Current().As<VNInput>();
    if (key == ButtonKey::UIFocus && IsCovered(Current()))
        return;   // while the screen is locked, a second click would send the same request again
    if (key == ButtonKey::UIFocus && DropDown::ClickSelected())
        return;
    const bool isOnSlider = bool(Selection::Current().As<VNSlider>());
    if (key == ButtonKey::UIFocus && !isOnSlider)
    {
        if (ClickCurrent() && field)
            field->ActivateInput();
    }
    else if (key == ButtonKey::UIAction && field)
        field->DeactivateInput();   // A is UIFocus, too, but no press counts yet where the frame has just come
    else
        CheckForHotkey(key);
}

/// Returns whether the player can have seen that it has the focus. So who presses twice doesn't also press what the
/// next page begins with, or what the same button has come to do.
bool NIMBOInput::ClickCurrent()
{
    const Ref<VNController> control = Current();
    if (!control || m_timeSeen < DeliberatePress::timeToSee || !Selection::IsInReach(*Selection::Current()))
        return false;
    const bool hasPrice = !PriceTag::On(control->View()).empty();
    if (DeliberatePress::Click(control->View()) && hasPrice && control)
        LeaveController(*control);   // or the next press would buy the same again
    return true;
}

void NIMBOInput::JoyInputBattle(ButtonKey key)
{
    const bool isForChat = key == ButtonKey::BattleChat && KELGUI::WindowExists(KELWindow::BattleChat) &&
        !KELGUI::WindowExists(KELWindow::Settings);
    if (key == ButtonKey::UIFocus)
        ClickCurrent();
    else if (!isForChat)
        CheckForHotkey(key);
}

/// Clicks at most one controller: the one added last. Below one that Esc would click, everything is covered by its
/// window.
void NIMBOInput::CheckForHotkey(ButtonKey key)
{
    for (size_t i = m_actionable.size(); i-- > 0;)
    {
        Ref<VNController> controller = m_actionable[i];
        if (!controller || !controller->Here().IsActiveInTree() || !controller->View().IsOpened() ||
            controller->View().IsClosing() || !controller->View().IsEnabled() || IsCovered(controller))
            continue;
        KELView& view = controller->View();
        const std::vector<ButtonKey>& keys = controller->GamePadHotKeys();
        if (std::ranges::count(keys, key))
        {
            KELDebug::Log(Source::NIMBOInput, "HOT KEY FOUND: {0} {1}", view.Here().Name, view.Here().Parent()->Name);
            DeliberatePress::Click(view);
            return;
        }
        if (std::ranges::count(keys, ButtonKey::Esc))
            return;
    }
}
}
