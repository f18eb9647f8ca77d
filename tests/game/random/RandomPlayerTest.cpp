#include "tests/game/random/RandomPlayer.h"
#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/World.h"
#include "game/devtools/trials/BattleFigures.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KeyRules.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/vehicles/control/VehicleController.h"
#include "server/requests/Routes.h"
#include "tests/game/random/PlayRecord.h"
#include "tests/game/road/SampleWorldTest.h"

#include <iostream>

using namespace engine;
using namespace KV;

namespace
{
/// What the client logs when a request gets no answer.
constexpr const char* linesWithoutServer[] = {"Code '0', Route", "connect to server", "Battle result load failed!",
    "Can't load profile from server!", "Server error on 'PlayerStat'", "Statistics data == null!", "Сервак не позволил",
    "Unlock response: NULL", "Can't load profile! result", "Send conversion data to server"};

/// Refusals of what a player may well try. The client logs each as an error.
constexpr const char* refusals[] = {"INTERNAL_INVALID_NICKNAME", "INTERNAL_INVALID_EMAIL", "INTERNAL_INVALID_PASSWORD",
    "INTERNAL_EMAIL_ALREADY_EXIST", "Task updating failed: not enough money!", "INTERNAL_INVALID_CHAT_MESSAGE",
    "INTERNAL_PLAYER_NOT_REGISTERED", "INTERNAL_TOO_MANY_ATTEMPTS", "INTERNAL_UNKNOWN_LETTERS", "CLAN_BAN_ON_ENTRY",
    "CLAN_NOT_ENOUGH_MONEY", "CLAN_PLAYER_ALREADY_ADDED_REQUEST", "CLAN_LOW_LEVEL_FOR_JOIN_CLAN",
    "CLAN_MEMBER_ALREADY_IN_CLAN", "INDIVIDUAL_PRODUCTION_ALREADY_INSTALLED", "INDIVIDUAL_PRODUCTION_AWARD_RECEIVED",
    "INDIVIDUAL_PRODUCTION_RECEIVING_NOT_ALLOWED", "Allready: "};   // a friend

/// Seconds for which a window that takes all input may stay open.
constexpr std::pair<KELWindow, double> longestWaits[] = {
    {KELWindow::Locker, 90}, {KELWindow::MapLoader, 120}, {KELWindow::MatchMaker, 180}, {KELWindow::Loader, 300}};

int NumberInEnvironment(const char* name, int otherwise)
{
    const char* text = std::getenv(name);
    return text ? std::stoi(text) : otherwise;
}
}

/// A RandomPlayer goes through hangar and battles while the server stalls and restarts. An unexpected error line, a
/// locked screen or growing memory fails the test. So does a button that shows less than the server would take: the
/// refusal is such an error line.
///
/// The environment variables SEED and MINUTES (of game time) choose the run. The seed also picks language, screen,
/// input device and game mode.
class RandomPlayerTest : public SampleWorldTest
{
protected:
    RandomPlayerTest()
    {
        seed = NumberInEnvironment("SEED", 1);
        serverOptions.Seed = seed;
        serverOptions.Deathmatch = seed % 3 == 0;
        locale = seed % 2 == 0 ? "ru_RU.UTF-8" : "en_GB.UTF-8";
        screenSize = seed % 5 == 0 ? PixelSize{1024, 768} : PixelSize{1920, 1080};
        if (seed % 4 == 0)
            gameOptions = {"--touch"};
        SetOption("AdsVideoSettings", "maxAdsWatches", 6);   // as shipped
        SetRoomTime(10);
        if (m_length < Hour)   // a short run should see whole battles too
        {
            SetOption("GameData", "battleDuration", 30);
            SetBots(3);
        }
        m_logFilter = Log::AddHandler([this](const Log::Line& line, const auto& next) {
            if (line.kind != LogKind::Error || (!IsExpected(line.text) && m_reportedErrors.insert(line.text).second))
                next(line);
        });
    }
    ~RandomPlayerTest() override { Log::RemoveHandler(m_logFilter); }

    /// The player comes back on the next day and in the next week. The rest is one sitting, in which leaks add up.
    void Play()
    {
        std::cout << "seed " << seed << "; the presses go into " << (folder / "presses.txt").string() << std::endl;
        for (const auto& [share, absence] : {std::pair(0.1, Day), {0.2, Week}, {1.0, 0}})
        {
            if (m_length < Hour && absence > 0)
                continue;
            Launch();
            while (m_seconds < m_length * share)
                Step();
            StopGame();
            Later(absence);
        }
        if (m_length % Hour != 0)
            m_record.PrintHour(int(m_length / Hour) + 1);
        m_record.PrintSummary();
        m_record.ExpectNoGrowthSince(4);   // by then the caches are full
    }

private:
    void Launch()
    {
        Note("the game starts");
        StartGame();
        Random::Global().Seed(m_chance.Bits());
        ++m_record.gameStarts;
        m_openedAt.clear();
        PlanNextBattle();
    }

    void Step()
    {
        m_frame = m_chance.Range(0.015f, 0.06f);
        if (App::WantsToQuit())
            Launch();
        else if (IsAsked("UI_MB_QuitConfirmation_Text") || (m_staysInBattle && IsAsked("UI_MB_ToHangar_Title")))
            ClickOrGoBack(KELWindow::MessageBox, "Main/Cancel");
        else if (IsAsked("UI_MB_ServerSelectingText"))   // its only button quits the game
            ClickOrGoBack(KELWindow::MessageBox, "Main/Close");
        else if (m_chance.Unit() < 0.01)
            FindWayOut();
        else if (IsDriving())
            m_player.Drive();
        else if (m_seconds > m_battleDue && !m_isInBattle && m_chance.Unit() < 0.5)
            ClickOrGoBack(KELWindow::PanelBot, "Battle/Button");
        else
            m_player.UseMenu();
        ThrowWhenLocked();
    }

    bool IsAsked(const std::string& question)
    {
        return IsOpen(KELWindow::MessageBox) && ShowsText(KELWindow::MessageBox, KELGUI::Localize(question));
    }

    void ClickOrGoBack(KELWindow window, const std::string& path)
    {
        const bool isClicked = IsOpen(window) && m_player.Click(View(window, path).Here());
        if (!isClicked && window != KELWindow::MessageBox && !IsOpen(KELWindow::MatchMaker))
            m_player.Press(Key::Esc);
        Wait(0.7);
    }

    /// Esc leads out of whatever is open.
    void FindWayOut()
    {
        constexpr int mostPresses = 8;
        Note("wants out");
        for (int press = 0; !App::WantsToQuit() && !MustWait() && !CanPlayOn(); ++press)
        {
            if (press == mostPresses)
                ThrowLocked("Esc leads nowhere");
            m_player.Press(Key::Esc);
            Wait(1);
        }
    }

    /// For the game, or because a form or a lesson comes first.
    bool MustWait() const
    {
        using enum KELWindow;
        constexpr KELWindow busy[] = {Locker, Loader, MapLoader, EndBattle, License, Login, PickServer, Invitation,
            Tutorial, TutorialClans, BattleTutorialTask, AdvertisingModule};
        return m_isServerDown || m_isServerHeld || std::ranges::any_of(busy, IsOpen);
    }

    /// Returns whether he is in the garage, at the wheel, watching, or choosing a car.
    bool CanPlayOn() const
    {
        using enum KELWindow;
        constexpr KELWindow garage[] = {Hangar, PanelTop, PanelBot, Equipment, ScreenController, NotificationMini};
        if (!m_isInBattle)
            return std::ranges::all_of(
                m_openedAt, [&](const auto& open) { return std::ranges::count(garage, open.first); });
        const bool isChoosing = NIMBOManager::MustChooseCar() && !IsOpen(Settings) && !IsOpen(MessageBox);
        return !Keyboard::WantsText() && (isChoosing || WhoHasControls() != Controls::Windows);
    }

    bool IsDriving() const
    {
        using enum KELWindow;
        constexpr KELWindow menus[] = {Settings, MessageBox, UnitSelection, EndBattle, BattleResult, Stat};
        return m_isInBattle && !Keyboard::WantsText() && std::ranges::none_of(menus, IsOpen);
    }

    void PlanNextBattle() { m_battleDue = m_seconds + m_chance.Range(0.f, float(std::min(m_length / 3, 10 * Minute))); }

    void Wait(double seconds)
    {
        SCOPED_TRACE(Situation());
        for (const double end = m_seconds + std::max(seconds, m_frame); m_seconds < end && !App::WantsToQuit();)
        {
            Frame(m_frame);
            m_seconds += m_frame;
            Watch();
            DisturbServer();
            if (m_seconds > m_othersDue && !m_isServerDown && !m_isServerHeld)
                LetAnotherPlayerAct();
        }
    }

    // The world around the player

    /// The server answers late for a while, or it goes away and comes back.
    void DisturbServer()
    {
        if (m_seconds < m_serverChangeDue)
            return;
        double duration = m_chance.Range(1.f, 20.f);
        if (m_isServerDown)
        {
            Note("the server is back");
            StartServer();
            ++m_record.serverRestarts;
            m_isServerDown = false;
            m_serverBackAt = m_seconds;
        }
        else if (m_seconds > m_restartDue)
        {
            Note("the server stops");
            StopServer();
            m_isServerDown = true;
            m_isServerHeld = false;
            m_restartDue = m_seconds + m_chance.Range(0.f, float(std::min(m_length, 20 * Minute)));
        }
        else if (m_length >= Hour)   // a stall makes a run depend on thread timing, and a short one must not
        {
            m_isServerHeld = !m_isServerHeld;
            Note(m_isServerHeld ? "the server stalls" : "the server answers");
            HoldServer(m_isServerHeld);
            duration /= m_isServerHeld ? 5 : 1;
        }
        m_serverChangeDue = m_seconds + duration;
    }

    /// The server may refuse any of this.
    void LetAnotherPlayerAct()
    {
        m_othersDue = m_seconds + m_chance.Range(0.f, 5.f * Minute);
        if (others.empty())
            return;
        constexpr int clanFounders = 5;   // they come first
        TestClient& other = others[m_chance.Range(0, clanFounders)];
        const std::string me = std::to_string(others.size() + 1);
        Note("another player chats and invites");
        other.Enter();
        for (DataKey key : {DataKey::SetChatMessage, DataKey::ClanActionSendInvite, DataKey::ClanActionAcceptMember})
            other.Ask(server::Routes::PathOf(key), {{"room", "country"}, {"message", "Anybody?"}, {"playerId", me}});
    }

    // Observation

    void Watch()
    {
        for (KELWindow window : Members<KELWindow>())
        {
            const bool isOpen = KELGUI::ManagerExists() && IsOpen(window);
            if (isOpen ? m_openedAt.try_emplace(window, m_seconds).second : m_openedAt.erase(window))
                m_screenChangedAt = m_seconds;
            if (isOpen)
                m_record.windows.insert(window);
        }
        const bool wasInBattle = std::exchange(m_isInBattle, Services::Active().Has<IBattleController>());
        if (m_isInBattle && !wasInBattle)
        {
            ++m_record.battles;
            m_staysInBattle = Service<IProfile>().BattleTutorialCompleted() && m_chance.Unit() < 0.5;
        }
        m_record.battleSeconds += m_isInBattle ? m_frame : 0;
        if (m_isInBattle != wasInBattle)
            PlanNextBattle();
        WatchSteering();
        if (m_openedAt.contains(KELWindow::MatchMaker) && m_openedAt[KELWindow::MatchMaker] == m_seconds)
            m_record.Measure(m_seconds);
        if (const int hour = int(m_seconds / Hour); hour > int((m_seconds - m_frame) / Hour))
            m_record.PrintHour(hour);
    }

    void ThrowWhenLocked()
    {
        std::string lock;
        for (const auto& [window, seconds] : longestWaits)
            if (m_openedAt.contains(window) && m_seconds - m_openedAt[window] > seconds)
                lock = NameOf(window) + " doesn't close";
        if (m_seconds - m_screenChangedAt > 10 * Minute)
            lock = "no window opens or closes";
        if (m_seconds - m_battleDue > 15 * Minute)
            lock = m_isInBattle ? "the battle doesn't end" : "no battle begins";
        if (!lock.empty())
            ThrowLocked(lock);
    }

    void ThrowLocked(const std::string& lock)
    {
        Picture("random-player-locked");
        throw std::runtime_error("locked: " + lock + "\n" + Situation());
    }

    /// Whoever types or answers a question doesn't drive. What counts is what the car hears: its wheels turn back
    /// slowly, and stay as they are when the battle ends.
    void WatchSteering()
    {
        const Ref<VehicleController> car = m_isInBattle ? Battle().CurrentUnit().As<VehicleController>() : nullptr;
        const bool isBusy = Keyboard::WantsText() || IsOpen(KELWindow::MessageBox) || IsOpen(KELWindow::Settings);
        const bool wasBusy = std::exchange(m_isBusy, isBusy);
        if (isBusy && wasBusy && car && (car->XAxisControl() != 0 || car->ThrottleAxis() != 0))
            ThrowLocked("the car hears the keys of a window");
    }

    bool IsExpected(const std::string& line)
    {
        const auto counts = [&](const char* text) {
            return line.find(text) != std::string::npos && ++m_record.expectedErrors[text];
        };
        const bool lacksServer = m_isServerDown || m_seconds < m_serverBackAt + 1;
        return Trials::IsRoutineBotError(line) || std::ranges::any_of(refusals, counts) ||
            (lacksServer && std::ranges::any_of(linesWithoutServer, counts));
    }

    void Note(const std::string& press) { m_record.Note(m_seconds, press); }

    std::string Situation() const
    {
        std::string open;
        for (const auto& [window, since] : m_openedAt)
            open += " " + NameOf(window);
        return Format("SEED={0} MINUTES={1}, at {2:F2} s; open:{3}\n{4}", int(seed), m_length / Minute, m_seconds, open,
            m_record.LastPresses());
    }

    const int64_t m_length = NumberInEnvironment("MINUTES", 5) * Minute;
    Random m_chance{~uint64_t(NumberInEnvironment("SEED", 1))};
    PlayRecord m_record{folder / "presses.txt"};
    RandomPlayer m_player{
        m_chance.Bits(), [this](double seconds) { Wait(seconds); }, [this](const std::string& press) { Note(press); }};
    int m_logFilter;
    std::set<std::string> m_reportedErrors;
    bool m_staysInBattle = false;   // else he would give up nearly every battle
    bool m_isInBattle = false, m_isServerDown = false, m_isServerHeld = false, m_isBusy = false;

    // All times are seconds of play, over all starts of the game.
    double m_seconds = 0;
    double m_frame = 0.02;
    double m_battleDue = 0, m_othersDue = 0, m_serverChangeDue = 0, m_restartDue = Minute;
    double m_serverBackAt = 0, m_screenChangedAt = 0;
    std::map<KELWindow, double> m_openedAt;   // the open windows
};

TEST_F(RandomPlayerTest, Newcomer)
{
    serverOptions.ReadyPlayers = false;
    StartServer();
    Play();
}

TEST_F(RandomPlayerTest, RichPlayerAmongOthers)
{
    SetStartValue("Gold", 50'000);
    SetStartValue("Silver", 5'000'000);
    SetStartValue("ExperiencePoints", 500'000);
    StartServer();
    FillWorld();
    Play();
}
