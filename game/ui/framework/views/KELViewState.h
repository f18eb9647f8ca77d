#pragma once

#include "game/interfaces/ui/KELViewEvent.h"

namespace KV
{
/// The current state of a view.
class KELViewState
{
public:
    KELViewState(std::string id, bool opened, bool enabled, bool selected);
    KELViewState() : KELViewState("", false, false, false) {}

    bool Opened() const { return Has(KELViewEvent::Open); }
    bool Enabled() const { return Has(KELViewEvent::Enable); }
    bool Selected() const { return Has(KELViewEvent::Select); }
    void SetOpened(bool opened);
    void SetEnabled(bool enabled);
    void SetSelected(bool selected);

    /// The events in effect: one of Open and Close, one of Select and Deselect, one of Enable and Disable.
    const std::vector<KELViewEvent>& States() const { return m_states; }
    bool Has(KELViewEvent event) const { return std::ranges::find(m_states, event) != m_states.end(); }

    std::string id;   // the view's ID when it was created
    bool animating = false;   // cyclic animations don't count
    bool hovered = false;
    bool pressed = false;
    bool holded = false;   // Hold has repeated during this press
    bool dying = false;   // it was killed and ignores all events
    bool closing = false;   // its Close animation hasn't ended yet

private:
    void Set(bool on, KELViewEvent yes, KELViewEvent no);

    std::vector<KELViewEvent> m_states;
};
}
