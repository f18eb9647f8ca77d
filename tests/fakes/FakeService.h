#pragma once

#include "game/core/bus/ISubscriber.h"
#include "game/core/bus/SenderBase.h"

/// What all stand-ins for services share: they write down the messages that reach them.
template<class Interface> class FakeService : public KV::SenderBase, public virtual Interface
{
public:
    void Reaction(KV::Message message, engine::Params& parameters) override { heard.emplace_back(message, parameters); }

    int Count(KV::Message message) const
    {
        return int(std::ranges::count(heard, message, [](const auto& entry) { return entry.first; }));
    }
    /// Of the last message of this kind; empty when none came.
    engine::Params Last(KV::Message message) const
    {
        engine::Params last;
        for (const auto& [kind, parameters] : heard)
            if (kind == message)
                last = parameters;
        return last;
    }

    std::vector<std::pair<KV::Message, engine::Params>> heard;

protected:
    /// For what no test has needed so far.
    [[noreturn]] static void Unused() { throw std::logic_error("the stand-in has no answer to this"); }
};

/// Hears what a service says.
class FakeListener final : public FakeService<KV::ISubscriber>
{
};
