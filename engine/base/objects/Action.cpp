/*
 * Keeps handlers in a shared vector. Change copies it first when a snapshot still holds it, and
 * Add and Remove edit what Change returns.
 */
#include "engine/base/objects/Action.h"

#include <algorithm>

namespace engine::detail
{
void HandlerList::Add(Handler handler) { Change().push_back(std::move(handler)); }

void HandlerList::Remove(const Object& owner, const void* method)
{
    if (!m_handlers)
        return;
    // Change has just dropped handlers with dead owners, so Lock below gives a Ref that can be
    // dereferenced; a null one would throw.
    auto& handlers = Change();
    for (auto handler = handlers.rbegin(); handler != handlers.rend(); ++handler)
        if (handler->method == method && &*handler->owner.Lock() == &owner)
        {
            // base() points one past the element, so the iterator is advanced first: for the last
            // handler, rbegin().base() is end().
            handlers.erase(std::next(handler).base());
            return;
        }
}

bool HandlerList::IsEmpty() const { return !m_handlers || std::ranges::none_of(*m_handlers, &Handler::IsWanted); }

/// Returns the list without ended handlers. A running delivery keeps the old one.
std::vector<HandlerList::Handler>& HandlerList::Change()
{
    if (!m_handlers)
        m_handlers = std::make_shared<std::vector<Handler>>();
    else if (m_handlers.use_count() > 1)
        m_handlers = std::make_shared<std::vector<Handler>>(*m_handlers);
    std::erase_if(*m_handlers, [](const Handler& handler) { return !handler.IsWanted(); });
    return *m_handlers;
}
}
