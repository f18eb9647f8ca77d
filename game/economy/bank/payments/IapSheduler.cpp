/*
 * Works off a queue of payments with one server request at a time. StepFrame takes the oldest
 * payment, keeps it in m_payment and sends its receipt; Reaction picks out the response, and
 * OnAnswer raises onValidateFinishedEvent or queues the payment again. m_payment is both the
 * payment in question and the busy flag, so nothing more is sent until it is empty.
 */
#include "game/economy/bank/payments/IapSheduler.h"

#include "engine/base/Clock.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "engine/base/text/Json.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/economy/bank/payments/IapBillValidator.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/link/IDataHandler.h"

using namespace engine;

namespace KV
{
void IapSheduler::StepStart()
{
    AddSubscriber(m_dataHandler.TheRef());
    m_dataHandler->AddSubscriber(*this);
}

void IapSheduler::StepDestroy()
{
    if (m_dataHandler)
        m_dataHandler->RemoveSubscriber(*this);
}

void IapSheduler::StepFrame()
{
    if (currentState() == State::Busy || m_queue.empty())
        return;
    const double now = Time().RealTime();
    if (m_lastRequestTime && now - *m_lastRequestTime < IapBillValidator::pauseBetweenRequests)
        return;
    m_logger->Verbose("IapSheduler: m_queue.Count > 0");
    // An expired payment uses up a turn too, since the time is set before its age is checked.
    // After a turn at 20 s the next one comes no earlier than 25 s.
    m_lastRequestTime = now;
    IapPayment payment = std::move(m_queue.front());
    m_queue.pop_front();
    // Age counts from the purchase and not from the last try: a payment created at 100 s is given
    // up at its first turn after 3700 s.
    if (now - payment.created > IapBillValidator::validationTimeout)
    {
        m_logger->Log("Validation of payment {0} expired!", payment.product.id);
        return onValidateFinishedEvent(payment);
    }
    // Set before the event goes out, as Reaction drops responses while m_payment is empty.
    m_payment = payment;
    const OrderedMap<std::string, std::string> form{{"itemId", payment.product.storeSpecificId},
        {"itemName", payment.product.localizedTitle}, {"receipt", payment.product.receipt}};
    Event(Message::DataRequest, {DataType::Server, IapBillValidator::DataKey, form});
}

void IapSheduler::Reaction(Message message, Params& parameters)
{
    static const std::set purchaseKeys{DataKey::BuyProductForCashAndroid, DataKey::BuyProductForCashApple,
        DataKey::BuyProductForCashWinStor, DataKey::BuyProductForCashAmazon, DataKey::BuyProductForCashFacebook,
        DataKey::BuyProductForCashFake};
    if (m_payment && message == Message::DataResponse && PickByValue<DataType>(parameters) == DataType::Server &&
        purchaseKeys.contains(PickByValue<DataKey>(parameters)))
        OnAnswer(PickByValue<bool>(parameters), PickByValue<Json>(parameters));
}

void IapSheduler::OnAnswer(bool success, const Json& answer)
{
    IapPayment payment = *std::exchange(m_payment, std::nullopt);
    if (!success)
    {
        m_logger->Warning("HS: Сервак не позволил купить!");
        m_logger->Verbose("HS: IapSheduler: requestFailed");
        // Only the first failure is reported. The payment then goes to the back of the queue with
        // its created time kept, so repeats end with an answer or with the timeout.
        if (!std::exchange(payment.hasFailedBefore, true))
            onValidateFinishedEvent(payment);
        return sheduleToVerify(std::move(payment));
    }
    // An answer without "payment" leaves the state as it was and still ends the check; only failed
    // requests are repeated.
    if (answer.Find("payment"))
    {
        m_logger->Verbose("HS: IapSheduler objParameters.ContainsKey(payment): true");
        payment.validateState = VerdictOf(ExtractOrDefault(answer, "payment", -1));
        m_logger->Verbose("HS: BuyConsumablesByResponse: {0}", success);
    }
    else
        m_logger->Verbose("HS: IapSheduler intParameters.ContainsKey(payment): false");
    onValidateFinishedEvent(payment);
}

// 1 approves and 0 declines; any other number, such as the default -1, gives no verdict.
IapPayment::ValidateState IapSheduler::VerdictOf(int paymentStatus) const
{
    m_logger->Verbose("HS: IapSheduler paymentStatus: {0}", paymentStatus);
    if (paymentStatus == 1)
    {
        m_logger->Log("HS: InApp purchase successfully validated!");
        return IapPayment::ValidateState::Approved;
    }
    if (paymentStatus == 0)
    {
        m_logger->Warning("HS: Check bill result false!");
        return IapPayment::ValidateState::Declined;
    }
    return IapPayment::ValidateState::Unknown;
}
}
