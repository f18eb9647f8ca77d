/*
 * Times layout and painting of a real page without a window. One benchmark switches a row on and
 * off and then lays out and paints; the other appends lines to the list and lays out after each.
 * Both work on a Page, which loads the scene and finds the canvas and the list.
 */
#include "engine/program/Program.h"
#include "engine/render/Overlay.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Text.h"

#include <benchmark/benchmark.h>

using namespace engine;

/// The page with every element, about 300 widgets, and a list to be filled.
struct Page
{
    Page()
    {
        // The lookups below need the scene's objects, so a frame comes first.
        program.Frame();
        canvas = FindFirst<Canvas>(Inactive::Skip);
        list = FindObject("List")->Find("Rows");
        Paint();
    }
    void Paint()
    {
        // The overlay is reused, so each paint starts empty and "pieces" counts the last one
        // alone.
        overlay.Vertices.clear();
        overlay.Indices.clear();
        overlay.Pieces.clear();
        (*Overlay::Painter)(overlay);
    }

    // Declared first, so it outlives the references to its scene.
    Program program{{}, {"--headless", "--scene", "elements"}};
    Ref<Canvas> canvas;
    Ref<SceneObject> list;
    Overlay overlay;
};

static void LayOutAndPaint(benchmark::State& state)
{
    Page page;
    for (auto _ : state)
    {
        // Gives each iteration a real change to lay out.
        page.list->Child(0)->SetActive(!page.list->Child(0)->IsActive());
        page.canvas->UpdateNow();
        page.Paint();
    }
    state.counters["widgets"] = double(page.canvas->Here().AllBelow<Graphic>(Inactive::Skip).size());
    state.counters["pieces"] = double(page.overlay.Pieces.size());
}
BENCHMARK(LayOutAndPaint)->Unit(benchmark::kMicrosecond);

/// What a chat does: a line, and its size at once.
static void AddHundredLinesOneByOne(benchmark::State& state)
{
    Page page;
    for (auto _ : state)
    {
        for (int i = 0; i < 100; ++i)
        {
            Text& line = MakeObject("Line", page.list).Add<Text>();
            line.SetContent("A line of the chat");
            line.Here().Add<FitContent>().SetHeight(true);
            page.canvas->UpdateNow();
        }
        // Removing the lines isn't timed, and each iteration starts from the original list.
        state.PauseTiming();
        for (const Ref<SceneObject>& child : page.list->Children())
            if (child->Name == "Line")
                Destroy(child);
        page.program.Frame();
        state.ResumeTiming();
    }
}
BENCHMARK(AddHundredLinesOneByOne)->Unit(benchmark::kMicrosecond);
