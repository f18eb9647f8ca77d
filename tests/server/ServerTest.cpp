/*
 * Gives each test a server with its own folder, database, log and clock. The constructor only
 * prepares the options, so a test can still change them or edit tables before Start(). NewClient()
 * needs a started server, as it takes the address from it. The server reads its time from now and
 * clockError, which tests change while it runs.
 */
#include "tests/server/ServerTest.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "server/Settings.h"

using namespace engine;

ServerTest::ServerTest()
{
    // POSIX counts zones westward, so "<+04>-4" lies four hours ahead of UTC.
    setenv("TZ", MidnightZone, 1);
    // In memory, where writing to disk costs nothing.
    std::filesystem::path place = "/dev/shm";
    std::string name = ((exists(place) ? place : std::filesystem::temp_directory_path()) / "dustline-XXXXXX").string();
    // mkdtemp() writes the actual name over the X's, so it needs a string that can be changed.
    folder = mkdtemp(name.data());
    options = {
        .Port = 0,
        .Bundles = folder / "bundles",
        .Settings = folder / "settings.json",
        .Database = folder / "server.db",
        .Clock = [this] { return now + clockError; },
        .Elapsed = [this] { return now.load(); },
    };
    m_logHandler = Log::AddHandler([this](const Log::Line& line, const auto&) { m_log += line.text + "\n"; });
}

ServerTest::~ServerTest()
{
    // The server goes first, as it uses the callbacks and the files. Then the waiting lines are
    // delivered while the handler and m_log still exist.
    gameServer.reset();
    Log::DeliverWaiting();
    Log::RemoveHandler(m_logHandler);
    std::filesystem::remove_all(folder);
}

void ServerTest::Start()
{
    // The old server must be gone before the new one is created, as both use the same database
    // file.
    gameServer.reset();
    gameServer = std::make_unique<server::GameServer>(options);
    gameServer->Start();
}

void ServerTest::EditTable(const std::string& name, const std::function<void(Json&)>& edit)
{
    // Copies the tables at the first edit only. Copying again would fail on the existing files and
    // would lose earlier edits.
    if (options.Content != folder)
        for (const char* part : {"server", "project.json"})
            std::filesystem::copy(options.Content / part, folder / part);
    options.Content = folder;

    std::filesystem::path file = folder / "server" / (name + ".json");
    Json table = Json::Parse(ReadFile(file).value()).value();
    edit(table);
    // The temporary stream closes at the end of this statement, so the table is complete when the
    // server reads it.
    std::ofstream(file) << table.Write();
}

TestClient ServerTest::NewClient() const
{
    const engine::Json settings = server::ReadSettings(options.Settings);
    return TestClient(gameServer->Url(), settings["signingKey"].Text());
}

std::string ServerTest::Log()
{
    Log::DeliverWaiting();
    return m_log;
}
