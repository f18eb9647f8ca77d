#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/link/IServerList.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class IAssetBundlesLoader;
class IOptions;
class IUI;
class ServerChecker;

/// Chooses the game server: the one of the last run, or the one that the player picks in a window that shows each
/// server's ping.
class ServerList final : public NodeSenderBase, public virtual IServerList
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;
    void Reaction(Message message, engine::Params& parameters) override;

    std::string ServerName() const override;
    std::string ShortServerName() const override;
    std::string ServerURL() const override;
    void RefreshServers();

private:
    using Server = engine::Ref<ServerChecker>;

    Server Chosen() const;
    engine::Routine Begin();
    engine::Routine Check(Server server);
    engine::Routine UpdatePings();
    void FindRegion(ServerChecker& server);
    void Choose(int id);
    void Approve(ServerChecker& server);
    engine::Colour ColorOf(int ping) const;

    std::vector<Server> m_servers;
    std::vector<engine::Colour> m_colors;   // for pings below 200, 300 and 400 ms; the last one for all others
    int m_serverId = -1;
    engine::Run m_pings;

    engine::Injected<IOptions> m_options;
    engine::Injected<IAssetBundlesLoader> m_assetBundlesLoader;
    engine::Injected<IUI> m_ui;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
