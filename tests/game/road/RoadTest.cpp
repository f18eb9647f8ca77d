#include "tests/game/road/RoadTest.h"

#include "engine/base/Json.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/render/Screen.h"
#include "engine/resources/BundlePacker.h"
#include "engine/widgets/Canvas.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/wiring/ProjectInstaller.h"

#include <fstream>
#include <thread>

using namespace engine;
using namespace KV;
namespace fs = std::filesystem;

RoadTest::RoadTest()
{
    setenv("LC_ALL", "en_GB.UTF-8", 1);
    fs::copy("content", folder / "content", fs::copy_options::recursive);
    m_options = {.Port = 0,
        .Bundles = folder / "bundles",
        .Settings = folder / "settings.json",
        .Database = folder / "server.db",
        .ReadyPlayers = true};
    PackBundles("content/bundles", m_options.Bundles);
    std::ofstream(m_options.Settings) << R"({ "signingKey": "of this test" })";
}

void RoadTest::TearDown()
{
    Stop();
    StopServer();
}

/// Always at the same port, which the client's list of servers names.
void RoadTest::StartServer()
{
    m_server = std::make_unique<server::GameServer>(m_options);
    m_server->Start();
    const std::string url = m_server->Url();
    m_options.Port = std::stoi(url.substr(url.rfind(':') + 1));
    Write("resources/_ProjectContext/ServerList.object.json",
        R"({ "ServerList": { "servers": [{ "Name": "Local", "ShortName": "LOC", "URL": ")" + url +
            R"(", "RegionCode": "eu", "Protocol": "Tcp" }], "colors": ["moss", "amber", "ochre", "coral"] } })");
}

void RoadTest::StartGame()
{
    Stop();
    Start({.Name = "dustline", .Install = InstallProject}, {"--settings", m_options.Settings});
    Screen::SetSize({1920, 1080});
}

void RoadTest::EnterHangar()
{
    ASSERT_TRUE(RunUntilOpen(KELWindow::Loader));
    Ref<KELWidget> prompt = View(KELWindow::Loader, "Prompt").GetWidget("Text");
    ASSERT_TRUE(RunUntil([=] { return !prompt->Content().empty(); }));
    Press(Key::J);   // any key
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    Run(1);
}

bool RoadTest::RunUntil(const std::function<bool()>& reached, double seconds)
{
    for (double passed = 0; passed < seconds; passed += 0.02)
    {
        if (reached())
            return true;
        Frame();
        std::this_thread::sleep_for(std::chrono::microseconds(200));   // the server works beside the game
    }
    return false;
}

bool RoadTest::RunUntilOpen(KELWindow window)
{
    return RunUntil([=] { return KELGUI::WindowExists(window); });
}

KELView& RoadTest::View(KELWindow window, const std::string& path)
{
    KELView& view = KELGUI::GetWindowController(window)->View();
    return path.empty() ? view : *view.Here().Find(path)->Get<KELView>();
}

void RoadTest::Press(Key key)
{
    Keyboard::Set(key, true);
    Frame();
    Keyboard::Set(key, false);
    Frame();
}

void RoadTest::Click(const KELView& view)
{
    LayoutRect& rect = view.Rect();
    const Vec2 middle = rect.Rect().Centre();
    const Vec3 place = rect.Here().ToWorld({middle.x, middle.y, 0});
    Pointer::MoveTo(Vec2{place.x, place.y} / rect.TheCanvas()->UnitsPerPixel());
    Pointer::Set(0, true);
    Frame();
    Pointer::Set(0, false);
    Frame();
}
