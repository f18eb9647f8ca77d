/*
 * Turns one JSON entry into a member at construction and from then on only answers getters. There
 * are no setters, so newer data from the server calls for a new object.
 */
#pragma once

#include "game/interfaces/clans/IUIClanMember.h"

namespace engine
{
class Json;
}

namespace KV
{
/// A member of a clan, or a player who asks to join. An empty name and numbers of -1 are replaced with random ones.
class ClanMember final : public engine::Object, public virtual IUIClanMember
{
public:
    // Being explicit, it keeps a JSON value from silently turning into a member where one is
    // expected.
    explicit ClanMember(const engine::Json& entry);

    int ID() const override { return m_id; }
    std::string Name() const override { return m_name; }
    int Level() const override { return m_level; }
    int BattleRating() const override { return m_battleRating; }
    int BattleRatingPrev() const override { return m_battleRatingPrev; }
    int TotalScore() const override { return m_totalScore; }
    int TotalScorePrev() const override { return m_totalScorePrev; }
    engine::Ref<CurrencyValue> Prize() const override { return m_prize; }
    ClanRank Rank() const override { return m_rank; }
    // This list and the awards are returned by reference into the member, so they last only as
    // long as it does; copy them to keep them longer.
    const std::vector<engine::Ref<IUIMoneyTransfer>>& Contributions() const override { return m_contributions; }
    const std::vector<engine::Ref<IUIMoneyTransfer>>& ReceivedAwards() const override { return m_receivedAwards; }
    int Fee() const override { return m_fee; }
    std::string Country() const override { return m_country; }

private:
    int m_id = 0;
    std::string m_name;
    int m_level = 0;
    int m_battleRating = 0;
    int m_battleRatingPrev = 0;
    int m_totalScore = 0;
    int m_totalScorePrev = 0;
    engine::Ref<CurrencyValue> m_prize;
    // Starts as the enum's zero value, like the numbers around it, so no field is read
    // uninitialised.
    ClanRank m_rank = {};
    std::vector<engine::Ref<IUIMoneyTransfer>> m_contributions;
    std::vector<engine::Ref<IUIMoneyTransfer>> m_receivedAwards;
    int m_fee = 0;
    std::string m_country;
};
}
