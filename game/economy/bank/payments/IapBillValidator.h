#pragma once

#include "engine/base/objects/Action.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/interfaces/data/DataKey.h"

namespace KV
{
class ILogger;
class IapSheduler;
struct IapPayment;
struct StoreProduct;

/// Has the game server check and credit each purchase made at the platform store. It stands beside the bank.
class IapBillValidator final : public engine::Component
{
public:
    static constexpr const char* platform = "android";
    static constexpr KV::DataKey DataKey = KV::DataKey::BuyProductForCashAndroid;
    static constexpr double pauseBetweenRequests = 5;   // s
    static constexpr double validationTimeout = 3600;   // s
    // Names of the billing protocol that no request carries at present
    static constexpr const char* userDataPrefix = "iap_";
    static constexpr const char* signatureHeader = "x-bill-signature";
    static constexpr const char* version = "0.1";

    engine::Action<const IapPayment&> onPurchaseValidateStartedEvent;
    engine::Action<const IapPayment&> onPurchaseValidatedEvent;
    engine::Action<const IapPayment&> onPurchaseDeclinedEvent;
    /// The server gave no verdict. The purchase stays pending, and is checked again later or at the next start.
    engine::Action<const IapPayment&> onPurchaseUndecidedEvent;

    void onPurchasedCallback(const StoreProduct& product);

    void StepCreate() override;

private:
    void OnValidateFinished(const IapPayment& payment);

    engine::Ref<IapSheduler> m_sheduler;
    engine::Injected<ILogger> m_logger{"bank"};
};
}
