/*
 * Turns a server list into leaderboard rows, each pairing a player's info with score, place and
 * prize. The place has to be settled before the prize, which is looked up by it. Name and ID are
 * then read from the player's info.
 */
#include "game/progression/rewards/Rating.h"

#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/base/text/Text.h"
#include "game/core/json/Extract.h"
#include "game/core/text/ShownName.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/chat/ChatUserType.h"
#include "game/interfaces/chat/IUIPlayerInfo.h"
#include "game/interfaces/chat/UIPlayerInfo.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/progression/ratings/IUIRating.h"
#include "game/interfaces/progression/ratings/RatingArea.h"
#include "game/interfaces/social/IFriendsManager.h"

using namespace engine;

namespace KV
{
std::vector<Ref<IUIRating>> Rating::GetList(const Prizes& awards, const Json& list, RatingArea area,
    const IProfile& profile, const Ref<IFriendsManager>& friends)
{
    constexpr int noClan = -1;
    std::vector<Ref<IUIRating>> rows;
    for (const Json& entry : list.Items())
    {
        if (!entry.IsObject())
        {
            Log::Error("[Rating] A row of a leaderboard is no object");
            continue;
        }
        Ref<Rating> row = New<Rating>();
        row->m_area = area;
        row->m_score = ExtractOrDefault(entry, "score", 0);
        row->m_expa = ExtractOrDefault(entry, "experience", 0);
        // The friends' list is numbered here by order of arrival, and the other areas use the
        // server's place. Counting finished rows rather than entries leaves no gap: if the second
        // of three entries is skipped, the third gets place 2.
        row->m_place = area == RatingArea::Friends ? int(rows.size()) + 1 : ExtractOrDefault(entry, "place", 0);
        if (row->m_score > 0)   // the server lists players without a score too, but pays them no prize
            row->m_award = awards.Get(row->m_place);
        // The same id is compared with the profile's to mark the player's own row, which
        // Ratings::Me later searches for.
        const int id = ExtractOrDefault(entry, "id", 0);
        row->m_player = New<UIPlayerInfo>(friends, id, ExtractOrDefault(entry, "nickName", ""), ChatUserType::Simple,
            profile.LevelCalculator().GetLevelFromExpa(row->m_expa), Lower(ExtractOrDefault(entry, "countryCode", "")),
            id == profile.ID(), "", "Empty", noClan);
        rows.push_back(row);
    }
    return rows;
}

int Rating::ID() const { return m_player->ID(); }

std::string Rating::Name() const { return ShownName(m_player->Name()); }
}
