#pragma once

#include "game/economy/bank/platform/StoreProduct.h"

namespace KV
{
/// A purchase at the platform store on its way through the game server's validation.
struct IapPayment
{
    enum class State
    {
        New,
        Sheduled,
        Verifying,
        Finishing,
        Done,
    };

    enum class ValidateState
    {
        Unknown,   // no verdict: the purchase stays pending at the store
        Approved,
        Declined,
    };

    StoreProduct product;   // with its receipt
    double created = 0;   // real seconds since the program's start
    State currentState = State::New;
    ValidateState validateState = ValidateState::Unknown;
    bool hasFailedBefore = false;   // a request for it got no answer

    bool isValidated() const { return validateState == ValidateState::Approved; }
};
}
