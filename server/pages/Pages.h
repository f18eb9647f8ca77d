#pragma once

#include "game/interfaces/data/link/Error.h"
#include "server/http/HttpListener.h"
#include "server/http/PathTable.h"

namespace server
{

class Exchange;

/// The web pages that the game opens in the browser. A page handler processes the posted form, if any, and returns the
/// HTML.
class Pages : public PathTable<std::string (*)(Exchange&)>
{
public:
    using Writer = std::string (*)(Exchange&);

    Pages();

    /// Lets the browser in when the game has opened the address, else writes the page.
    static HttpAnswer Answer(Exchange& exchange, Writer writer);
    static HttpAnswer Refused(Exchange& exchange, Http::Error reason);
    static const char* TextOf(Http::Error reason);
};

// One function for each source of this folder that writes pages.
void AddClanPages(Pages& pages);
void AddProfilePages(Pages& pages);

}
