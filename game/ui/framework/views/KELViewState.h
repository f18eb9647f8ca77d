#pragma once

#include "game/interfaces/ui/KELViewEvent.h"

namespace KV
{
/// The current state of a view.
class KELViewState
{
public:
    KELViewState(bool opened, bool enabled, bool selected);
    KELViewState() : KELViewState(false, false, false) {}

    bool Opened() const { return Has(KELViewEvent::Open); }
    bool Enabled() const { return Has(KELViewEvent::Enable); }
    bool Selected() const { return Has(KELViewEvent::Select); }
    void SetOpened(bool opened);
    void SetEnabled(bool enabled);
    void SetSelected(bool selected);

    /// The events in effect: one of Open and Close, one of Select and Deselect, one of Enable and Disable.
    const std::vector<KELViewEvent>& States() const { return m_states; }
    bool Has(KELViewEvent event) const { return std::ranges::find(m_states, event) != m_states.end(); }

    bool animating = false;   // cyclic animations don't count
    bool hovered = false;
    bool pressed = false;
    bool holded = false;   // it has repeated since it was pressed
    bool dying = false;   // it performs nothing any more
    bool closing = false;   // until the animation has ended

private:
    void Set(bool on, KELViewEvent yes, KELViewEvent no);

    std::vector<KELViewEvent> m_states;
};
}
