#pragma once

#include "engine/base/Global.h"
#include "game/core/bus/SenderBase.h"

#include <stdexcept>

namespace KV
{
/// Serves an interface that has no class yet: it hears everything and does nothing. Once there is one, the service's
/// template, or its row in the installer, names that class, and the stand-in is deleted.
template<class Interface> class StandIn : public NodeSenderBase, public virtual Interface
{
public:
    void Reaction(Message message, engine::Params& parameters) {}   // of subscribers

protected:
    /// What is handed out by reference and is empty.
    template<class T> static T& None()
    {
        static engine::Global<T> none;
        return *none;
    }
    /// For what an empty answer would lie about.
    [[noreturn]] static void Missing() { throw std::logic_error("nobody serves this yet"); }
};
}
