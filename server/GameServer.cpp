#include "server/GameServer.h"

#include <malloc.h>

#include "engine/base/Log.h"
#include "server/Desk.h"
#include "server/store/Upkeep.h"

using namespace engine;

namespace server
{

GameServer::GameServer(ServerOptions options) : m_options(std::move(options)) {}

GameServer::~GameServer() = default;

void GameServer::Start()
{
    // Fixes the mmap threshold, so that large bodies are returned to the system when freed. By default the allocator
    // raises it dynamically, and each thread's heap then stays at the peak of an upload flood.
    constexpr int largeBlock = 256 << 10;
    mallopt(M_MMAP_THRESHOLD, largeBlock);
    m_desk = std::make_unique<Desk>(m_options);
    Log::Info("The game server answers at " + Url());
}

void GameServer::Stop()
{
    m_desk.reset();
    CopyDatabase(m_options.Database);
}

std::string GameServer::PublicUrl() const { return m_desk->PublicUrl(); }

std::string GameServer::Url() const { return m_desk ? m_desk->Url() : ""; }

}
