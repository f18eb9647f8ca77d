/*
 * Settles which game server the client plays on and announces its URL with ServerApproved. Begin
 * approves the remembered server, takes a lone one, or requests the pick window and starts one
 * Check per server. A Check that finds the server's room region also starts UpdatePings if it
 * isn't running yet, and the player's pick comes back through Reaction to Choose, which stops the
 * pings. m_serverId is an index into m_servers, so whatever reorders or shortens that list changes
 * its meaning.
 */
#include "game/data/link/ServerList.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/net/WebCall.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "engine/rooms/RoomClient.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/core/text/TextTools.h"
#include "game/data/link/ServerChecker.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/IAssetBundlesLoader.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELWindow.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ServerList)

void ServerList::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    // The fields work on plain ServerChecker values, so the entries are copied out and new objects
    // are made from them afterwards. A Server reference taken before this call no longer belongs
    // to the list.
    std::vector<ServerChecker> servers;
    for (const Server& server : m_servers)
        servers.push_back(*server);
    fields("servers", servers)("colors", m_colors);
    if (const std::string invited = App::Setting("server.address"); !invited.empty() && !servers.empty())
    {
        // The first entry lends its names and its debug flag; only its address is replaced.
        servers.erase(servers.begin() + 1, servers.end());   // an invitation names the one server to play on
        servers.front().SetURL(invited);
    }
    m_servers.clear();
    for (const ServerChecker& server : servers)
        m_servers.push_back(New<ServerChecker>(server));
}

// -1 matches no entry, so without a saved id Begin goes on to the choice.
void ServerList::StepCreate() { m_serverId = Prefs::Int("ServerId", -1); }

void ServerList::StepStart()
{
    // Events of this list go out to the UI and the bundle loader, while messages from the UI and
    // the options come in. The links have to stand before RefreshServers, because Begin may
    // approve a server as early as the next frame.
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_assetBundlesLoader.TheRef());
    m_ui->AddSubscriber(*this);
    m_options->AddSubscriber(*this);
    RefreshServers();
}

void ServerList::StepDestroy()
{
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
    if (m_options)
        m_options->RemoveSubscriber(*this);
}

void ServerList::Reaction(Message message, Params& parameters)
{
    // Picks, settings changes and probe results all arrive here. The PhotonSettings response is
    // the one that Check sends to this same object.
    if (message == Message::ServerPicked)
        Choose(PickByValue<int>(parameters));
    else if (message == Message::SettingsChanged &&
        PickByValue<GameSettingsParameter>(parameters) == GameSettingsParameter::Server)
    {
        Prefs::Set("ServerId", -1);   // the next start asks again
        Prefs::Save();
    }
    else if (message == Message::DataResponse && PickByValue<DataKey>(parameters) == DataKey::PhotonSettings)
        PickByValue<ServerChecker>(parameters)->LoadPhotonSettings(PickByValue<Json>(parameters));
}

ServerList::Server ServerList::Chosen() const
{
    // An id saved from a longer list counts as no choice: with three servers, both 3 and -1 give
    // nullptr.
    return m_serverId >= 0 && m_serverId < int(m_servers.size()) ? m_servers[m_serverId] : nullptr;
}

std::string ServerList::ServerName() const { return Chosen() ? Chosen()->Name() : "None"; }
std::string ServerList::ShortServerName() const { return Chosen() ? Chosen()->ShortName() : "00"; }
std::string ServerList::ServerURL() const { return Chosen() ? Chosen()->URL() : "None"; }

void ServerList::RefreshServers() { RunRoutine(Begin()); }

Routine ServerList::Begin()
{
    co_await NextFrame();
    // Removing entries shifts the indices, so it has to happen before Chosen looks up the saved
    // id, which Choose stored for the shortened list.
    if (!App::IsDevelopment())
        std::erase_if(m_servers, [](const Server& server) { return server->Debug(); });
    if (Server server = Chosen())
    {
        Approve(*server);
        co_return;
    }
    if (m_servers.size() == 1)
        co_return Choose(0);   // a single server is taken without asking

    Event(Message::LayoutRequest,
        {KELWindow::PickServer, std::vector<Ref<IUIServer>>(m_servers.begin(), m_servers.end())});
    // FindRegion searches this list, so no check may start before it has arrived.
    m_rooms->RequestRegions();
    while (m_rooms->Regions().empty())
        co_await Seconds(1);
    for (const Server& server : std::vector(m_servers))
        RunRoutine(Check(server));
}

/// Asks a server for its room region. A server that doesn't answer can still be picked.
Routine ServerList::Check(Server server)
{
    WebCall call = Send({.Method = "POST", .Url = server->URL() + "/options/photon"});
    co_await Until(call);
    if (!call.TransportError().empty())
    {
        const std::string headers = DebugString(call.AnswerHeaders().value_or(WebHeaders()), " ");
        Log::Warning(Format("Request to: '{0}'! Error: '{1}'; Status: '{2}'", server->URL(), call.TransportError(),
            headers.empty() ? "Empty headers" : headers));
        co_return;
    }

    Log::Info(Format("'{0}' server answer: '{1}'", server->URL(), call.Body()));
    // A body that isn't valid Json becomes an empty value and ends in the branch below, like an
    // answer without a region.
    Json settings = Json::Parse(call.Body()).value_or(Json());
    if (!settings.Find("region"))
    {
        Log::Error(
            Format("'{0}' => server answer does not contains photon settings! '{1}'", server->URL(), call.Body()));
        co_return;
    }
    // Reaction stores the region code in the server, and FindRegion reads it from there, so this
    // order matters.
    Tell(*this, Message::DataResponse, {DataKey::PhotonSettings, server, settings});
    FindRegion(*server);
    // The first server with a region starts the pings and later ones find them running. Without
    // the test of Chosen, an answer that arrives after the pick would start them again.
    if (server->Region() >= 0 && !m_pings.IsRunning() && !Chosen())
        m_pings = RunRoutine(UpdatePings());
}

void ServerList::FindRegion(ServerChecker& server)
{
    const std::vector<Region>& regions = m_rooms->Regions();
    auto found = std::ranges::find(regions, NameOf(server.RegionCode()), &Region::code);
    // A code that the room service doesn't list leaves the region at -1: the server then reports
    // unknownPing and isn't active.
    if (found != regions.end())
        server.SetRegion(m_rooms, int(found - regions.begin()));
}

/// Measures the servers' pings every three seconds, until Choose stops it.
Routine ServerList::UpdatePings()
{
    while (true)
    {
        // The pause comes before each round, and the pings are awaited one after another, so a
        // round takes three seconds plus the time of its pings.
        co_await Seconds(3);
        // The loop is suspended during each ping. The copy keeps its iterators and the servers
        // valid even if m_servers changes meanwhile.
        for (const Server& server : std::vector(m_servers))
        {
            if (server->Region() < 0)
                continue;
            Routine ping = m_rooms->PingRegion(server->Region());
            co_await ping;
            server->UpdatePing();
            server->SetColor(ColorOf(server->Ping()));
            Log::Warning(Format("Ping to '{0}' is '{1}'", server->RegionCode(), server->Ping()));
        }
    }
}

Colour ServerList::ColorOf(int ping) const
{
    // The limits are exclusive: with four colours, 199 gives the first, 200 the second and 400 the
    // last. With only two colours, everything from 200 upwards gets the second.
    constexpr int limits[] = {200, 300, 400};   // ms
    for (size_t i = 0; i < std::size(limits) && i < m_colors.size(); ++i)
        if (ping < limits[i])
            return m_colors[i];
    return m_colors.empty() ? Colour() : m_colors.back();
}

void ServerList::Choose(int id)
{
    // at() throws for an id outside the list, before anything is saved.
    Server server = m_servers.at(size_t(id));
    m_serverId = id;
    Prefs::Set("ServerId", id);
    Log::Info(Format("Set server! ID: {0}; URL: {1}", id, server->URL()));
    Prefs::Set("URL", server->URL());
    Prefs::Save();

    // The pings use the room client, so they end before it disconnects.
    StopRoutine(m_pings);
    m_rooms->Disconnect();
    Approve(*server);
}

void ServerList::Approve(ServerChecker& server)
{
    server.SetCurrent(true);
    Event(Message::ServerApproved, {server.URL()});
}
}
