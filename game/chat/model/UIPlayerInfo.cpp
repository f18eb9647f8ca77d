/*
 * Answers whether this player is a friend or online by asking the friends manager, false without
 * one.
 */
#include "game/interfaces/chat/UIPlayerInfo.h"

#include "game/interfaces/social/IFriendsManager.h"

using namespace engine;

namespace KV
{
bool UIPlayerInfo::IsFriend() const { return m_friendsManager && m_friendsManager->CheckOnFriendShip(m_id); }

bool UIPlayerInfo::IsOnline() const { return m_friendsManager && m_friendsManager->CheckOnOnline(m_id); }
}
