#pragma once

#include <cstdint>
#include <deque>
#include <string>

namespace server
{

/// The keys in the addresses that the game opens in the browser. Others may see an address, so each works once, and
/// only for two minutes.
class PageTickets
{
public:
    struct Ticket
    {
        std::string Name;   // in the address
        std::string PageKey;   // of the player's session
        int64_t Issued = 0;
        bool IsUsed = false;
    };

    /// Returns the ticket's name.
    std::string Issue(std::string pageKey, int64_t now);
    /// Also finds a used one, but none that is over.
    Ticket* Find(const std::string& name, int64_t now);

private:
    std::deque<Ticket> m_tickets;
};

}
