/*
 * Runs the game server and, unless it is switched off, a room service in the same process until
 * SIGTERM or SIGINT arrives. The command line becomes one ProgramOptions, which the later steps
 * read. The game server starts first, then the rooms, and the invitation comes last because it
 * names the addresses of both. After that the main thread does nothing but print log lines. The
 * exit code is 0 after a normal end or --help, 2 for an invalid command line and 1 when an
 * exception ends the start or the run.
 */
#include <csignal>
#include <iostream>
#include <sys/resource.h>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/StoredJson.h"
#include "engine/base/text/Url.h"
#include "engine/roomservice/TcpRoomServer.h"
#include "server/GameServer.h"
#include "server/Settings.h"

using namespace engine;

namespace
{

// Help fills {0} to {7} by position, so a new placeholder needs its argument at the same place
// there.
constexpr const char* Usage = R"(Options of the server; at the end of a line, what holds without the option:
  --address ADDRESS       where to listen; {0}
  --port PORT             of the game server, 0 for any free one; {1}
  --rooms-port PORT|off   of the room service; {2}
  --invitation FILE       writes the file that guests need for ./join
  --public-name NAME      the address of this machine that the invitation names; {3}
  --public-url URL        where guests reach the game server, if that is a proxy
  --proxy-header NAME     where a proxy on this machine writes its clients' addresses, such as X-Forwarded-For
  --content FOLDER        prices, rules and texts; {4}
  --bundles FOLDER        packed bundles for clients to download; without it they get none from here
  --settings FILE         holds the key; {5}
  --database FILE         holds the players; {6}
  --country CODE          country of all players; {7}
  --social-ids on|off     let accounts of social networks in; on while only this machine is served
  --test-store on|off     credit receipts of the test store, which anyone can write; likewise
  --ready                 new players go straight to their first battle
  --deathmatch            all battles are everybody against everybody
)";

struct ProgramOptions : server::ServerOptions
{
    bool HasRooms = true;
    // Empty when the option is absent: the address then comes from the settings. "off" stores 0
    // here, which is also a valid request for any free port, so HasRooms has to be tested first.
    std::optional<int> RoomsPort;
    std::filesystem::path Invitation;
    bool WantsHelp = false;
};

// Shows the values of the options it is given. After an invalid command line these are the
// defaults, but "--port 7000 --help" shows 7000 as the port.
std::string Help(const ProgramOptions& options)
{
    const std::string rooms =
        options.RoomsPort ? std::to_string(*options.RoomsPort) : "\"rooms.address\" of the settings, or 127.0.0.1:5820";
    return Format(Usage, options.Address, options.Port, options.HasRooms ? rooms : "off", options.PublicName,
        options.Content.string(), options.Settings.string(), options.Database.string(), options.Country);
}

std::filesystem::path DataFolder()
{
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    // An empty XDG_DATA_HOME counts as unset. With HOME=/home/fox the result is
    // /home/fox/.local/share/dustline; without HOME it lies below the working directory.
    std::filesystem::path folder =
        data && *data ? std::filesystem::path(data) : std::filesystem::path(home ? home : ".") / ".local/share";
    return folder / "dustline";
}

// Throws for anything but a whole number from 0 to 65535. What std::stoi throws and the
// out_of_range below are all logic errors, which ReadOptions turns into an invalid command line.
int PortNumber(const std::string& text)
{
    size_t end = 0;
    int port = std::stoi(text, &end);
    // std::stoi stops at the first character that is no digit, so "80x" gives 80 with end at 2;
    // comparing with the length of 3 rejects it.
    if (end != text.size() || port < 0 || port > 65535)
        throw std::out_of_range(text);
    return port;
}

// Strict, so that a misspelt value ends in the usage text and doesn't silently count as off.
bool Switch(const std::string& text)
{
    if (text != "on" && text != "off")
        throw std::invalid_argument(text);
    return text == "on";
}

ProgramOptions DefaultOptions()
{
    ProgramOptions options;
    options.Settings = DataFolder() / "settings.json";
    options.Database = DataFolder() / "server.db";
    return options;
}

/// Parses the command line. Returns none when an option is invalid.
std::optional<ProgramOptions> ReadOptions(int count, char** texts)
try
{
    ProgramOptions options = DefaultOptions();
    // The options that take a value. The readers write into the local options by reference, so the
    // table must not outlive this call.
    const std::map<std::string, std::function<void(const std::string&)>> readers{
        {"--address", [&](const std::string& value) { options.Address = value; }},
        {"--port", [&](const std::string& value) { options.Port = PortNumber(value); }},
        {"--rooms-port",
            [&](const std::string& value) {
                // Set first, since the next line depends on it: "off" must not reach PortNumber,
                // which would throw.
                options.HasRooms = value != "off";
                options.RoomsPort = options.HasRooms ? PortNumber(value) : 0;
            }},
        {"--invitation", [&](const std::string& value) { options.Invitation = value; }},
        {"--public-name", [&](const std::string& value) { options.PublicName = value; }},
        {"--public-url", [&](const std::string& value) { options.PublicUrl = value; }},
        {"--proxy-header", [&](const std::string& value) { options.ProxyHeader = value; }},
        {"--test-store", [&](const std::string& value) { options.TestReceipts = Switch(value); }},
        {"--content", [&](const std::string& value) { options.Content = value; }},
        {"--bundles", [&](const std::string& value) { options.Bundles = value; }},
        {"--settings", [&](const std::string& value) { options.Settings = value; }},
        {"--database", [&](const std::string& value) { options.Database = value; }},
        {"--country", [&](const std::string& value) { options.Country = value; }},
        {"--social-ids", [&](const std::string& value) { options.SocialIds = Switch(value); }},
    };
    // Options without a value are handled by name, all others through the table. A reader takes
    // the next word whatever it looks like, and a repeated option overwrites the earlier value. An
    // unknown name, or an option whose value is missing at the end, makes the whole command line
    // invalid.
    for (int i = 1; i < count; ++i)
    {
        std::string name = texts[i];
        auto reader = readers.find(name);
        if (name == "--help")
            options.WantsHelp = true;
        else if (name == "--ready")
            options.ReadyPlayers = true;
        else if (name == "--deathmatch")
            options.Deathmatch = true;
        else if (reader == readers.end() || i + 1 == count)
            return std::nullopt;
        else
            reader->second(texts[++i]);
    }
    return options;
}
catch (const std::logic_error&)   // thrown by the number parsers
{
    return std::nullopt;
}

/// Starts the room service. A failure to listen is fatal only when the service was requested explicitly.
std::unique_ptr<TcpRoomServer> OpenRooms(const ProgramOptions& options)
{
    constexpr RoomLimits limits{.highestActor = 899};   // higher numbers are bots
    if (!options.HasRooms)
        return nullptr;
    const Json settings = server::ReadSettings(options.Settings);
    const std::string &key = settings["signingKey"].Text(), &address = settings["rooms"]["address"].Text();
    // Stands outside the try block, so a failure reaches main and ends the program with 1.
    if (options.RoomsPort)
        return std::make_unique<TcpRoomServer>(JoinAddress(options.Address, *options.RoomsPort), limits, key);
    try
    {
        // The fallback address is also written out in Help; change both together.
        return std::make_unique<TcpRoomServer>(address.empty() ? "127.0.0.1:5820" : address, limits, key);
    }
    catch (const std::exception& failure)
    {
        // The null result lets main go on with the game server alone, and Invite then names no
        // room service.
        Log::Error(failure.what());
        return nullptr;
    }
}

void Invite(const ProgramOptions& options, const server::GameServer& gameServer, const TcpRoomServer* rooms)
{
    Json settings = server::ReadSettings(options.Settings);
    if (!rooms && StoredJson::Reported().Count() > 0)   // a player's own server: its log is not read
        settings.Set("damagedFiles", StoredJson::Reported());
    // The port is asked of the running service, because with --rooms-port 0 or an address from the
    // settings the options don't hold it. An empty text stands for no room service.
    server::WriteInvitation(options.Invitation, std::move(settings), gameServer.PublicUrl(),
        rooms ? JoinAddress(options.PublicName, rooms->Port()) : "");
    // std::endl flushes, so the hint is visible before the program settles into waiting.
    std::cout << "Hand this file to your guests. It holds the server's key, so don't publish it:\n  "
              << options.Invitation.string()
              << "\nThey start the game with ./join invitation.json and reach this server at " << gameServer.PublicUrl()
              << "." << std::endl;
}

/// Raises the limit of open files, usually 1024, since each connection needs one.
void AllowManyConnections()
{
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    // A process may raise its soft limit up to the hard one without special rights.
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

/// Prints the log lines of the server's threads until a termination signal arrives.
void WaitForTheEnd(const sigset_t& endSignals)
{
    // A tenth of a second. sigtimedwait returns -1 when this time runs out, which delivers the
    // waiting lines and starts another round; a signal returns its positive number and ends the
    // loop. The signals must be blocked beforehand, as main does.
    constexpr timespec round{.tv_nsec = 100'000'000};
    while (sigtimedwait(&endSignals, nullptr, &round) < 0)
        Log::DeliverWaiting();
}

}

int main(int count, char** texts)
{
    // Blocked before any thread starts, so that only the main thread receives the signals.
    sigset_t endSignals;
    sigemptyset(&endSignals);
    sigaddset(&endSignals, SIGTERM);
    sigaddset(&endSignals, SIGINT);
    pthread_sigmask(SIG_BLOCK, &endSignals, nullptr);

    std::optional<ProgramOptions> options = ReadOptions(count, texts);
    // Help that was asked for goes to the standard output with code 0; after an invalid command
    // line the same text goes to the error output with code 2.
    if (!options || options->WantsHelp)
    {
        (options ? std::cout : std::cerr) << Help(options.value_or(DefaultOptions()));
        return options ? 0 : 2;
    }
    try
    {
        AllowManyConnections();
        server::GameServer gameServer(*options);
        gameServer.Start();
        // Declared after the game server, so it is destroyed first, also when an exception leaves
        // the block.
        std::unique_ptr<TcpRoomServer> rooms = OpenRooms(*options);
        if (!options->Invitation.empty())
            Invite(*options, gameServer, rooms.get());
        WaitForTheEnd(endSignals);
        gameServer.Stop();
        // Prints what the threads have logged since the last round of WaitForTheEnd, including
        // lines written while the server stopped.
        Log::DeliverWaiting();
        Log::Info("The server has ended");
        return 0;
    }
    catch (const std::exception& failure)
    {
        std::cerr << failure.what() << '\n';
        return 1;
    }
}
