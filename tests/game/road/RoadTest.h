#pragma once

#include "engine/input/Key.h"
#include "engine/input/Window.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/ui/KELWindow.h"
#include "server/GameServer.h"
#include "tests/BrowserSpy.h"
#include "tests/EngineTest.h"
#include "tests/Screenshots.h"
#include "tests/server/TestClient.h"

namespace engine
{
class Binder;
}

namespace KV
{
class KELView;
}

/// The whole game without a screen, with a copy of the shipped content, against a real game server in the same process.
///
/// Client and server share one stepped clock, and a request is answered before the next frame, so a test runs the same
/// on a loaded machine. A widget, text or sprite that the content lacks counts as an error line.
class RoadTest : public EngineTest
{
protected:
    static constexpr int64_t Minute = 60, Hour = 60 * Minute, Day = 24 * Hour, Week = 7 * Day;

    RoadTest();
    ~RoadTest() override;
    void TearDown() override;

    // Set-up

    /// Changes a JSON file of this test's content, such as "resources/_ProjectContext/MainData.object.json". The
    /// server's tables and the bundles are read by StartServer, everything else by StartGame.
    void EditContent(const std::string& path, const std::function<void(engine::Json&)>& edit);
    /// Changes the server's table "options" or "rules".
    void EditTable(const std::string& name, const std::function<void(engine::Json&)>& edit);
    /// Adds or replaces a file of this test's content.
    void Write(const std::string& path, const std::string& text);

    server::ServerOptions serverOptions;   // ReadyPlayers is on: switch it off for a new player
    std::string device = "data";   // the client's data folder; another name is another device
    std::string locale = "en_GB.UTF-8";
    engine::PixelSize screenSize{1920, 1080};
    std::vector<std::string> gameOptions;   // such as "--touch"
    /// Binds the doubles of platform libraries, after the game's own bindings.
    std::function<void(engine::Binder&)> installPlatform;

    /// Before StartGame: a development run with every log channel at Verbose, whose lines are kept for LogLineWith.
    void RecordAllLogs();
    /// Returns the first recorded line that contains the text, or an empty text.
    std::string LogLineWith(const std::string& text) const;

    // Server and game

    /// Starts or restarts the server, always on the same port and database.
    void StartServer();
    void StopServer();
    /// While held, the server answers nothing and frames go on without waiting for it.
    void HoldServer(bool isHeld);
    /// Starts or restarts the client.
    void StartGame();
    void StopGame();
    /// Waits for the start screen's prompt and presses a key.
    void PassStartScreen();
    /// Leads a ready player from the start screen into the hangar.
    void EnterHangar();

    // Time

    /// Returns whether the condition came true within so many seconds of game time.
    bool RunUntil(const std::function<bool()>& reached, double seconds = 30);
    bool RunUntilOpen(KV::KELWindow window, double seconds = 30);
    bool RunUntilClosed(KV::KELWindow window, double seconds = 30);
    /// Moves the clock of client and server on, without the frames in between.
    void Later(int64_t seconds);
    int64_t Now() const { return m_now; }   // Unix seconds; a test begins on a Monday at 14:13 UTC

    // The screen

    /// The view at a path of object names below the window. Throws when there is none.
    KV::KELView& View(KV::KELWindow window, const std::string& path = "");
    /// The texts that are visible in the window, in the order of its objects.
    std::vector<std::string> VisibleTexts(KV::KELWindow window);
    /// Returns whether a visible text of the window contains this one.
    bool ShowsText(KV::KELWindow window, const std::string& text);
    /// Saves a screenshot; see Screenshots.
    void Picture(const std::string& name);

    // Input

    void PointAt(const engine::SceneObject& object);
    /// Clicks the middle of it with the mouse, so whatever covers it gets the click.
    void Click(const engine::SceneObject& object);
    void Click(const KV::KELView& view);
    /// Clicks the first visible text of the window that equals this one. Throws when there is none.
    void ClickText(KV::KELWindow window, const std::string& text);
    void Press(engine::Key key);   // in a text field too
    void Type(const std::string& text);

    // The world around the player

    /// Another player, logged in with this nickname, who acts through real requests.
    TestClient OtherPlayer(const std::string& name);
    /// Speaks for the player at the keyboard, in the session that the running game has.
    TestClient Me() const;
    /// A client of the server that has not logged in.
    TestClient NewClient() const;
    /// Waits for the address that the game hands to the browser. Empty when none comes.
    std::string OpenedAddress();

private:
    void BeforeFrame();

    std::unique_ptr<server::GameServer> m_server;
    std::atomic<int64_t> m_now = 1'790'000'000;
    std::atomic<bool> m_isServerHeld = false;
    bool m_isGameRunning = false;
    bool m_hasOwnBundles = false;
    std::set<std::string> m_written;   // files of the content
    double m_lastClick = 0;
    BrowserSpy m_browser{folder};
    Screenshots m_screenshots;
    int m_missingContentHandler;
    bool m_recordsLogs = false;
    std::vector<std::string> m_logLines;
};
