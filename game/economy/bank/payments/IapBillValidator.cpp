/*
 * Passes purchases from the store to the server check and reports the outcome. onPurchasedCallback
 * stamps a purchase with the time and queues it at the IapSheduler that StepCreate adds;
 * OnValidateFinished later turns the result into one of three events. StepCreate must have run
 * before the first purchase arrives.
 */
#include "game/economy/bank/payments/IapBillValidator.h"

#include "engine/base/Clock.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "game/core/log/ILogger.h"
#include "game/economy/bank/payments/IapPayment.h"
#include "game/economy/bank/payments/IapSheduler.h"
#include "game/economy/bank/platform/StoreProduct.h"
#include "game/interfaces/data/link/Manager.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(IapBillValidator)

void IapBillValidator::StepCreate()
{
    m_sheduler = Here().Add<IapSheduler>();
    m_sheduler->onValidateFinishedEvent.Add(Bind<&IapBillValidator::OnValidateFinished>(this));
}

void IapBillValidator::onPurchasedCallback(const StoreProduct& product)
{
    const IapPayment payment{product, Time().RealTime()};
    // An exception here, also one that comes out of a listener of the started event, ends as
    // undecided and not as declined.
    try
    {
        Http::Manager::ReportStats("Billing", "PaymentRecieved", {{"Item", product.id}, {"Receipt", product.receipt}});
        onPurchaseValidateStartedEvent(payment);
        m_logger->Verbose("HS: Start Sheduler Verify");
        m_sheduler->sheduleToVerify(payment);
    }
    catch (const std::exception& exception)
    {
        Http::Manager::ReportException("IapBillValidator.onPurchasedCallback", exception);
        onPurchaseUndecidedEvent(payment);
    }
}

// Can run twice for one payment: undecided after a first failed request, then again with the later
// result.
void IapBillValidator::OnValidateFinished(const IapPayment& payment)
{
    if (payment.isValidated())
        onPurchaseValidatedEvent(payment);
    else if (payment.validateState == IapPayment::ValidateState::Declined)
        onPurchaseDeclinedEvent(payment);
    else
        onPurchaseUndecidedEvent(payment);
}
}
