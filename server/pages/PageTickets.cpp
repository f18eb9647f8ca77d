/*
 * Keeps the issued tickets in memory, in order of issue, and finds them by name while they last.
 */
#include "server/pages/PageTickets.h"

#include "engine/base/text/Secret.h"

namespace server
{

std::string PageTickets::Issue(std::string pageKey, int64_t now)
{
    constexpr size_t mostTickets = 10'000;
    // The oldest is in front.
    if (m_tickets.size() >= mostTickets)
        m_tickets.pop_front();
    return m_tickets.emplace_back(engine::Secret(16), std::move(pageKey), now).Name;
}

PageTickets::Ticket* PageTickets::Find(const std::string& name, int64_t now)
{
    constexpr int64_t life = 120;   // seconds
    const auto ticket = std::ranges::find(m_tickets, name, &Ticket::Name);
    // Issued at 1000, a ticket is found from 1000 to 1119.
    const bool isValid = ticket != m_tickets.end() && ticket->Issued <= now && now < ticket->Issued + life;
    return isValid ? &*ticket : nullptr;
}

}
