/*
 * Walks breadth first through the garage's screens with simulated presses and checks where the
 * frame lands after A and after B. The queue m_ways holds the press sequences that lead to screens
 * still to be explored. UseAll takes one, picks the controls not yet used under the same windows,
 * and TryToReturn presses one of them, checks the way in and back and queues the longer way. As a
 * press can change the screen, the way is replayed from the hangar whenever the present screen
 * differs from the recorded one.
 */
#include "engine/input/Gamepads.h"
#include "engine/scene/World.h"
#include "engine/widgets/Selectable.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/SampleWorldTest.h"
#include "tests/game/road/WithGamepad.h"

using namespace engine;
using namespace KV;

/// Goes everywhere in the garage with a gamepad: presses A on whatever the frame can be on, and then B.
class GamepadReturnsTest : public WithGamepad<SampleWorldTest>, public testing::WithParamInterface<bool>
{
protected:
    struct Screen
    {
        // The controls count for equality too, so a panel that opens within the same windows is
        // already another screen.
        std::vector<KELWindow> windows;
        std::set<std::string> controls;   // the paths of those that the frame can be on
        bool operator==(const Screen&) const = default;
    };
    struct Step
    {
        // The windows belong to the key in m_used, so a path used once is tried again under other
        // windows. The ordering is there for that set.
        std::vector<KELWindow> windows;
        std::string control;   // which was pressed there
        auto operator<=>(const Step&) const = default;
    };
    using Way = std::vector<Step>;

    /// The rows of a list have the same name, so each also has its number.
    static std::string PathOf(const Ref<Selectable>& control)
    {
        std::string path;
        // Climbs to the nearest view of type Window, whose own name gets no number. The fifth
        // child "Back" of the window PanelTop gives "PanelTop/Back4"; a null control gives an
        // empty path.
        for (Ref<SceneObject> above = control ? &control->Here() : nullptr; above; above = above->Parent())
        {
            const Ref<KELView> view = above->Get<KELView>();
            if (view && view->Type() == KELViewType::Window)
                return above->Name + path;
            path = "/" + above->Name + std::to_string(above->SiblingIndex()) + path;
        }
        return path;
    }

    // The map is sorted by path, so the controls are taken in an order that doesn't depend on how
    // FindAll lists them.
    static std::map<std::string, Ref<Selectable>> Controls()
    {
        std::map<std::string, Ref<Selectable>> controls;
        for (const Ref<Selectable>& control : FindAll<Selectable>(Inactive::Skip))
            if (control->IsLive() && control->Interactable() && control->Target() && Selection::IsInReach(*control))
                controls[PathOf(control)] = control;
        return controls;
    }

    static Screen Shown()
    {
        Screen shown{Members<KELWindow>(), {}};
        // Dropping the closed windows from one fixed list keeps the order of the rest, so the same
        // open windows compare equal as vectors.
        std::erase_if(shown.windows, [](KELWindow window) { return !KELGUI::WindowExists(window); });
        for (const auto& [path, control] : Controls())
            shown.controls.insert(path);
        return shown;
    }

    /// Returns what the player sees framed until the next screen stands still.
    std::set<std::string> Press(PadButton button)
    {
        std::set<std::string> framed;
        PressPad(button, 0);
        // The condition never holds, so the run lasts its full 1.5 and the lambda serves as a
        // probe: it also catches a control that is framed only in passing.
        RunUntil(
            [&] {
                if (const Ref<Selectable> focus = Selection::Current(); focus && Selection::IsInReach(*focus))
                    framed.insert(PathOf(focus));
                return false;
            },
            1.5);
        return framed;
    }

    /// Returns nothing when the control is no longer there.
    std::set<std::string> Use(const std::string& control)
    {
        // The control is looked up afresh by its path, since its screen may have been built again
        // since the path was noted.
        const auto controls = Controls();
        if (!controls.contains(control))
            return {};
        Selection::Select(controls.at(control));
        Run(0.5);
        return Press(PadButton::A);
    }

    // Replays from the hangar, whatever is open now. The empty way is the hangar itself, and a
    // step whose control has gone is passed over.
    void GoTo(const Way& way)
    {
        NIMBOManager::Layout(VNPage::Hangar);
        Run(1);
        for (const Step& step : way)
            Use(step.control);
    }

    /// Returns the control at which the player has left the present screen. Empty when that is new to him.
    static std::string WhereHeLeft(const Way& way)
    {
        const Screen now = Shown();
        // Backwards, so that the latest visit counts. Only the windows are compared, because the
        // controls may have changed meanwhile, but the one that was pressed must still be there.
        for (auto step = way.rbegin(); step != way.rend(); ++step)
            if (step->windows == now.windows && now.controls.contains(step->control))
                return step->control;
        return "";
    }

    void UseAll(const Way& way)
    {
        GoTo(way);
        const Screen screen = Shown();
        // The insertion is part of the condition: a control that another way has already used
        // under these windows is skipped, and one that leaves the garage is never entered.
        for (const std::string& control : screen.controls)
            if (!LeavesGarage(control) && m_used.insert({screen.windows, control}).second)
            {
                if (Shown() != screen)
                    GoTo(way);
                Way next = way;
                next.push_back({screen.windows, control});
                TryToReturn(next, screen);
            }
    }

    static bool LeavesGarage(const std::string& control)
    {
        // Prefixes, because sibling numbers and deeper names follow: "PanelBot/Battle" also
        // matches "PanelBot/Battle2/Button0".
        return control.starts_with("PanelBot/Battle") || control.starts_with("Settings/Content0/Quit");
    }

    void TryToReturn(const Way& way, const Screen& before)
    {
        std::string steps;
        for (const Step& step : way)
            steps += " > " + step.control;
        std::set<std::string> framed = Use(way.back().control);
        const Screen opened = Shown();
        // A press that changes nothing has no way back to check, and its way isn't queued.
        if (framed.empty() || opened == before)
            return;
        ++m_opened;
        const std::string first = PathOf(Selection::Current());
        const Ref<KELView> control = Selection::Current()->Here().Get<KELView>();
        const bool isChosenTab = control && control->IsSelected();
        // The frame may begin where the player was before, on the back button or on the chosen
        // tab, even if that stands in a window that was already open.
        const bool isIntended = first == WhereHeLeft(way) || first == "PanelTop/Back4" || isChosenTab;
        if (opened.windows != before.windows && !isIntended)
            for (KELWindow window : before.windows)
                EXPECT_FALSE(first.starts_with(NameOf(window) + "/")) << steps << " begins on " << first;
        // What is left after this was framed only for a moment between the pressed control and the
        // first one.
        framed.erase(first);
        for (const Step& step : way)
            framed.erase(step.control);
        EXPECT_EQ(framed, std::set<std::string>()) << "on the way in" << steps;

        // Asked before B closes the box. A way that ends in a question isn't queued, so its
        // answers are not pressed from there.
        const bool isQuestion =
            KELGUI::WindowExists(KELWindow::MessageBox) || KELGUI::WindowExists(KELWindow::GlobalMessageBox);
        framed = Press(PadButton::B);
        const std::string last = PathOf(Selection::Current());
        if (const std::string left = WhereHeLeft(way); !left.empty())
            EXPECT_EQ(last, left) << steps;
        framed.erase(first);
        framed.erase(last);
        EXPECT_EQ(framed, std::set<std::string>()) << "on the way back" << steps;
        if (!isQuestion)
            m_ways.push_back(way);
    }

    std::set<Step> m_used;
    std::deque<Way> m_ways{{}};   // to screens whose controls have yet to be used
    int m_opened = 0;
};

INSTANTIATE_TEST_SUITE_P(
    , GamepadReturnsTest, testing::Bool(), [](const auto& test) { return test.param ? "AmongOthers" : "Alone"; });

TEST_P(GamepadReturnsTest, WhateverOpensAPageOrAWindowIsFramedAgainAfterIt)
{
    const bool isAmongOthers = GetParam();   // and in a clan
    StartServer();
    if (isAmongOthers)
        FillWorld();
    StartGame();
    EnterHangar();
    if (isAmongOthers)
    {
        Me().SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
        Restart();
    }
    PressPad(PadButton::Up);
    // UseAll holds a reference to the front while TryToReturn appends. A deque keeps references
    // valid on push_back, which a vector would not, and the front is removed only afterwards.
    for (; !m_ways.empty(); m_ways.pop_front())
        UseAll(m_ways.front());
    // Without a lower bound, a walk that finds hardly any controls would pass.
    EXPECT_GT(m_opened, 100);
}
