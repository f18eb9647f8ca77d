#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
enum class ChatUserType : int;

/// The player behind a row of the chat, of a rating or of a clan.
class IUIPlayerInfo
{
public:
    virtual ~IUIPlayerInfo() = default;

    virtual int ID() const = 0;   // -1: a row with a date
    virtual std::string Name() const = 0;
    virtual ChatUserType Type() const = 0;
    virtual bool IsFriend() const = 0;
    virtual bool IsModerator() const = 0;
    virtual bool InBanList() const = 0;
    virtual int Chevron() const = 0;   // the player's level
    virtual bool IsOnline() const = 0;   // known of friends only
    virtual bool IsMe() const = 0;
    virtual std::string Country() const = 0;
    virtual void SetCountry(const std::string& country) = 0;
    virtual std::string ClanName() const = 0;
    virtual std::string ClanImage() const = 0;
    virtual int ClanID() const = 0;   // -1: none given
    virtual bool HasClan() const = 0;
};
}
