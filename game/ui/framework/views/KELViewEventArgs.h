#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/ui/KELViewEvent.h"

namespace KV
{
class KELController;
class KELParams;
class KELView;
enum class KELItem : int;

/// Describes an event that a view has performed.
class KELViewEventArgs
{
public:
    KELViewEventArgs(KELController& controller, KELViewEvent viewEvent, KELParams& param);

    KELController& controller;
    KELViewEvent viewEvent;
    KELParams& param;
    float time;   // the hover duration in seconds

    KELView& Sender() const;
    int Index() const;   // the sender's view index
    /// The index as a member of the window's enumeration of buttons.
    template<class E> E IndexAs() const { return E(Index()); }
    KELItem Item() const;   // the sender's item type
    bool Simulated() const;   // raised by code rather than by the player
    bool Nested() const;   // the bag's second bool

    bool Click() const { return viewEvent == KELViewEvent::Click; }
    bool Open() const { return viewEvent == KELViewEvent::Open; }
    bool Close() const { return viewEvent == KELViewEvent::Close; }
    bool Activate() const { return viewEvent == KELViewEvent::Enable; }
    bool Deactivate() const { return viewEvent == KELViewEvent::Disable; }
    bool Select() const { return viewEvent == KELViewEvent::Select; }
    bool Deselect() const { return viewEvent == KELViewEvent::Deselect; }
};
}
