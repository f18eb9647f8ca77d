#pragma once

#include "engine/base/objects/Action.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/ISubscriber.h"
#include "game/core/bus/SenderBase.h"
#include "game/economy/bank/payments/IapPayment.h"

namespace engine
{
class Json;
}

namespace KV
{
class IDataHandler;
class ILogger;

/// The queue of payments. It sends one receipt at a time to the game server, and repeats requests that fail.
class IapSheduler final : public NodeSenderBase, public virtual ISubscriber
{
public:
    enum class State
    {
        Idle,
        Busy,   // a request is out
    };

    /// Raised with the server's verdict, and also without one: when the first request has failed and when the payment
    /// is given up.
    engine::Action<const IapPayment&> onValidateFinishedEvent;

    State currentState() const { return m_payment ? State::Busy : State::Idle; }
    void sheduleToVerify(IapPayment payment) { m_queue.push_back(std::move(payment)); }

    void Reaction(Message message, engine::Params& parameters) override;
    void StepStart() override;
    void StepFrame() override;
    void StepDestroy() override;

private:
    void OnAnswer(bool success, const engine::Json& answer);
    IapPayment::ValidateState VerdictOf(int paymentStatus) const;

    std::deque<IapPayment> m_queue;
    std::optional<IapPayment> m_payment;   // whose request is out
    std::optional<double> m_lastRequestTime;

    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<ILogger> m_logger{"bank"};
};
}
