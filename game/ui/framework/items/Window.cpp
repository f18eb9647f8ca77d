/*
 * Places a panel, switches it on or off and ties its subscriptions to its lifetime. StepStart
 * hides the window before it subscribes, and StepDestroy leaves the same list of senders that
 * Subscribe has joined.
 */
#include "game/ui/framework/items/Window.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "game/core/bus/StaticContainer.h"

using namespace engine;

namespace KV::UI
{
ENGINE_CLASS(Window)

void Window::Fields(FieldList& fields)
{
    ItemUI::Fields(fields);
    fields("staticSenders", m_staticSenders)("anchoredPosition", m_anchoredPosition);
}

void Window::StepStart()
{
    Show(false);
    Subscribe();
}

void Window::Subscribe()
{
    for (StaticType sender : m_staticSenders)
        StaticContainer::Listen(sender, *this);
}

void Window::StepDestroy()
{
    for (StaticType sender : m_staticSenders)
        StaticContainer::Leave(sender, *this);
}

void Window::Show(bool show)
{
    Init();
    // Set on each call, even when hiding, so a position given elsewhere lasts only until the next
    // Show.
    m_rectTransform->SetAnchoredPosition(m_anchoredPosition);
    Here().SetActive(show);
}
}
