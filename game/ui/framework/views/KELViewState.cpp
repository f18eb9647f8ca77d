/*
 * Keeps a view's three on-off states as a list of events, with one of each opposing pair.
 */
#include "game/ui/framework/views/KELViewState.h"

namespace KV
{
KELViewState::KELViewState(std::string id, bool opened, bool enabled, bool selected)
    : id(std::move(id)),
      m_states{KELViewEvent::Deselect, KELViewEvent::Close, KELViewEvent::Disable}
{
    SetOpened(opened);
    SetEnabled(enabled);
    SetSelected(selected);
}

void KELViewState::SetOpened(bool opened) { Set(opened, KELViewEvent::Open, KELViewEvent::Close); }
void KELViewState::SetEnabled(bool enabled) { Set(enabled, KELViewEvent::Enable, KELViewEvent::Disable); }
void KELViewState::SetSelected(bool selected) { Set(selected, KELViewEvent::Select, KELViewEvent::Deselect); }

// The new event goes to the end: opening the default Deselect, Close, Disable gives Deselect,
// Disable, Open. Setting the current value again keeps the order.
void KELViewState::Set(bool on, KELViewEvent yes, KELViewEvent no)
{
    if (Has(yes) == on)
        return;
    std::erase(m_states, on ? no : yes);
    m_states.push_back(on ? yes : no);
}
}
