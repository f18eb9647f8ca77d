#pragma once

#include "engine/base/Global.h"
#include "game/core/bus/SenderBase.h"

namespace KV
{
/// For what the sandbox doesn't support.
[[noreturn]] inline void NotImplemented() { throw std::logic_error("The method or operation is not implemented."); }

/// The base of the sandbox's services that replace one of the game's. Its bus receiver is not implemented.
template<class Interface> class Substitute : public NodeSenderBase, public virtual Interface
{
public:
    void Reaction(Message message, engine::Params& parameters) override { NotImplemented(); }

protected:
    /// An empty value that can be handed out by reference.
    template<class T> static T& Empty()
    {
        static engine::Global<T> empty;
        return *empty;
    }
};
}
