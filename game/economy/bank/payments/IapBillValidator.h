#pragma once

#include "engine/base/Action.h"
#include "engine/inject/Injected.h"
#include "engine/scene/Component.h"

namespace KV
{
class IapSheduler;
struct IapPayment;
struct StoreProduct;

/// Has the game server check and credit each purchase made at the platform store. It stands beside the bank.
class IapBillValidator final : public engine::Component
{
public:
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
};
}
