/*
 * Accepts reports of purchases and reached levels through the IUniversalAnaliticModule interface
 * and drops them: the overrides have empty bodies, so a call has no effect and stores nothing.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/ads/IUniversalAnaliticModule.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInUniversalAnaliticModule final : public StandIn<IUniversalAnaliticModule>
{
public:
    void TrackVipPurchase(const std::string& productCode, const std::string& price) override {}
    void TrackPurchase(
        const std::string& id, const std::string& isoCurrencyCode, const engine::Decimal& localizedPrice) override
    {
    }
    void TrackLevelAchieved(int playerID, int level) override {}
};

ENGINE_CLASS(StandInUniversalAnaliticModule)
}
