#include "game/ui/framework/core/KeyRules.h"

#include "engine/input/Keyboard.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/Input.h"
#include "game/ui/framework/core/ICoach.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/pages/NIMBOManager.h"

using namespace engine;

namespace KV
{
namespace
{
using Keys = std::vector<ButtonKey>;

struct KeyRule
{
    bool (*applies)();
    Keys clicking;   // reach the windows and the controls
    Keys told;   // reach only the windows
};

bool IsBattleLesson() { return NIMBOManager::IsBattle() && NIMBOManager::IsTutorial(); }

bool IsCoachInCharge() { return KELGUI::WindowExists(KELWindow::Tutorial); }

bool CanSkipCoach()
{
    const Ref<ICoach> coach = NIMBOManager::FindWindow<ICoach>(KELWindow::Tutorial);
    return IsCoachInCharge() && (NIMBOManager::IsGamepad() || (coach && coach->CanWait()));
}

/// The first battle has no choice of a car, and so never counts as laid out. But it has an end window.
bool IsBattleStarting()
{
    return NIMBOManager::IsBattle() && !NIMBOManager::BattleUIInited() && !KELGUI::WindowExists(KELWindow::EndBattle);
}

/// Whether a car is there to be driven or watched.
bool IsBattleGoing()
{
    return NIMBOManager::IsBattle() && !NIMBOManager::Instance()->IsEndBattle() &&
        (IsBattleLesson() || !IsBattleStarting());
}

bool IsMouseFreed() { return Korvane::Input::GetButton(NameOf(ButtonKey::Cursor)); }

Controls WantedBy(KELWindow window)
{
    const Ref<ITakesControls> taker = NIMBOManager::FindWindow<ITakesControls>(window);
    return taker ? taker->WantedControls() : Controls::Car;
}

bool IsScreenLocked() { return KELGUI::WindowExists(KELWindow::Locker); }

/// Whether "back" would open something instead, such as the question whether to leave.
bool IsNothingToClose()
{
    using enum KELWindow;
    const bool isTableOpen = KELGUI::WindowExists(UnitSelection) && !NIMBOManager::MustChooseCar();
    return IsBattleGoing() && !isTableOpen && !HasControls(BattleChat) && !KELGUI::WindowExists(Settings);
}

/// The first rule that applies decides. Keys that it doesn't list get nowhere.
const KeyRule& RuleOfTheMoment()
{
    using enum ButtonKey;
    static const Keys all = Members<ButtonKey>();
    static const KeyRule rules[] = {
        // A gamepad's confirm button is both UIFocus and UIAction. During the first battle's lessons it ends the
        // coach's line, whose hot key is UIAction.
        {[] { return IsBattleLesson() && KELGUI::WindowExists(KELWindow::Settings); },
            {Esc, Cancel, UIFocus, BattleChat, Space}, {}},
        {IsBattleLesson, {Esc, UIAction}, {}},
        // The hangar's coach clicks for the player. Esc skips his whole lesson, but Cancel only means "back".
        {CanSkipCoach, {}, {UIFocus, Esc}},
        {IsCoachInCharge, {}, {UIFocus}},
        // Esc ends the wait for other players.
        {IsBattleStarting, {Esc, Cancel}, {}},
        {IsScreenLocked, {UIFocus}, all},
        {[] { return true; }, all, {}},
    };
    return *std::ranges::find_if(rules, [](const KeyRule& rule) { return rule.applies(); });
}
}

KeyReach ReachOf(ButtonKey key)
{
    if (KELGUI::WindowExists(KELWindow::MessageBox))
        return KeyReach::Question;   // at any time, also while the screen is locked
    if (Keyboard::WantsText() && (key == ButtonKey::BattleChat || key == ButtonKey::Space))
        return KeyReach::Windows;   // Enter and blanks belong to the text
    if (key == ButtonKey::Cancel && IsNothingToClose())
        return KeyReach::Nowhere;   // it is too near to the button that chooses a car
    const KeyRule& rule = RuleOfTheMoment();
    if (std::ranges::count(rule.clicking, key))
        return KeyReach::Controls;
    return std::ranges::count(rule.told, key) ? KeyReach::Windows : KeyReach::Nowhere;
}

Controls WhoHasControls()
{
    using enum KELWindow;
    if (!IsBattleGoing() || KELGUI::WindowExists(MessageBox) || KELGUI::WindowExists(Settings))
        return Controls::Windows;
    const bool isMouseFree = NIMBOManager::Instance()->IsSpectator() || IsMouseFreed();
    return std::min({isMouseFree ? Controls::Shared : Controls::Car, WantedBy(BattleChat), WantedBy(UnitSelection),
        WantedBy(BattleTutorialTask)});
}

bool HasControls(KELWindow window) { return WantedBy(window) == Controls::Windows; }

bool IsCovered(const Ref<VNController>& control)
{
    const KELWindow window = KELGUI::WindowExists(KELWindow::MessageBox) ? KELWindow::MessageBox : KELWindow::Locker;
    if (!KELGUI::WindowExists(window))
        return false;
    const SceneObject& cover = KELGUI::GetWindowController(window)->Here();
    for (Ref<SceneObject> above = control ? &control->Here() : nullptr; above; above = above->Parent())
        if (above->Parent() == cover.Parent())
            return above->SiblingIndex() < cover.SiblingIndex();
    return true;
}
}
