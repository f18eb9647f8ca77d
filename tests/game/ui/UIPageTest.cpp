/*
 * Prepares the interface with real content for tests and drives it with a simulated pointer. The
 * constructor chooses the content and the scene, Install binds the services from templates, and
 * SetUp fixes the screen size and starts recording events. The input helpers build on each other:
 * Click is Press and Release, and Press begins with MoveTo.
 */
#include "tests/game/ui/UIPageTest.h"

#include "engine/input/Pointer.h"
#include "engine/render/Screen.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Binder.h"
#include "engine/widgets/Canvas.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELManager.h"

#include <fstream>

using namespace engine;
using namespace KV;

UIPageTest::UIPageTest()
{
    content = std::filesystem::absolute("content");
    scene = "empty";
    // The last argument replaces a value that is already set, so the machine's own locale doesn't
    // decide the language.
    setenv("LC_ALL", "en_GB.UTF-8", 1);
}

void UIPageTest::Install(Binder& bind)
{
    Files::Mount("tests/content", "/");
    bind.Contract<ILocalization>().FromTemplate("_ProjectContext/Localization").AtOnce();
    bind.Contract<IUI>().FromTemplate("UI/TestRoot").AtOnce();
}

void UIPageTest::SetUp()
{
    GameTest::SetUp();
    Screen::SetSize({1920, 1080});
    Frame();
    // Subscribing comes last, so `heard` doesn't contain the events of the start.
    KELManager::AddSubscriber(*events);
}

KELManager& UIPageTest::Manager() { return *KELManager::Instance(); }

void UIPageTest::OpenPage(int lines)
{
    KELGUI::Show(KELWindow::Rating, ValueList());
    // Page looks up the window's controller and dereferences it, so the window has to be shown
    // first.
    Ref<SceneObject> rows = Page().Here().Find("List/View/Rows");
    for (int i = 0; i < lines; ++i)
    {
        KELView& row = View("List").Controller().AddChild(KELItem::Rating, rows)->View();
        row.SetIndex(i);
        row.SetWidget("Place", i + 1);
        row.SetPlainWidget("Name", i == 1 ? "Marlo Dune" : "Sandtrap");
        // With 12 lines the places run from 1 to 12 and the counts from 12 down to 1.
        row.SetWidget("Count", lines - i);
        row.SetWidget("Value", "2 140");
    }
    Run(0.8);
}

KELView& UIPageTest::Page() { return KELGUI::GetWindowController(KELWindow::Rating)->View(); }

KELView& UIPageTest::View(std::string_view path) { return *Page().Here().Find(path)->Get<KELView>(); }

void UIPageTest::MoveTo(const KELView& view)
{
    LayoutRect& rect = view.Rect();
    const Vec3 place = rect.OnCanvas().Centre();
    // Canvas units divided by units per pixel give pixels: at 0.5 units per pixel, 100 units are
    // 200 pixels.
    Pointer::MoveTo(Vec2{place.x, place.y} / rect.TheCanvas()->UnitsPerPixel());
    Frame();
}

void UIPageTest::Press(const KELView& view)
{
    MoveTo(view);
    Pointer::Set(0, true);
    Frame();
}

// Leaves the pointer where it is, so the release lands on the spot of the last press.
void UIPageTest::Release()
{
    Pointer::Set(0, false);
    Frame();
}

void UIPageTest::Click(const KELView& view)
{
    Press(view);
    Release();
}

void UIPageTest::Save(const std::string& name)
{
    m_screenshots.Open();
    Frame();
    m_screenshots.Save(name);
}
