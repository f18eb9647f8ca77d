/*
 * Answers a renter with an idle copy, or passes on the outcome of making a new one.
 */
#include "game/fx/effects/AsyncEffectPool.h"

#include "game/fx/effects/PoolableEffect.h"

using namespace engine;

namespace KV
{
Pending<Ref<PoolableEffect>> AsyncEffectPool::Rent()
{
    return Pending<Ref<PoolableEffect>>([self = Ref<AsyncEffectPool>(*this)](Answer<Ref<PoolableEffect>> answer) {
        if (Ref<PoolableEffect> idle = self->RentIdle())
            return answer.Give(idle);
        // The new copy can be null when nothing was instantiated. It is passed on as it is, and
        // Effects::Start turns it into no effect.
        const auto creation = self->CreateInstance().Then(
            &*self, [answer](const Ref<PoolableEffect>& made) mutable { answer.Give(made); },
            [answer](const std::string& error) mutable { answer.Fail(error); });
        if (creation.IsDone())   // the registry refuses at once, without calling either handler
            answer.GiveNothing();
    });
}
}
