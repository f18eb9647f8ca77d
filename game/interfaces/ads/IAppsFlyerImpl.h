/*
 * An interface with one call for each kind of tracked event: purchases, tutorials, the daily
 * bonus, levels and battles. TrackRichEvent takes a free name and values for the rest.
 */
#pragma once

#include "engine/base/OrderedMap.h"

namespace engine
{
class Decimal;
}

namespace KV
{
/// Tells the attribution service what a player does who came through an advertisement. It may not be there.
class IAppsFlyerImpl
{
public:
    virtual ~IAppsFlyerImpl() = default;

    // This and the two tank purchases take the price as a string, without a separate currency.
    virtual void TrackVipPurchase(const std::string& productCode, const std::string& price) = 0;
    virtual void TrackGoldTankPurchase(const std::string& productID, const std::string& price) = 0;
    virtual void TrackSilverTankPurchase(const std::string& productID, const std::string& price) = 0;
    // Here the price is a number, which means nothing without the ISO currency code beside it.
    virtual void TrackPurchase(
        const std::string& productID, const std::string& isoCurrencyCode, const engine::Decimal& price) = 0;
    virtual void TrackPurchaseNotValidated(
        const std::string& productID, const std::string& isoCurrencyCode, const engine::Decimal& price) = 0;
    // Takes the same data as TrackPurchase, plus the reason for the failure.
    virtual void TrackPurchaseFailed(const std::string& productID, const std::string& reason,
        const std::string& isoCurrencyCode, const engine::Decimal& price) = 0;
    virtual void TrackBattleTutorStart(int playerID) = 0;
    virtual void TrackBattleTutorComplete(int playerID) = 0;
    virtual void TrackHangarTutorComplere(int playerID) = 0;
    virtual void TrackDailyBonus(int playerID) = 0;
    virtual void TrackLevelAchieved(int playerID, int level) = 0;
    virtual void TrackBattleComplete(int playerID, int battleAmount) = 0;
    virtual void TrackRichEvent(
        const std::string& name, const engine::OrderedMap<std::string, std::string>& values) = 0;
};
}
