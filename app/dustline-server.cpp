#include <csignal>
#include <iostream>

#include "engine/base/Log.h"
#include "engine/roomservice/TcpRoomServer.h"
#include "server/GameServer.h"
#include "server/Settings.h"

using namespace engine;

namespace
{

constexpr const char* Usage = R"(Usage: dustline-server [options]
  --address ADDRESS       where to listen, 127.0.0.1
  --port PORT             5810; 0 takes any free one
  --content FOLDER        content
  --bundles FOLDER        packed bundles for clients to download
  --settings FILE         settings.json in the user's data folder
  --database FILE         server.db in the user's data folder
  --country CODE          country of all players, us
  --social-ids on|off     let accounts of social networks in; on while only this machine is served
  --ready                 new players go straight to their first battle
)";

std::filesystem::path DataFolder()
{
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    std::filesystem::path folder =
        data && *data ? std::filesystem::path(data) : std::filesystem::path(home ? home : ".") / ".local/share";
    return folder / "dustline";
}

int PortNumber(const std::string& text)
{
    size_t end = 0;
    int port = std::stoi(text, &end);
    if (end != text.size() || port < 0 || port > 65535)
        throw std::out_of_range(text);
    return port;
}

bool Switch(const std::string& text)
{
    if (text != "on" && text != "off")
        throw std::invalid_argument(text);
    return text == "on";
}

/// None when something is wrong with them.
std::optional<server::ServerOptions> ReadOptions(int count, char** texts)
try
{
    server::ServerOptions options{.Settings = DataFolder() / "settings.json", .Database = DataFolder() / "server.db"};
    const std::map<std::string, std::function<void(const std::string&)>> readers{
        {"--address", [&](const std::string& value) { options.Address = value; }},
        {"--port", [&](const std::string& value) { options.Port = PortNumber(value); }},
        {"--content", [&](const std::string& value) { options.Content = value; }},
        {"--bundles", [&](const std::string& value) { options.Bundles = value; }},
        {"--settings", [&](const std::string& value) { options.Settings = value; }},
        {"--database", [&](const std::string& value) { options.Database = value; }},
        {"--country", [&](const std::string& value) { options.Country = value; }},
        {"--social-ids", [&](const std::string& value) { options.SocialIds = Switch(value); }},
    };
    for (int i = 1; i < count; ++i)
    {
        std::string name = texts[i];
        auto reader = readers.find(name);
        if (name == "--ready")
            options.ReadyPlayers = true;
        else if (reader == readers.end() || i + 1 == count)
            return std::nullopt;
        else
            reader->second(texts[++i]);
    }
    return options;
}
catch (const std::logic_error&)   // thrown by what reads the values
{
    return std::nullopt;
}

/// Where players of several machines meet. Without it they can still play, each on its own.
std::unique_ptr<TcpRoomServer> OpenRooms(const std::filesystem::path& settingsFile)
{
    constexpr RoomLimits limits{.highestActor = 899};   // higher numbers are bots
    std::string address = server::ReadSettings(settingsFile)["rooms"]["address"].Text();
    try
    {
        return std::make_unique<TcpRoomServer>(address.empty() ? "127.0.0.1:5820" : address, limits);
    }
    catch (const std::exception& failure)
    {
        Log::Error(failure.what());
        return nullptr;
    }
}

/// Prints what the server's threads log until the system asks the program to end.
void WaitForTheEnd(const sigset_t& endSignals)
{
    constexpr timespec round{.tv_nsec = 100'000'000};
    while (sigtimedwait(&endSignals, nullptr, &round) < 0)
        Log::DeliverWaiting();
}

}

int main(int count, char** texts)
{
    // Blocked before any thread starts, so that only the main thread hears them.
    sigset_t endSignals;
    sigemptyset(&endSignals);
    sigaddset(&endSignals, SIGTERM);
    sigaddset(&endSignals, SIGINT);
    pthread_sigmask(SIG_BLOCK, &endSignals, nullptr);

    std::optional<server::ServerOptions> options = ReadOptions(count, texts);
    if (!options)
    {
        std::cerr << Usage;
        return 2;
    }
    try
    {
        server::GameServer gameServer(*options);
        gameServer.Start();
        std::unique_ptr<TcpRoomServer> rooms = OpenRooms(options->Settings);
        WaitForTheEnd(endSignals);
        gameServer.Stop();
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
