/*
 * Takes purchase, tutorial, level and battle events for tracking and drops them. Nothing is
 * stored, sent or checked, so the calls may come in any order and with any values. The class lives
 * in this source file without a header, and ENGINE_CLASS names it to the engine.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/ads/IAppsFlyerImpl.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInAppsFlyer final : public StandIn<IAppsFlyerImpl>
{
public:
    void TrackVipPurchase(const std::string& productCode, const std::string& price) override {}
    void TrackGoldTankPurchase(const std::string& productID, const std::string& price) override {}
    void TrackSilverTankPurchase(const std::string& productID, const std::string& price) override {}
    void TrackPurchase(
        const std::string& productID, const std::string& isoCurrencyCode, const engine::Decimal& price) override
    {
    }
    void TrackPurchaseNotValidated(
        const std::string& productID, const std::string& isoCurrencyCode, const engine::Decimal& price) override
    {
    }
    // A failed purchase is dropped like the others: the reason is not logged, so nothing here
    // helps to trace it.
    void TrackPurchaseFailed(const std::string& productID, const std::string& reason,
        const std::string& isoCurrencyCode, const engine::Decimal& price) override
    {
    }
    void TrackBattleTutorStart(int playerID) override {}
    void TrackBattleTutorComplete(int playerID) override {}
    void TrackHangarTutorComplere(int playerID) override {}
    void TrackDailyBonus(int playerID) override {}
    void TrackLevelAchieved(int playerID, int level) override {}
    void TrackBattleComplete(int playerID, int battleAmount) override {}
    // The map is only borrowed, and nothing is copied from it.
    void TrackRichEvent(const std::string& name, const engine::OrderedMap<std::string, std::string>& values) override {}
};

ENGINE_CLASS(StandInAppsFlyer)
}
