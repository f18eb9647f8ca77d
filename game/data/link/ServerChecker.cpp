/*
 * Keeps one server's state: the configured names and address, the room protocol and region taken
 * from the server's answer, and the ping copied from the room client.
 */
#include "game/data/link/ServerChecker.h"

#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace KV
{
void ServerChecker::Fields(FieldList& fields)
{
    fields("Name", m_name)("ShortName", m_shortName)("URL", m_url);
    fields("RegionCode", m_regionCode)("Protocol", m_protocol)("Debug", m_debug);
}

void ServerChecker::LoadPhotonSettings(const Json& settings)
{
    m_regionCode = ExtractOrDefault(settings, "region", KV::RegionCode::eu);
    m_protocol = ExtractOrDefault(settings, "protocol", ConnectionProtocol::Udp);
}

void ServerChecker::SetRegion(const Ref<RoomClient>& rooms, int region)
{
    m_rooms = rooms;
    m_region = region;
}

void ServerChecker::UpdatePing()
{
    // m_rooms is set together with the region, so this test also keeps an unset reference from
    // being used.
    if (m_region >= 0)
        m_ping = m_rooms->Regions().at(size_t(m_region)).ping;
}
}
