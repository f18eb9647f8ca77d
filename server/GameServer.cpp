#include "server/GameServer.h"

#include <malloc.h>

#include "engine/base/Log.h"
#include "server/Desk.h"

using namespace engine;

namespace server
{

GameServer::GameServer(ServerOptions options) : m_options(std::move(options)) {}

GameServer::~GameServer() = default;

void GameServer::Start()
{
    // Returns large buffers to the system when they are freed. Otherwise each thread's heap stays at its peak size.
    mallopt(M_MMAP_THRESHOLD, 256 << 10);
    m_desk = std::make_unique<Desk>(m_options);
    Log::Info("The game server answers at " + Url());
}

void GameServer::Stop() { m_desk.reset(); }

std::string GameServer::PublicUrl() const { return m_desk->PublicUrl(); }

std::string GameServer::Url() const { return m_desk ? m_desk->Url() : ""; }

}
