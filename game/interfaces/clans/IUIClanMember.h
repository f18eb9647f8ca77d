/*
 * Gives screens a read-only view of one clan member: identity, battle results, rank and money paid
 * in or received. IUIClan finds members by id or lists them.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class CurrencyValue;
class IUIMoneyTransfer;
enum class ClanRank : int;

class IUIClanMember
{
public:
    virtual ~IUIClanMember() = default;

    virtual int ID() const = 0;
    virtual std::string Name() const = 0;
    virtual int Level() const = 0;
    virtual int BattleRating() const = 0;
    virtual int BattleRatingPrev() const = 0;
    virtual int TotalScore() const = 0;
    virtual int TotalScorePrev() const = 0;
    virtual engine::Ref<CurrencyValue> Prize() const = 0;
    virtual ClanRank Rank() const = 0;
    // Returned by reference: copy the list if it must outlive the member.
    virtual const std::vector<engine::Ref<IUIMoneyTransfer>>& Contributions() const = 0;
    virtual const std::vector<engine::Ref<IUIMoneyTransfer>>& ReceivedAwards() const = 0;
    // IUIClan::Fees orders members by this value, highest first.
    virtual int Fee() const = 0;   // %
    virtual std::string Country() const = 0;
};
}
