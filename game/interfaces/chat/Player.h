#pragma once

#include "game/interfaces/chat/Social.h"

namespace KV
{
class Clan;
}

namespace Tavro::Models
{
/// A player as the game server's answers describe him. Social networks make one of the player who logs in.
class Player final : public engine::Object
{
public:
    Player() = default;
    Player(KV::SocialPlatform platform, std::string uid);
    Player(KV::SocialPlatform platform, std::string uid, std::string firstName, std::string lastName,
        std::string avatarUrl);
    static engine::Ref<Player> Create(const KV::JsonPrefs& json);

    bool IsOnline() const;   // was active in the last 5 minutes
    std::string ToString() const;

    int Id = 0;
    std::string NickName;
    int Score = 0;
    int64_t LastActivityTimestamp = 0;   // Unix seconds; 0: never
    bool IsVip = false;
    engine::Ref<Models::Social> Social;   // none without a network
    engine::Ref<KV::Clan> Clan;
    std::string CountryCode;
};
}
