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
    static constexpr const char* PLAYERID_KEY = "id";
    static constexpr const char* NICKNAME_KEY = "nickName";
    static constexpr const char* SCORE_KEY = "score";
    static constexpr const char* LAST_ACTIVITY_TIMESTAMP_KEY = "lastActiveTime";
    static constexpr const char* VIP_KEY = "isVip";
    static constexpr const char* CLAN_KEY = "clan";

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
