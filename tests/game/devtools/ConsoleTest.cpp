/*
 * Drives the developer console by simulated keys and clicks, and checks what arrives on the
 * message bus, in the list of entries and in the log file. The ConsoleTest fixture starts a server
 * and a development game and enters the hangar; the tests on EngineTest do without these and watch
 * the log through a handler of their own. A logged line can be read back from the console's
 * entries, where names carry colour tags, or from the file, which holds plain text and leaves out
 * what an exception says. Error lines have to be announced with Expect before the call that writes
 * them.
 */
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Screen.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/TextField.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ColoredDebug.h"
#include "game/devtools/aids/CL.h"
#include "game/devtools/aids/DebugLineDrawer.h"
#include "game/devtools/aids/FPSCalculatorUI.h"
#include "game/devtools/aids/PushButton.h"
#include "game/devtools/aids/ScreenShot.h"
#include "game/devtools/aids/Screens.h"
#include "game/devtools/aids/Tracers.h"
#include "game/devtools/console/CheatButton.h"
#include "game/devtools/console/ConsoleWindow.h"
#include "game/devtools/console/Hint.h"
#include "game/devtools/console/History.h"
#include "game/devtools/console/RealtimeConsole.h"
#include "game/devtools/console/RealtimeDebug.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "tests/fakes/FakeService.h"
#include "tests/game/road/RoadTest.h"

using namespace engine;
using namespace KV;

namespace
{
class ConsoleTest : public RoadTest
{
protected:
    // The options and the screen size are set before StartGame, so that they hold for the game it
    // starts. A test that wants a player's game clears the options and calls StartGame again.
    void SetUp() override
    {
        gameOptions = {"--development"};
        screenSize = {1280, 720};
        StartServer();
        StartGame();
        EnterHangar();
    }

    static RealtimeConsole& Console() { return *Services::Project().Get<IConsole>().As<RealtimeConsole>(); }
    // The result is dereferenced unchecked, so the console must have been opened once before this
    // is called. Inactive windows are included because the tests still look at the window after it
    // has been closed.
    static ConsoleWindow& Window() { return *FindFirst<ConsoleWindow>(Inactive::Include); }
    // Needs at least one entry, since back() on an empty list is undefined.
    static std::string LastLine() { return Console().Entries().back()->Message(); }

    // Works only while the console is open and its field takes the keys. The short run afterwards
    // lets frames pass, so that callers can look at the result at once.
    void Enter(const std::string& line)
    {
        Type(line);
        Press(Key::Enter);
        Run(0.04);
    }
    // Reads the file from the disk at each call, so a caller sees the lines written up to then. It
    // throws if there is nothing to read.
    std::string LogFile() const { return ReadFile(folder / device / "dustline.log").value(); }
};
}

TEST_F(ConsoleTest, TypedCommandsReachTheBus)
{
    const Ref<FakeListener> listener = New<FakeListener>();
    Console().AddSubscriber(listener);
    // While a text field wants text, the back quote is an ordinary character and must not open the
    // console. The same key does open it once that wish is withdrawn.
    Keyboard::WantText(true);
    Press(Key::BackQuote);   // typed into a text field
    Keyboard::WantText(false);
    EXPECT_FALSE(FindFirst<ConsoleWindow>(Inactive::Include)) << "a closed console has no widgets";
    Press(Key::BackQuote);

    // The word after the id becomes the number if it reads as one, and otherwise the text with 0
    // as the number. In the last line the double space keeps the 2 from being taken, so that
    // number and text stay at 0 and empty.
    const std::pair<const char*, Params> sent[] = {
        {"7 1.5", {Cheat(7), 1.5f, ""}},
        {"7 word", {Cheat(7), 0.f, "word"}},
        {"-7  2", {Cheat(-7), 0.f, ""}},
    };
    for (const auto& [line, parameters] : sent)
    {
        Enter(line);
        EXPECT_EQ(listener->Last(Message::Cheat), parameters) << line;
    }
    EXPECT_NE(Window().history->Content().find(" - done"), std::string::npos);
    Expect("Cheat 'foo' is not found!");
    Expect("Cheat '7x' is not found!");
    // Three inputs fail but only two error lines are announced: NONE is marked in the history
    // without an error line, and another one would fail the test.
    for (const char* line : {"NONE", "7x", "foo 1"})
    {
        Enter(line);
        EXPECT_NE(Console().Entries().back()->HistoryString().find(" - not found!"), std::string::npos) << line;
    }
    // An empty line sends nothing, and neither did the three unknown cheats, so the count stays at
    // the three lines sent first.
    Enter("");
    EXPECT_EQ(listener->Count(Message::Cheat), 3);

    // The lines stand in the history as entered, without the empty one. Up goes back from the
    // newest, "foo 1", to "7x"; Down returns to "foo 1" and then wraps round to the oldest, "7
    // 1.5".
    for (auto [key, recalled] :
        {std::pair{Key::Up, "foo 1"}, {Key::Up, "7x"}, {Key::Down, "foo 1"}, {Key::Down, "7 1.5"}})
    {
        Press(key);
        EXPECT_EQ(Window().line->Content(), recalled);
    }
    // The recalled "7 1.5" is still in the field, so the button sends it as the fourth cheat and
    // leaves the field empty for the completion below.
    Click(Window().send->Here());
    EXPECT_EQ(listener->Count(Message::Cheat), 4);
    Type("n");
    Press(Key::Tab);
    EXPECT_EQ(Window().line->Content(), "none");
    Picture("console");
    Press(Key::Esc);
    // Half a second gives a message box time to open, had the hangar received the key too. The
    // last lines are the counterpart: with the console closed, the same key does open the box.
    Run(0.5);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox)) << "the key has reached the hangar";

    Click(Window().close->Here());
    Frame();
    EXPECT_FALSE(Window().Here().IsActive());
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilOpen(KELWindow::MessageBox, 1));
}

TEST_F(ConsoleTest, TheHistoryAndTheFileStaySmallAndHoldNoSecret)
{
    const std::string token = Http::Manager::Instance().sessionToken;
    // Of 5000 lines the newest 1000 stay in memory, so the oldest are the ones dropped.
    for (int i = 0; i < 5000; ++i)
        CL::LogFormat("line {0}", i);
    EXPECT_EQ(Console().Entries().size(), 1000u);
    EXPECT_EQ(LastLine(), "line 4999");
    EXPECT_NE(LogFile().find("line 4999"), std::string::npos);
    // An empty token could not pass unnoticed here, because find returns 0 and not npos for an
    // empty string.
    for (const std::string& secret : {token, std::string("of this test")})
        EXPECT_EQ(LogFile().find(secret), std::string::npos) << secret;

    // Without the option the game counts as a player's. Its start begins the log file anew, so the
    // lines of the former run are gone.
    gameOptions.clear();
    StartGame();
    EnterHangar();
    EXPECT_NE(LogFile().find("awake!"), std::string::npos);
    EXPECT_EQ(LogFile().find("line 4999"), std::string::npos);
    Press(Key::BackQuote);
    EXPECT_FALSE(FindFirst<ConsoleWindow>(Inactive::Include)) << "a player's build has no window";
}

TEST_F(EngineTest, ALineThatComesAgainAndAgainDoesNotFillTheDisk)
{
    size_t printed = 0;
    const int output = Log::AddHandler([&](const Log::Line& line, const auto&) { printed += line.text.size(); });
    const Ref<FakeListener> listener = New<FakeListener>();
    const Ref<RealtimeDebug> debug = RealtimeDebug::Create(*listener, folder / "log", true);
    // Twenty lines of 10 MiB make 200 MiB, against a limit of 120 MiB for the file and for the
    // handlers alike. The listener is emptied after each line so that the messages don't pile up
    // in memory.
    for (int i = 0; i < 20; ++i, listener->heard.clear())
        Log::Info(std::string(10 << 20, '.'));
    // The handler refers to a local variable, so it must be gone before the test returns.
    Log::RemoveHandler(output);
    EXPECT_LT(std::filesystem::file_size(folder / "log"), 120u << 20);
    EXPECT_LT(printed, 120u << 20);
}

TEST_F(EngineTest, ThePlayersGameTakesNoScreenshotsForItsContent)
{
    Start();
    int lines = 0;
    // Lines of whatever level are counted, so a failed attempt at a picture would show up as well
    // as a successful one that reports itself.
    const int handler = Log::AddHandler([&](const Log::Line&, const auto&) { ++lines; });
    const PixelSize screen = Screen::Size();
    MakeObject("Models").Add<Screens>();
    MakeObject("Camera").Add<ScreenShot>().GetScreen();
    Frame();
    Log::RemoveHandler(handler);
    EXPECT_EQ(lines, 0) << "not even one that fails here for want of a display";
    EXPECT_EQ(Screen::Size(), screen);
}

TEST_F(ConsoleTest, LinesNameTheirObjectAndExceptionsStayOutOfTheFile)
{
    Log::Info("a note", &MakeObject("Crate"));
    EXPECT_TRUE(Console().Entries().back()->HistoryString().ends_with("a note from <color=yellow>Crate</color>"));
    EXPECT_NE(LogFile().find("a note from Crate"), std::string::npos);
    // Part of the line is enough for Expect. The warning below needs no such announcement, only
    // the errors do.
    Expect("a fault");
    CL::LogWarning(DebugSource::Tools, "a doubt", &MakeObject("Barrel"));
    CL::LogError(7, "a fault", &MakeObject("Tyre"));
    Expect("a fault of");
    CL::LogErrorFormat("a fault of {0} m", 3);
    for (const char* line : {"a doubt from Barrel", "a fault from Tyre", "a fault of 3 m"})
        EXPECT_NE(LogFile().find(line), std::string::npos) << line;

    Expect("a step failed: broken");
    // Guard catches the exception and logs the step's name followed by its text. If it let the
    // exception through, the test would end here.
    World::Guard("a step failed", &Console(), [] { throw std::runtime_error("broken"); });
    EXPECT_TRUE(LastLine().ends_with("a step failed: broken"));
    EXPECT_EQ(LogFile().find("broken"), std::string::npos);
}

TEST_F(ConsoleTest, TheSmallAidsSayWhatTheySee)
{
    // With as many colours as bracketed parts, each part gets its own colour and loses its
    // brackets. One colour for two parts tints the whole line instead and leaves the brackets in
    // place.
    ColoredDebug::Log("a [b] c [d]", nullptr, {"red", "blue"});
    EXPECT_EQ(LastLine(), "a <color=red>b</color> c <color=blue>d</color>");
    ColoredDebug::Log("a [b] c [d]", nullptr, std::vector<std::string>{"red"});
    EXPECT_EQ(LastLine(), "<color=red>a [b] c [d]</color>");

    // The shift is remembered between calls: the first for this argument is zero, and the next
    // lies at least 0.1 away. The order of these two lines therefore matters.
    EXPECT_EQ(DebugLineDrawer::GenerateNewRandomShift(1), Vec3());
    EXPECT_GE(Distance(DebugLineDrawer::GenerateNewRandomShift(1), Vec3()), 0.1f);

    EXPECT_EQ((Hint{Cheat::None, {"1", "all"}}).List(), (std::vector<std::string>{"None 1", "None all"}));

    // Kept to prove at the end that the aids have only added to the file and neither emptied nor
    // replaced it.
    const std::string log = LogFile();
    Files::Mount("tests/content", "/");
    const Ref<SceneObject> tracers = Services::Active().Create("Debug/Tracers");
    for (const char* line :
        {"/Watched OnEnable", "/Watched OnDisable", "m_effects = True", "chashObjects = 0 smallObjects = 0"})
        Expect(line);
    // Switching on and then off, with a frame after each, brings about both of the Watched lines
    // announced above.
    for (bool isActive : {true, false})
    {
        tracers->Find("Watched")->SetActive(isActive);
        tracers->Find("User")->SetActive(isActive);
        Frame();
    }
    EXPECT_TRUE(FindObject("myNew"));
    EXPECT_GT(tracers->Get<FPSCalculator>()->FrameCount(), 0);
    tracers->Get<CrushUobjectCounter>()->Count();
    EXPECT_FALSE(exists(folder / device / "elsewhere.log")) << "a server's templates could fill the disk with files";
    EXPECT_NE(ReadFile(folder / device / "preferences.json"), "") << "or empty any file of its guests";
    EXPECT_TRUE(LogFile().starts_with(log));

    const Ref<FakeListener> listener = New<FakeListener>();
    tracers->Get<CheatButton>()->AddSubscriber(listener);
    tracers->Get<CheatButton>()->Click();
    EXPECT_EQ(listener->Last(Message::Cheat), (Params{Cheat::None, 2.5f}));
}
