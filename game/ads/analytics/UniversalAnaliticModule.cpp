/*
 * Hands business events on to the bound analytics services, one guarded call after another. A
 * service that isn't bound is skipped, and the others still get the event. Nothing is stored or
 * queued here.
 */
#include "game/ads/analytics/UniversalAnaliticModule.h"

#include "engine/base/maths/Decimal.h"
#include "engine/base/objects/Creatable.h"
#include "game/interfaces/ads/IAppsFlyerImpl.h"
#include "game/interfaces/ads/IFireBase.h"
#include "game/interfaces/ads/ITapJoy.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(UniversalAnaliticModule)

void UniversalAnaliticModule::TrackVipPurchase(const std::string& productCode, const std::string& price)
{
    if (m_appsFlyer)
        m_appsFlyer->TrackVipPurchase(productCode, price);
}

// AppsFlyer takes the Decimal as it is, while TapJoy takes a double, so the price is converted for
// TapJoy alone.
void UniversalAnaliticModule::TrackPurchase(
    const std::string& id, const std::string& isoCurrencyCode, const Decimal& localizedPrice)
{
    if (m_appsFlyer)
        m_appsFlyer->TrackPurchase(id, isoCurrencyCode, localizedPrice);
    if (m_tapjoy)
        m_tapjoy->TrackPurchase(id, isoCurrencyCode, localizedPrice.ToDouble(), "");
}

void UniversalAnaliticModule::TrackLevelAchieved(int playerID, int level)
{
    if (m_appsFlyer)
        m_appsFlyer->TrackLevelAchieved(playerID, level);
    if (m_tapjoy)
        m_tapjoy->TrackLevelAchieved(playerID, level);
    if (m_fireBase)
        m_fireBase->TrackLevelAchieved(playerID, level);
}
}
