/*
 * Creates chat players from preset social data or from JSON, and tells whether they were active
 * lately. Social and Clan may be null, which users of a player have to check.
 */
#include "game/interfaces/chat/Player.h"

#include "engine/base/Format.h"
#include "game/core/json/JsonPrefs.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/GameData.h"

using namespace engine;

namespace Tavro::Models
{
Player::Player(KV::SocialPlatform platform, std::string uid) : Social(New<Models::Social>(platform, std::move(uid))) {}

Player::Player(
    KV::SocialPlatform platform, std::string uid, std::string firstName, std::string lastName, std::string avatarUrl)
    : Social(New<Models::Social>(
          platform, std::move(uid), std::move(firstName), std::move(lastName), std::move(avatarUrl)))
{
}

Ref<Player> Player::Create(const KV::JsonPrefs& json)
{
    Ref<Player> player = New<Player>();
    player->Id = json.ValueInt(PLAYERID_KEY, 0);
    player->NickName = json.ValueString(NICKNAME_KEY, "");
    player->Score = json.ValueInt(SCORE_KEY, 0);
    player->LastActivityTimestamp = json.ValueLong(LAST_ACTIVITY_TIMESTAMP_KEY, 0);
    player->IsVip = json.ValueBool(VIP_KEY, false);
    player->Social = Models::Social::Create(json);
    // Without a clan object the player's Clan stays null.
    if (const Json& clan = json.Value(CLAN_KEY); clan.IsObject())
        player->Clan = KV::Clan::Create(KV::JsonPrefs(clan));
    return player;
}

bool Player::IsOnline() const
{
    constexpr int64_t onlineSeconds = 300;
    // A timestamp of zero counts as offline. At time 1000 a last activity at 701 is 299 seconds
    // old and online, while 700 gives 300 and is offline. A timestamp ahead of the clock gives a
    // negative age and counts as online.
    return LastActivityTimestamp > 0 &&
        std::llround(KV::GameData::CorrectedCurrentTimeStamp()) - LastActivityTimestamp < onlineSeconds;
}

std::string Player::ToString() const
{
    return Format("[Player: Id={0}, NickName={1}, Score={2}, Social={3}, LastActivityTimestamp={4}, Vip={5}, Clan={6}]",
        Id, NickName, Score, Social ? Social->ToString() : "", LastActivityTimestamp, IsVip,
        Clan ? Clan->ToString() : "");
}
}
