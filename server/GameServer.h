#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "server/http/HttpListener.h"

namespace server
{

class Desk;

struct ServerOptions
{
    std::string Address = "127.0.0.1";
    int Port = 5810;   // 0 takes any free one
    std::filesystem::path Content = "content";
    std::filesystem::path Bundles;   // packed ones, for clients to download
    std::filesystem::path Settings;   // shared with the client; made when it is missing
    std::filesystem::path Database;
    std::string Country = "us";
    bool ReadyPlayers = false;   // new players start with licence, name and tutorials done
    bool Deathmatch = false;   // offer only Deathmatch, in place of the modes in the options table
    std::optional<bool> SocialIds;   // accept social network logins; by default only on a local server
    std::optional<bool> TestReceipts;   // accept test store receipts, which anyone can forge; same default
    std::string PublicName = "127.0.0.1";   // the address of this machine, as clients know it
    std::string PublicUrl;   // where clients reach the server, if not at that name and its port
    std::string ProxyHeader;   // in which a proxy on this machine names its clients; empty without one
    HttpLimits Limits;
    std::function<double()> Clock;   // Unix seconds; defaults to the system clock
    std::function<double()> Elapsed;   // seconds since the machine's start, however the clock is set; same default
    std::string MachineRun;   // differs after each start of the machine; defaults to the kernel's name for it
    std::optional<uint32_t> Seed;   // for daily tasks and bots' names; random by default
};

/// The local game server: answers the client's requests and keeps the players.
/// It works on threads of its own and can run inside the client's process.
class GameServer
{
public:
    explicit GameServer(ServerOptions options);
    ~GameServer();

    /// Throws when files are missing or the address is taken.
    void Start();
    /// Also copies the database, for a start that finds it damaged.
    void Stop();
    std::string Url() const;   // empty while it isn't running
    std::string PublicUrl() const;   // where clients reach it; only while it is running

private:
    ServerOptions m_options;
    std::unique_ptr<Desk> m_desk;
};

}
