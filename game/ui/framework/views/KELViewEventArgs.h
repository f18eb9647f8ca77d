#pragma once

#include "engine/base/Object.h"

namespace KV
{
class KELController;
class KELParams;
class KELView;
enum class KELItem : int;
enum class KELViewEvent : int;

/// Describes an event that a view has performed.
class KELViewEventArgs
{
public:
    KELViewEventArgs(KELController& controller, KELViewEvent viewEvent, KELParams& param);

    KELController& controller;
    KELViewEvent viewEvent;
    KELParams& param;
    float time;   // seconds that the pointer has been over it

    KELView& Sender() const;
    int Index() const;   // of the sender in its list
    /// The index as a member of the window's enumeration of buttons.
    template<class E> E IndexAs() const { return E(Index()); }
    KELItem Item() const;   // the sender's kind
    bool Simulated() const;   // by code, not by the player
};
}
