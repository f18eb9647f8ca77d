#pragma once

namespace KV
{
class Clan;
enum class Page : int;

/// Opens the game's web site in the browser. The player is logged in there.
class IWebPageManager
{
public:
    virtual ~IWebPageManager() = default;

    virtual void OpenParticularClanWebPage(const KV::Clan& clan) = 0;
    virtual void OpenPage(Page page) = 0;
    virtual void OpenClansWebPage() = 0;
    virtual void OpenURL(const std::string& url) = 0;
};
}
