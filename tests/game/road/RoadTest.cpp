#include "tests/game/road/RoadTest.h"

#include "engine/base/Background.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/bundles/BundlePacker.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/net/WebCall.h"
#include "engine/render/Screen.h"
#include "engine/scene/inject/Binder.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Pointers.h"
#include "engine/widgets/Text.h"
#include "game/core/log/LogsManager.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/DeliberatePress.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/wiring/ProjectInstaller.h"

#include <unistd.h>

using namespace engine;
using namespace KV;
using namespace std::chrono_literals;
namespace fs = std::filesystem;

namespace
{
constexpr const char* signingKey = "of this test";
constexpr double frameSeconds = 0.02;
constexpr auto longestRealWait = 120s;

/// A copy of the shipped content for all tests of the process. Each test restores the files that it has written.
struct ContentCopy
{
    const fs::path folder = fs::temp_directory_path() / ("dustline-content-" + std::to_string(getpid()));

    ContentCopy()
    {
        fs::remove_all(folder);   // of a process that crashed
        fs::copy("content", folder, fs::copy_options::recursive);
    }
    ~ContentCopy() { fs::remove_all(folder); }
};

/// Gives each written file another time, since the game keeps parsed files by their time in whole seconds.
void SetNewTime(const fs::path& file)
{
    static fs::file_time_type time = fs::file_time_type::clock::now();
    fs::last_write_time(file, time += 1s);
}

/// The shipped bundles, packed once for all tests of the process.
struct ShippedBundles
{
    const fs::path folder = fs::temp_directory_path() / ("dustline-bundles-" + std::to_string(getpid()));

    ShippedBundles() { PackBundles("content/bundles", folder); }
    ~ShippedBundles() { fs::remove_all(folder); }
};

bool TellsOfMissingContent(const Log::Line& line)
{
    constexpr const char* signs[] = {"Can't find widget", "Missing sprite", "Missing text"};
    return line.kind == LogKind::Warning &&
        std::ranges::any_of(signs, [&](const char* sign) { return line.text.find(sign) != std::string::npos; });
}

/// Waits by the wall clock for something that another thread or process does.
void WaitFor(const std::function<bool()>& reached)
{
    const auto end = std::chrono::steady_clock::now() + longestRealWait;
    while (!reached() && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(100us);
}

std::vector<Ref<Text>> VisibleTextsOf(KELView& view)
{
    std::vector<Ref<Text>> texts = view.Here().AllBelow<Text>(Inactive::Skip);
    std::erase_if(texts, [](const Ref<Text>& text) { return !text->IsLive() || text->Content().empty(); });
    return texts;
}
}

RoadTest::RoadTest()
{
    setenv("TZ", "<+04>-4", 1);   // the game's days end at midnight, UTC
    static const ContentCopy copy;
    content = copy.folder;
    serverOptions.Port = 0;
    serverOptions.Content = content;
    serverOptions.Settings = folder / "settings.json";
    serverOptions.Database = folder / "server.db";
    serverOptions.ReadyPlayers = true;
    serverOptions.Clock = [this] {
        m_isServerHeld.wait(true);   // every request reads the clock before it is worked on
        return m_now.load();
    };
    serverOptions.Elapsed = [this] { return m_now.load(); };
    std::ofstream(serverOptions.Settings) << Json::Object({{"signingKey", signingKey}}).Write();

    // The interface warns of missing widgets only while its log is on.
    EditContent(
        "resources/Entities/UI/KELDebug.asset.json", [](Json& log) { log.At("KELDebug").Set("enabled", true); });
    m_missingContentHandler = Log::AddHandler([this](const Log::Line& line, const auto& next) {
        if (m_recordsLogs)
            m_logLines.push_back(line.text);
        if (m_recordsLogs && line.kind == LogKind::Info)
            return;   // too many to print
        next(TellsOfMissingContent(line) ? Log::Line{LogKind::Error, line.text} : line);
    });
}

RoadTest::~RoadTest()
{
    Log::RemoveHandler(m_missingContentHandler);
    for (const std::string& path : m_written)
    {
        const fs::path file = fs::path(content) / path;
        fs::remove(file);
        if (fs::exists("content" / fs::path(path)))
        {
            fs::copy("content" / fs::path(path), file);
            SetNewTime(file);
        }
    }
}

void RoadTest::TearDown()
{
    StopGame();
    StopServer();
}

void RoadTest::Write(const std::string& path, const std::string& text)
{
    m_hasOwnBundles = m_hasOwnBundles || path.starts_with("bundles/");
    EngineTest::Write(path, text);
    SetNewTime(fs::path(content) / path);
    m_written.insert(path);
}

void RoadTest::EditContent(const std::string& path, const std::function<void(Json&)>& edit)
{
    std::optional<Json> json = Json::Parse(ReadFile(fs::path(content) / path).value_or(""));
    if (!json)
        throw std::runtime_error("the content has no JSON file " + path);
    edit(*json);
    Write(path, json->Write());
}

void RoadTest::EditTable(const std::string& name, const std::function<void(Json&)>& edit)
{
    EditContent("server/" + name + ".json", edit);
}

void RoadTest::RecordAllLogs()
{
    m_recordsLogs = true;
    gameOptions.push_back("--development");
    EditContent("resources/Entities/UI/KELDebug.asset.json", [](Json& log) {
        for (KELDebugSource source : Members<KELDebugSource>())
            log.At("KELDebug").At("items").Add(Json::Object({{"type", NameOf(source)}, {"enabled", true}}));
    });
}

std::string RoadTest::LogLineWith(const std::string& text) const
{
    auto line = std::ranges::find_if(m_logLines, [&](const std::string& line) { return line.find(text) != line.npos; });
    return line == m_logLines.end() ? "" : *line;
}

void RoadTest::StartServer()
{
    StopServer();
    static const ShippedBundles shipped;
    serverOptions.Bundles = m_hasOwnBundles ? folder / "bundles" : shipped.folder;
    if (m_hasOwnBundles)
        PackBundles(fs::path(content) / "bundles", serverOptions.Bundles);

    m_server = std::make_unique<server::GameServer>(serverOptions);
    m_server->Start();
    const std::string url = m_server->Url();
    serverOptions.Port = std::stoi(url.substr(url.rfind(':') + 1));
    EditContent("resources/_ProjectContext/ServerList.object.json",
        [&](Json& list) { list.At("ServerList").At("servers").Items().front().Set("URL", url); });
}

void RoadTest::StopServer()
{
    HoldServer(false);
    m_server.reset();
}

void RoadTest::HoldServer(bool isHeld)
{
    m_isServerHeld = isHeld;
    m_isServerHeld.notify_all();
}

void RoadTest::StartGame()
{
    StopGame();
    Screenshots::OverrideForm(locale, screenSize);
    setenv("LC_ALL", locale.c_str(), 1);
    std::vector<std::string> options = gameOptions;
    options.insert(options.end(), {"--settings", serverOptions.Settings, "--data", folder / device});
    auto install = [this](Binder& bind) {
        Time().SetUtcNow({m_now});
        InstallProject(bind);
        if (installPlatform)
            installPlatform(bind);
        if (m_recordsLogs)
            for (const auto& channel : bind.TheServices().Get<Logger::LogsManager>()->Channels())
                channel->level = Logger::LogLevel::Verbose;
    };
    Start({.Name = "dustline", .Install = install}, options);
    Screen::SetSize(screenSize);
    World::Current().AtFrameStart().Add(&World::Current().StayingRoot(), [this] { BeforeFrame(); });
    m_isGameRunning = true;
    m_lastClick = 0;
}

void RoadTest::StopGame()
{
    m_screenshots.Close();
    Stop();
    m_isGameRunning = false;
}

void RoadTest::BeforeFrame()
{
    WaitFor([this] { return backgroundJobs == 0 && (m_isServerHeld || MoveWebCalls() == 0); });
    m_now = Time().UtcNow().seconds;
}

void RoadTest::PassStartScreen()
{
    ASSERT_TRUE(RunUntilOpen(KELWindow::Loader));
    Ref<KELWidget> prompt = View(KELWindow::Loader, "Prompt").GetWidget("Text");
    ASSERT_TRUE(RunUntil([=] { return !prompt->Content().empty(); }));
    Press(Key::J);   // any key
}

void RoadTest::EnterHangar()
{
    ASSERT_NO_FATAL_FAILURE(PassStartScreen());
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    Run(1);
}

bool RoadTest::RunUntil(const std::function<bool()>& reached, double seconds)
{
    for (double passed = 0; passed < seconds; passed += frameSeconds)
    {
        if (reached())
            return true;
        Frame(frameSeconds);
    }
    return reached();
}

bool RoadTest::RunUntilOpen(KELWindow window, double seconds)
{
    return RunUntil([=] { return KELGUI::WindowExists(window); }, seconds);
}

bool RoadTest::RunUntilClosed(KELWindow window, double seconds)
{
    return RunUntil([=] { return !KELGUI::WindowExists(window); }, seconds);
}

void RoadTest::Later(int64_t seconds)
{
    if (!m_isGameRunning)
    {
        m_now += seconds;
        return;
    }
    Frame(double(seconds));
    Run(1.1);   // the game's timers tick once a second
}

KELView& RoadTest::View(KELWindow window, const std::string& path)
{
    if (!KELGUI::WindowExists(window))
        throw std::runtime_error("the window " + NameOf(window) + " is not open");
    KELView& view = KELGUI::GetWindowController(window)->View();
    Ref<SceneObject> object = path.empty() ? Ref<SceneObject>(view.Here()) : view.Here().Find(path);
    if (!object || !object->Get<KELView>())
        throw std::runtime_error("the window " + NameOf(window) + " has no view " + path);
    return *object->Get<KELView>();
}

std::vector<std::string> RoadTest::VisibleTexts(KELWindow window)
{
    std::vector<std::string> contents;
    for (const Ref<Text>& text : VisibleTextsOf(View(window)))
        contents.push_back(text->Content());
    return contents;
}

bool RoadTest::ShowsText(KELWindow window, const std::string& text)
{
    return std::ranges::any_of(
        VisibleTexts(window), [&](const std::string& shown) { return shown.find(text) != std::string::npos; });
}

void RoadTest::Picture(const std::string& name)
{
    m_screenshots.Open();
    Frame();
    m_screenshots.Save(name);
}

void RoadTest::PointAt(const SceneObject& object)
{
    LayoutRect& rect = *object.Get<LayoutRect>();
    const Vec3 place = rect.OnCanvas().Centre();
    Pointer::MoveTo(Vec2{place.x, place.y} / rect.TheCanvas()->UnitsPerPixel());
}

void RoadTest::Click(const SceneObject& object)
{
    // The interface ignores a click that follows another too soon, or hits a row that slides.
    while (!DeliberatePress::Counts(object) || Pointers::IsSliding(object) ||
        Time().RealTime() - m_lastClick <= KELGUI::MinimumDelayBetweenClicks())
        Frame();
    PointAt(object);
    Pointer::Set(0, true);
    Frame();
    Pointer::Set(0, false);
    Frame();
    m_lastClick = Time().RealTime();
}

void RoadTest::Click(const KELView& view) { Click(view.Here()); }

void RoadTest::ClickText(KELWindow window, const std::string& text)
{
    for (const Ref<Text>& shown : VisibleTextsOf(View(window)))
        if (shown->Content() == text)
            return Click(shown->Here());
    throw std::runtime_error(
        "the window " + NameOf(window) + " doesn't show '" + text + "' but " + Join(VisibleTexts(window), " | "));
}

void RoadTest::Press(Key key)
{
    Keyboard::Set(key, true);
    Keyboard::Edit(key);
    Frame();
    Keyboard::Set(key, false);
    Frame();
}

void RoadTest::Type(const std::string& text)
{
    Keyboard::Type(text);
    Frame();
}

TestClient RoadTest::NewClient() const { return TestClient(m_server->Url(), signingKey); }

TestClient RoadTest::Me() const
{
    TestClient me = NewClient();
    me.Token = Http::Manager::Instance().sessionToken;
    return me;
}

TestClient RoadTest::OtherPlayer(const std::string& name)
{
    TestClient player = NewClient();
    player.Enter();
    EXPECT_EQ(player.Ask("/data/ChangeNickName", {{"nick", name}})["status"].Int(), 1) << "the name " << name;
    return player;
}

std::string RoadTest::OpenedAddress()
{
    std::optional<std::string> address;
    Run(0.5);
    WaitFor([&] { return (address = m_browser.Take()).has_value(); });
    return address.value_or("");
}
