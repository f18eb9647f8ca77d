/*
 * Records requests for pages and URLs in the order they are made, without opening anything, so a
 * test can compare the two lists.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/data/link/IWebPageManager.h"

namespace KV
{
/// Remembers what it would have opened.
class FakeWebPageManager final : public engine::Object, public virtual IWebPageManager
{
public:
    std::vector<Page> pages;
    std::vector<std::string> urls;

    // Leaves no trace in pages or urls.
    void OpenParticularClanWebPage(const KV::Clan& clan) override {}
    void OpenPage(Page page) override { pages.push_back(page); }
    void OpenClansWebPage() override {}
    void OpenURL(const std::string& url) override { urls.push_back(url); }
};
}
