/*
 * Entering the lobby first tells the listeners and then asks the game manager to connect; SetPing
 * publishes the round trip as a player property.
 */
#include "game/devtools/substitutes/TDDBattleConnectManager.h"

#include "engine/rooms/RoomClient.h"
#include "game/interfaces/battle/IGameManager.h"

using namespace engine;

namespace KV
{
void TDDBattleConnectManager::OnLobbyEntered()
{
    (*JoinedLobbyEvent)();
    m_gameManager->ConnectToPhoton();
}

void TDDBattleConnectManager::SetPing() { m_rooms->Me().properties.Set("ping", m_rooms->RoundTrip()); }
}
