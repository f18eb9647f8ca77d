/*
 * Times the opening of a window and a single frame of an open one, on a page filled with a chosen
 * number of list lines. Interface starts a headless program with fakes for the game's data and
 * shows the page through KELGUI. Both benchmarks drive the program's frames themselves and report
 * how many widgets the page had, so that a time can be related to its size.
 */
#include "engine/program/Program.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Binder.h"
#include "engine/widgets/Canvas.h"
#include "game/core/log/LoggersInstaller.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/fakes/FakeBank.h"
#include "tests/fakes/FakeInput.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/fakes/FakeProfile.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace KV;

namespace
{
/// The interface with the tests' page of elements.
struct Interface
{
    // The program is built by its member initializer before this body runs, so the first frame
    // already has the services from Install.
    Interface() { program.Frame(0.02); }

    static void Install(Binder& bind)
    {
        // Mounted before the templates below are bound, so that the tests' files can be found
        // among the content.
        Files::Mount("tests/content", "/");
        MakeObject("Loggers", bind.TheServices().Root()).Add<DI::LoggersInstaller>().Install(bind);
        for (const Ref<Object>& fake : std::initializer_list<Ref<Object>>{
                 New<FakeBank>(), New<FakeInput>(), New<FakeMainData>(), New<FakeOptions>(), New<FakeProfile>()})
            bind.Interfaces(fake);
        bind.Contract<ILocalization>().FromTemplate("_ProjectContext/Localization").AtOnce();
        bind.Contract<IUI>().FromTemplate("UI/TestRoot").AtOnce();
    }

    /// The page with so many lines in its list.
    void Open(int lines)
    {
        // The window has to be shown first, because Page dereferences its controller and Rows
        // looks inside it. The frame at the end lets the new lines start.
        KELGUI::Show(KELWindow::Rating, ValueList());
        for (int i = 0; i < lines; ++i)
            Page().AddChild(KELItem::Rating, Rows());
        program.Frame(0.02);
    }
    Ref<SceneObject> Rows() { return Page().Here().Find("List/View/Rows"); }
    KELController& Page() { return *KELGUI::GetWindowController(KELWindow::Rating); }

    Program program{{.Name = "bench", .Install = Install}, {"--headless", "--scene", "empty"}};
};

// Counts the page and its direct children, not deeper levels: a page with 20 widgets and five
// lines of 4 gives 40.
size_t CountWidgets(const KELController& page)
{
    size_t count = page.View().Widgets().size();
    for (const Ref<KELController>& child : page.GetChildren())
        count += child->View().Widgets().size();
    return count;
}
}

/// From its template to the end of the frame in which it starts. At most 3 ms for 100 widgets.
static void OpenWindow(benchmark::State& state)
{
    Interface interface;
    for (auto _ : state)
    {
        interface.Open(5);
        // Counting, killing the window and the frame after it are not part of opening. The frame
        // runs before the next Open shows the window again.
        state.PauseTiming();
        state.counters["widgets"] = double(CountWidgets(interface.Page()));
        KELGUI::Kill({KELWindow::Rating});
        interface.program.Frame(0.02);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenWindow)->Unit(benchmark::kMicrosecond);

/// With ticks, animations and layout, but without drawing. At most 0.3 ms.
static void FrameOfThePage(benchmark::State& state)
{
    Interface interface;
    interface.Open(12);
    // Lets 1.2 seconds of game time pass, so that the work of opening the page doesn't spill into
    // the measured frames.
    for (int i = 0; i < 60; ++i)
        interface.program.Frame(0.02);
    Ref<SceneObject> first = interface.Rows()->Child(0);
    for (auto _ : state)
    {
        first->SetActive(!first->IsActive());   // the list is laid out in every frame
        interface.program.Frame(0.02);
        Canvas::UpdateAll();
    }
    // Checks that the layout really ran. Switching the first line on or off must move the second
    // one; if it stays where it was, the loop measured no layout. Despite the variable's name, the
    // first line may be shown at this point, depending on whether the number of iterations was
    // even.
    float hidden = interface.Rows()->Child(1)->LocalPosition().y;
    first->SetActive(!first->IsActive());
    Canvas::UpdateAll();
    if (interface.Rows()->Child(1)->LocalPosition().y == hidden)
        state.SkipWithError("the list is not laid out");
    state.counters["widgets"] = double(CountWidgets(interface.Page()));
}
BENCHMARK(FrameOfThePage)->Unit(benchmark::kMicrosecond);
