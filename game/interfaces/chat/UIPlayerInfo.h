/*
 * Keeps a snapshot of a player's details taken at construction and answers most getters straight
 * from it. IsFriend and IsOnline are the exceptions, for which the friends manager is held. Of the
 * stored details only the country can change later.
 */
#pragma once

#include "game/interfaces/chat/ChatUserType.h"
#include "game/interfaces/chat/IUIPlayerInfo.h"

namespace KV
{
class IFriendsManager;

/// The player behind a row. Friendship and presence are asked for anew each time.
class UIPlayerInfo final : public engine::Object, public virtual IUIPlayerInfo
{
public:
    // Name, level and clan name are neighbours of other texts and numbers of the same type, so a
    // swapped pair of arguments would still compile. The level is what Chevron() returns.
    UIPlayerInfo(engine::Ref<IFriendsManager> friendsManager, int id, std::string name, ChatUserType type, int level,
        std::string country, bool isMe, std::string clanName, std::string clanImage, int clanId)
        : m_friendsManager(std::move(friendsManager)),
          m_id(id),
          m_name(std::move(name)),
          m_type(type),
          m_chevron(level),
          m_isMe(isMe),
          m_country(std::move(country)),
          m_clanName(std::move(clanName)),
          m_clanImage(std::move(clanImage)),
          m_clanId(clanId)
    {
    }

    int ID() const override { return m_id; }
    std::string Name() const override { return m_name; }
    ChatUserType Type() const override { return m_type; }
    bool IsFriend() const override;
    // This and InBanList are constant here and do not depend on the user type, so a row of type
    // Moderator still answers false.
    bool IsModerator() const override { return false; }
    bool InBanList() const override { return false; }
    int Chevron() const override { return m_chevron; }
    bool IsOnline() const override;
    bool IsMe() const override { return m_isMe; }
    std::string Country() const override { return m_country; }
    void SetCountry(const std::string& country) override { m_country = country; }
    std::string ClanName() const override { return m_clanName; }
    std::string ClanImage() const override { return m_clanImage; }
    int ClanID() const override { return m_clanId; }
    // Decided by the name and not by the id: a clan id of 7 with an empty name counts as no clan.
    bool HasClan() const override { return !m_clanName.empty(); }

private:
    engine::Ref<IFriendsManager> m_friendsManager;   // none for a row with a date
    int m_id;
    std::string m_name;
    ChatUserType m_type;
    int m_chevron;
    bool m_isMe;
    std::string m_country;
    std::string m_clanName;
    std::string m_clanImage;
    int m_clanId;
};
}
