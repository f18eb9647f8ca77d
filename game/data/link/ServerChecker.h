#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/data/link/IUIServer.h"
#include "game/interfaces/multiplayer/ConnectionProtocol.h"
#include "game/interfaces/multiplayer/RegionCode.h"

namespace engine
{
class FieldList;
class Json;
class RoomClient;
}

namespace KV
{
/// One game server, with the region of the room service where its players meet.
class ServerChecker final : public engine::Object, public virtual IUIServer
{
public:
    static constexpr int unknownPing = 999;

    void Fields(engine::FieldList& fields);
    /// Reads region and protocol from the server's answer to the probe. The defaults are eu and UDP.
    void LoadPhotonSettings(const engine::Json& settings);
    /// Sets the room service's region whose ping this entry shows.
    void SetRegion(const engine::Ref<engine::RoomClient>& rooms, int region);
    int Region() const { return m_region; }   // index into RoomClient::Regions(), or -1

    std::string Name() const override { return m_name; }
    std::string ShortName() const override { return m_shortName; }
    const std::string& URL() const { return m_url; }   // without a slash at the end
    void SetURL(std::string url) { m_url = std::move(url); }
    KV::RegionCode RegionCode() const { return m_regionCode; }
    ConnectionProtocol Protocol() const { return m_protocol; }
    bool Active() const override { return m_region >= 0 && m_ping < unknownPing; }
    bool Debug() const override { return m_debug; }
    engine::Colour Color() const override { return m_color; }
    void SetColor(engine::Colour color) { m_color = color; }
    int Ping() const override { return m_region >= 0 ? std::min(m_ping, unknownPing) : unknownPing; }
    bool Current() const override { return m_current; }
    void SetCurrent(bool current) { m_current = current; }
    void UpdatePing() override;

private:
    std::string m_name = "Debug";
    std::string m_shortName = "EU";
    std::string m_url = "http://127.0.0.1:5810";
    KV::RegionCode m_regionCode = KV::RegionCode::none;
    ConnectionProtocol m_protocol = ConnectionProtocol::Tcp;
    bool m_debug = false;   // listed in development builds only

    engine::Ref<engine::RoomClient> m_rooms;
    int m_region = -1;
    int m_ping = unknownPing;
    bool m_current = false;
    engine::Colour m_color;
};
}
