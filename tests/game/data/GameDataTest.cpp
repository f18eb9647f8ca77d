/*
 * Checks GameData from the start-up to its small static helpers. In the start-up tests Begin sends
 * the event that sets off loading, Answer replies to the waiting request, and either NextBox or
 * profile->saves shows how far the start came. One test runs a real GameServer instead of scripted
 * replies. The remaining tests need only the service that SetUp has fetched, and mostly read state
 * that GameData keeps statically.
 */
#include "tests/game/data/GameDataTest.h"

#include "engine/base/App.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/inject/Binder.h"
#include "game/core/values/Price.h"
#include "game/interfaces/data/link/Request.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/MasterChooseFactorsFromJson.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/multiplayer/connection/MasterChooseFactorsTest.h"
#include "game/wiring/RoomsInstaller.h"
#include "server/GameServer.h"
#include "tests/game/data/SignedAnswer.h"

using namespace engine;
using namespace KV;

void GameDataTest::Install(Binder& bind)
{
    using namespace NET::Master;
    InstallRooms(bind);
    // The fixture's own objects are bound, so a test that sets bundles->loaded or reads
    // scenes->loadings works on the same object as the service.
    bind.Contract<IMainData>().FromInstance(mainData);
    bind.Contract<IMatchMaker>().FromInstance(matchMaker);
    bind.Contract<IAwards>().FromInstance(awards);
    bind.Contract<ISceneManager>().FromInstance(scenes);
    bind.Contract<IAssetBundlesLoader>().FromInstance(bundles);
    bind.Contract<MasterChooseFactorsTest>().To<MasterChooseFactorsTest>();
    bind.Contract<MasterChooseFactorsFromJson>().To<MasterChooseFactorsFromJson>();
    bind.Contract<IGameData>().To<GameData>().AtOnce();
}

void GameDataTest::SetUp()
{
    LinkTest::SetUp();
    data = Services::Project().Get<IGameData>().As<GameData>();
    // Subscribed before the first frame, so that nothing sent during it is missed.
    data->AddSubscriber(listener);
    Frame();
}

namespace
{
/// The start-up against a scripted game server.
class GameDataStartTest : public GameDataTest
{
protected:
    void SetUp() override
    {
        GameDataTest::SetUp();
        // Sends the start-up requests to the scripted server. A test with another server must
        // replace this address before Begin.
        Http::Manager::Instance().server = web.url;
        // Loading waits for the bundles, so they count as loaded unless a test is about that wait.
        bundles->loaded = true;
    }
    // After a failed start this may be sent again for a new attempt. While a start is running, or
    // after one has succeeded, a further event must have no effect.
    static void Begin()
    {
        Dispatcher::Send(EventId::AfterWebPlatformDefined, EventInfo_SimpleEvent(), EventTargetType::Local);
    }
    void Answer(const std::string& body, const std::string& status = "200 OK")
    {
        // The request is taken first because the signature depends on it. The index counts the
        // replies of the whole test, so code that calls web.Answer directly must advance it too.
        const std::string request = web.Take();
        web.Answer(answers++, SignedAnswer(signingKey, request, body, status));
    }
    /// Waits for the next message box and returns its text key.
    std::string NextBox()
    {
        // The member boxes holds how many were already read. It grows by one only, so if two came
        // at once it stays behind the real count, and a comparison of the two reveals the extra
        // box.
        RunUntil([this] { return ui->Count(Message::MessageBox) > boxes; });
        ++boxes;
        return PickByValue<std::string>(ui->Last(Message::MessageBox), 1);
    }
    // A complete answer that a start accepts. Tests remove or spoil one part of it to reach one
    // particular failure.
    static Json GoodAnswer(int64_t time)
    {
        Json answer = *Json::Parse(R"({"status": 1, "version": {"version": "1.0.0"}, "location": {"country_code": "DE"},
            "playerId": 12, "playerPrivilege": 1, "token": "secret", "eula": true})");
        answer.Set("time", time);
        answer.Set("options", ServerOptions());
        return answer;
    }

    WebServer web;
    size_t answers = 0;
    int boxes = 0;
};
}

TEST_F(GameDataStartTest, TheServersOptionsLeadToTheHangar)
{
    // Port 0 leaves the choice of a free port to the system, so the address is asked for only
    // after Start.
    server::GameServer server({.Port = 0, .Settings = folder / "data/settings.json", .Database = folder / "server.db"});
    server.Start();
    Http::Manager::Instance().server = server.Url();
    bundles->loaded = false;
    Begin();
    Begin();   // by a second service that remembers a login
    Run(3);
    EXPECT_EQ(log.find("Load options from"), std::string::npos);   // it waits for the bundles
    bundles->loaded = true;
    RunUntil([this] { return !profile->saves.empty(); });
    // A second login, caused by the second Begin, would show up as another save within this time.
    Run(0.5);

    EXPECT_EQ(profile->saves.size(), 1u);
    EXPECT_TRUE(GameData::ServerDataReceived());
    EXPECT_EQ(profile->countryCode, "us");
    EXPECT_GT(profile->id, 0);
    EXPECT_FALSE(Http::Manager::Instance().sessionToken.empty());
    // The token grants access to the session, so it must not appear in the log.
    EXPECT_EQ(log.find(Http::Manager::Instance().sessionToken), std::string::npos);
    EXPECT_EQ(GameData::options->mapsList->size(), ServerOptions()["Maps"].Count());
    EXPECT_EQ(listener->Count(Message::ServerDataReceived), 1);
    // The profile's callback has not been called yet, and the hangar must not load before it.
    EXPECT_EQ(scenes->loadings, 0);

    // Plays the profile's successful reply. Only this leads to the scene, the raised launch count
    // and the Login message.
    profile->saves[0](*New<Http::Response>(), true);
    Frame();
    EXPECT_EQ(scenes->loadings, 1);
    EXPECT_EQ(profile->record.launchesCount, PlayerRecord().launchesCount + 1);
    EXPECT_EQ(listener->Count(Message::Login), 1);
    RunUntil([this] { return !data->AvailablePhotonServers().empty(); });
    EXPECT_EQ(Prefs::Text("ChosenPhotonRegion"), "eu");

    Begin();   // a second start does nothing
    EXPECT_NE(log.find("Break double loading!"), std::string::npos);
}

TEST_F(GameDataStartTest, WhateverFailsIsExplainedAndEndsTheStart)
{
    int64_t now = Time().UtcNow().seconds;
    auto without = [&](const char* key) {
        Json answer = GoodAnswer(now);
        answer.Remove(key);
        return answer.Write();
    };
    // All keys are present here, so this answer passes the checks for missing keys and fails
    // later, when the options are read.
    Json withBadPrice = GoodAnswer(now);
    withBadPrice.At("options").At("GameData").At("changeNickPrice").Set("currency", "Shells");

    struct Case
    {
        std::string body;
        const char* box;
        const char* error = nullptr;   // the expected error line
        const char* status = "200 OK";
        bool isReported = false;   // to the game server
    };
    // Errors 4000 and 1503 have a text of their own, while 1000 gets the general one. Each missing
    // key gives the same box, and only the log line tells which key it was. The bad price is the
    // one failure that is also reported to the game server.
    const Case cases[] = {
        {"<html>", "UI_MB_ServerUnavailable", nullptr, "502 Bad Gateway"},
        {R"({"status":0,"error":4000})", "UI_MB_BannedMsg"},
        {R"({"status":0,"error":1503})", "UI_MB_MaintenanceMsg"},
        {R"({"status":0,"error":1000})", "UI_MB_ReceiveError"},
        {without("version"), "UI_MB_ServerDataError", "'Version' key in loaded options not found"},
        {without("time"), "UI_MB_ServerDataError", "'time' key in loaded options not found"},
        {without("location"), "UI_MB_ServerDataError", "'location' key in loaded options not found"},
        {without("playerId"), "UI_MB_ServerDataError", "'playerId' key in loaded options not found"},
        {without("options"), "UI_MB_ServerDataError", "'options' key in loaded options not found"},
        {withBadPrice.Write(), "UI_MB_ServerDataError", "the unknown currency Shells", "200 OK", true},
    };
    for (const Case& example : cases)
    {
        SCOPED_TRACE(example.error ? example.error : example.box);
        if (example.error)
            Expect(example.error);
        // Each round starts anew, which also proves that a failed start does not block the next
        // one.
        Begin();
        Answer(example.body, example.status);
        // Position 0 means that the text begins with the key; more may follow it.
        EXPECT_EQ(NextBox().find(example.box), 0u);
        // The report is a request of its own and has to be taken and answered, or the next Take
        // would get it in place of a start-up request.
        if (example.isReported)
            Answer(R"({"status":1})");
        Run(0.1);
        EXPECT_EQ(ui->Count(Message::MessageBox), boxes);   // no second box
    }
    EXPECT_TRUE(profile->saves.empty());
    EXPECT_FALSE(GameData::ServerDataReceived());
    EXPECT_TRUE(GameData::TimeGettingError());
    // "secret" is the token in GoodAnswer, which most of the failing answers still carry.
    EXPECT_EQ(log.find("secret"), std::string::npos);
}

TEST_F(GameDataStartTest, ALostConnectionMayBeTriedAgain)
{
    Begin();
    web.Take();
    // The header promises 100 bytes but only one follows, so the transfer breaks off. This is
    // written without Answer, as a broken reply needs no signature, and therefore advances the
    // index itself.
    web.Answer(answers++, "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n{");
    Expect("Transferred a partial file");
    EXPECT_EQ(NextBox(), "UI_MB_RetryConnectQuestion");

    // The player agrees to try again, which must produce a fresh request for the next Answer to
    // take.
    ui->Event(Message::MessageBoxResult, {MessageBoxType::Reconnect, true});
    Answer(GoodAnswer(Time().UtcNow().seconds).Write());
    RunUntil([this] { return !profile->saves.empty(); });

    Expect("Can't load profile from server!");
    // The options were fine this time, but the profile reports failure. The start must end in a
    // box and not in the hangar.
    profile->saves[0](*New<Http::Response>(), false);
    EXPECT_EQ(NextBox(), "UI_MB_ServerDataError");
    EXPECT_EQ(scenes->loadings, 0);

    // The game may quit only once the player has closed the box.
    EXPECT_FALSE(App::WantsToQuit());
    ui->Event(Message::MessageBoxResult, {MessageBoxType::ServerDataError, true});
    EXPECT_TRUE(App::WantsToQuit());
}

TEST_F(GameDataStartTest, ABuildThatIsTooOldGoesNoFurther)
{
    Json answer = GoodAnswer(Time().UtcNow().seconds);
    answer.At("version").Set("important", 1);
    // A missing time would give UI_MB_ServerDataError. That the box about the version appears
    // instead shows that the version is checked first.
    answer.Remove("time");
    Expect("ImportantUpdate!");
    Begin();
    Answer(answer.Write());
    EXPECT_EQ(NextBox(), "UI_MB_ApplicationIncorrectVersion");
    EXPECT_FALSE(PickByValue<bool>(ui->Last(Message::VersionMatches)));
    EXPECT_TRUE(profile->saves.empty());
}

TEST_F(GameDataStartTest, TheClockFollowsTheServer)
{
    // 366 days, or 31'622'400 s, by which the server is behind the device. It is not the
    // 31'536'000 s checked below, which are 365 days and the fixed distance between the two time
    // stamps.
    constexpr int64_t year = 366 * 86400;
    const int64_t now = Time().UtcNow().seconds - year;   // the device's clock is ahead
    // Before the server has told its time the stamp is zero.
    EXPECT_EQ(GameData::CurrentTimeStamp(), 0);
    Begin();
    Answer(GoodAnswer(now).Write());
    RunUntil([this] { return !profile->saves.empty(); });

    double read = GameData::CorrectedCurrentTimeStamp();
    EXPECT_NEAR(read, double(now), 1);
    EXPECT_EQ(read - GameData::CurrentTimeStamp(), 31'536'000);
    Run(60);
    EXPECT_NEAR(GameData::CorrectedCurrentTimeStamp(), read + 60, 1);
    // Time during a suspension must count as well: 60 + 3600 + 60 = 3720 s since the first
    // reading.
    Time().Sleep(3600);
    Run(60);
    EXPECT_NEAR(GameData::CorrectedCurrentTimeStamp(), read + 3720, 1) << "the computer was suspended for an hour";
    // A time 50 s behind the running clock is taken for a delayed answer and refused, while one a
    // whole year ahead is accepted and moves the clock.
    EXPECT_FALSE(GameData::FollowServerTime(now + 3720 - 50)) << "an answer may come late";
    EXPECT_TRUE(GameData::FollowServerTime(now + 3720 + year)) << "the server's clock was wrong, too";
    // The clock must go on without the object: 3720 + 60 = 3780 s, plus the year just accepted.
    Destroy(data->Here());
    Run(60);
    EXPECT_NEAR(GameData::CorrectedCurrentTimeStamp(), read + 3780 + year, 1);   // also without the service
}

TEST_F(GameDataTest, ADayBeginsAtLocalMidnight)
{
    // 180 minutes put the local clock three hours ahead of UTC, so the local date changes at 21:00
    // UTC.
    Time().SetMinutesEast(180);
    Time().SetUtcNow({1'790'200'800});   // 22:00 UTC, an hour past midnight here
    EXPECT_TRUE(GameData::IsFirstLaunchTodayApp());
    // Now 02:00 on the same local day. The first call has remembered the day, so this one is
    // false; 23 hours later it is 01:00 of the next day.
    Time().Step(3600);
    EXPECT_FALSE(GameData::IsFirstLaunchTodayApp());
    Time().Step(23 * 3600);
    EXPECT_TRUE(GameData::IsFirstLaunchTodayApp());
    // Back to the earlier day. Any day other than the remembered one counts as new, not just a
    // later one.
    Time().SetUtcNow({1'790'200'800});
    EXPECT_TRUE(GameData::IsFirstLaunchTodayApp()) << "the clock was ahead";
}

TEST_F(GameDataTest, OnlyOfferedModesCanBeSet)
{
    EXPECT_EQ(GameData::Mode(), GameMode::Unknown);
    GameData::options->gameModes = {GameMode::Team};
    // Deathmatch is not offered, so the only offered mode is set instead.
    GameData::SetMode(GameMode::Deathmatch);
    EXPECT_TRUE(GameData::IsTeamMode());
    GameData::options->gameModes = {GameMode::Deathmatch, GameMode::Team};
    // Unknown is not offered either; with two modes on offer the first of the list is expected.
    GameData::SetMode(GameMode::Unknown);
    EXPECT_EQ(GameData::Mode(), GameMode::Deathmatch);

    EXPECT_EQ(GameData::GetInterfaceShortName(Interface::Hullstorm), "VN");
    EXPECT_EQ(GameData::GetInterfaceShortName(Interface::QLM), "QLM");
    EXPECT_EQ(GameData::InterfaceShortName(), "D");
}

TEST_F(GameDataTest, ASecondServiceDestroysItself)
{
    Ref<SceneObject> second = MakeObject("Second");
    second->Add<GameData>();
    Frame();
    // The reference turns false because the whole object is gone, not just its component. The
    // first service must keep its state.
    EXPECT_FALSE(second);
    EXPECT_TRUE(data->Inited());
    EXPECT_EQ(GameData::CurInterface(), Interface::Dustline);
}

namespace
{
/// Sets an environment variable for its lifetime.
class ScopedVariable
{
public:
    ScopedVariable(const char* name, const std::string& value) : m_name(name)
    {
        // Copied into a string, because the pointer from getenv may become invalid with the setenv
        // that follows.
        if (const char* old = std::getenv(name))
            m_old = old;
        setenv(name, value.c_str(), 1);
    }
    // A variable that was not set before is removed again, which differs from leaving it empty.
    ~ScopedVariable() { m_old ? setenv(m_name, m_old->c_str(), 1) : unsetenv(m_name); }

private:
    // Only the pointer is kept, so the name must outlive this object, as a literal does.
    const char* m_name;
    // Empty if the variable did not exist.
    std::optional<std::string> m_old;
};
}

TEST_F(GameDataTest, PricesAreGroupedAsInTheDevicesLocale)
{
    struct Case
    {
        const char* variable;
        const char* locale;
        const char* price;
    };
    // The part after "." or "@" is dropped and "_" becomes "-". An unknown locale keeps its name
    // but groups with a comma, and plain C gives "Error" with the same grouping.
    for (const Case& example : {Case{"de_DE.UTF-8", "de-DE", "1.500"}, {"ru_RU", "ru-RU", "1\u00A0500"},
             {"xx_YY@euro", "xx-YY", "1,500"}, {"C.UTF-8", "Error", "1,500"}})
    {
        // Must be set before the new service is made, as the locale is expected to follow it.
        ScopedVariable locale("LC_ALL", example.variable);
        Destroy(data->Here());
        // The old service has to be gone first, otherwise the new one would count as a second and
        // destroy itself.
        Frame();
        data = MakeObject("GameData").Add<GameData>();
        EXPECT_EQ(GameData::GetLocale(), example.locale);
        EXPECT_EQ(Price{1500}.LocalizedValue(), example.price);
    }
}

TEST_F(GameDataTest, AnApplicationWithALauncherCountsAsInstalled)
{
    Write("applications/com.example.racer.desktop", "");
    // The launcher written above is then found under "applications" in this folder.
    ScopedVariable home("XDG_DATA_HOME", folder / "content");
    EXPECT_TRUE(GameData::IsPackageIntalled("com.example.racer"));
    EXPECT_FALSE(GameData::IsPackageIntalled("com.example.chess"));
    // As a path this would lead to the existing launcher, so it must be refused for not being a
    // plain name.
    EXPECT_FALSE(GameData::IsPackageIntalled("../applications/com.example.racer"));
}
