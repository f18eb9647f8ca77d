/*
 * Opens pages of the server or other URLs in answer to the game's calls and notes that the player
 * has left for them. Each opening sets m_isSiteOpened; the next gain of focus clears it and saves
 * the profile.
 */
#include "game/data/link/WebPageManager.h"

#include "engine/base/App.h"
#include "engine/net/WebCall.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Page.h"

using namespace engine;

namespace KV
{
namespace
{
std::string PathOf(Page page)
{
    static const std::map<Page, const char*> paths = {
        {Page::ClanInfo, "/public/clan"},
        {Page::ClanSearch, "/public/clan/search"},
        {Page::Statistics, Http::Manager::ROUTE_PROFILE},
        {Page::Shop, "/public/profile/shop"},
        {Page::ClanContribution, "/public/profile/contribution"},
        {Page::Support, "/public/profile/feedback"},
    };
    // at() throws for a page without a path, so a new Page needs an entry above.
    return paths.at(page);
}
}

void WebPageManager::StepCreate() { App::FocusGained->Add(Bind<&WebPageManager::OnFocusGained>(this)); }
void WebPageManager::StepDestroy() { App::FocusGained->Remove(Bind<&WebPageManager::OnFocusGained>(this)); }

void WebPageManager::OnFocusGained()
{
    // Until the profile is initialised there is nothing to save, and the flag stays as it is.
    if (!m_profile->Inited())
        return;
    m_isSiteOpened = false;
    m_profile->SaveToServer();
}

void WebPageManager::OpenPath(const std::string& path)
{
    m_isSiteOpened = true;
    Http::Manager::OpenURL(path);
}

void WebPageManager::OpenPage(Page page) { OpenPath(PathOf(page)); }
void WebPageManager::OpenClansWebPage() { OpenPage(m_profile->Clan() ? Page::ClanInfo : Page::ClanSearch); }
void WebPageManager::OpenURL(const std::string& url)
{
    m_isSiteOpened = true;
    Http::Manager::OpenDirectURL(url);
}

void WebPageManager::OpenParticularClanWebPage(const KV::Clan& clan)
{
    // The name becomes part of the path, so a slash or a space in it must not be read as syntax.
    OpenPath(PathOf(Page::ClanSearch) + "/" + EscapeUrl(clan.Name()));
}
}
