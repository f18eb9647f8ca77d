/*
 * Takes requests to open clan pages, other pages and URLs and ignores them, as each override is
 * empty.
 */
#pragma once

#include "game/interfaces/data/IWebPageManager.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInWebPageManager final : public StandIn<IWebPageManager>
{
public:
    void OpenParticularClanWebPage(const KV::Clan& clan) override {}
    void OpenPage(Page page) override {}
    void OpenClansWebPage() override {}
    void OpenURL(const std::string& url) override {}
};
}
