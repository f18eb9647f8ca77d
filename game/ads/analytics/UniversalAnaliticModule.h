/*
 * Declares a forwarder that takes purchases and levels through its Track methods and passes them
 * to injected analytics services; those references are the only state it declares.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/ads/IUniversalAnaliticModule.h"

namespace engine
{
class Decimal;
}

namespace KV
{
class IAppsFlyerImpl;
class IFireBase;
class ITapJoy;

/// Passes a business event on to each analytics service that is bound.
class UniversalAnaliticModule final : public NodeSenderBase, public virtual IUniversalAnaliticModule
{
public:
    void TrackVipPurchase(const std::string& productCode, const std::string& price) override;
    void TrackPurchase(
        const std::string& id, const std::string& isoCurrencyCode, const engine::Decimal& localizedPrice) override;
    void TrackLevelAchieved(int playerID, int level) override;
    void Reaction(Message, engine::Params&) override {}

private:
    // Optional bindings may be empty, so the Track methods test each one before they call it.
    engine::Injected<ITapJoy> m_tapjoy{engine::Optional};
    engine::Injected<IAppsFlyerImpl> m_appsFlyer{engine::Optional};
    engine::Injected<IFireBase> m_fireBase{engine::Optional};
};
}
