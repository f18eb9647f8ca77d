#include "game/ui/framework/core/KeyRules.h"

#include "engine/scene/SceneObject.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/Input.h"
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

bool CanSkipCoach() { return IsCoachInCharge() && (NIMBOManager::IsGamepad() || NIMBOManager::Notes().canLessonWait); }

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

bool IsScreenLocked() { return KELGUI::WindowExists(KELWindow::Locker); }

/// The first rule that applies decides. Keys that it doesn't list get nowhere.
const KeyRule& RuleOfTheMoment()
{
    using enum ButtonKey;
    static const Keys all = Members<ButtonKey>();
    static const KeyRule rules[] = {
        // A gamepad's confirm button is both UIFocus and UIAction. During the first battle's lessons it ends the
        // coach's line, whose hot key is UIAction.
        {[] { return IsBattleLesson() && KELGUI::WindowExists(KELWindow::Settings); }, {Esc, Cancel, UIFocus}, {}},
        {IsBattleLesson, {Esc, Cancel, UIAction}, {}},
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
    const KeyRule& rule = RuleOfTheMoment();
    if (std::ranges::count(rule.clicking, key))
        return KeyReach::Controls;
    return std::ranges::count(rule.told, key) ? KeyReach::Windows : KeyReach::Nowhere;
}

Controls WhoHasControls()
{
    using enum KELWindow;
    const auto isOpen = [](KELWindow window) { return KELGUI::WindowExists(window); };
    const WindowNotes& notes = NIMBOManager::Notes();
    if (!IsBattleGoing() || isOpen(MessageBox) || isOpen(Settings) || notes.chatOpened || NIMBOManager::MustChooseCar())
        return Controls::Windows;
    const bool isPlayersTableOpen = isOpen(UnitSelection);
    if (isPlayersTableOpen || notes.coachWaits || NIMBOManager::Instance()->IsSpectator() || IsMouseFreed())
        return Controls::Shared;
    return Controls::Car;
}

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
