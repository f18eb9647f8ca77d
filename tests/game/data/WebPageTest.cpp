/*
 * Checks how the client opens pages of the game's site in a browser. For its own site the manager
 * first asks the server for a ticket in a signed exchange and puts that into the address, so the
 * session token never appears there. The test plays both ends: GiveTicket answers as the server,
 * and Seen reads what BrowserSpy caught. Opening a page also sets a mark that makes the next
 * return to the game save the profile.
 */
#include "engine/base/App.h"
#include "engine/scene/inject/Binder.h"
#include "game/data/link/WebPageManager.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/link/Page.h"
#include "tests/BrowserSpy.h"
#include "tests/game/data/LinkTest.h"
#include "tests/game/data/SignedAnswer.h"

using namespace engine;
using namespace KV;

namespace
{
class WebPageTest : public LinkTest
{
protected:
    void Install(Binder& bind) override { bind.Contract<IWebPageManager>().To<WebPageManager>().AtOnce(); }

    // Keeps the first address that the spy hands out. An empty text means that none came.
    std::string Seen()
    {
        std::optional<std::string> address;
        RunUntil([&] { return address || (address = m_browser.Take()); });
        return address.value_or("");
    }

    // Answers are numbered by request, so this must be called exactly once for each page that asks
    // for a ticket, in the order of opening.
    void GiveTicket(const std::string& ticket)
    {
        const std::string request = web.Take();
        EXPECT_TRUE(request.starts_with("POST /player/pageTicket ")) << request;
        const std::string body = R"({"status":1,"ticket":")" + ticket + "\"}";
        web.Answer(m_answers++, SignedAnswer(signingKey, request, body));
    }

    WebServer web;

private:
    BrowserSpy m_browser{folder};
    size_t m_answers = 0;
};
}

TEST_F(WebPageTest, ThePlayerIsLoggedInOnTheSiteAndComesBackToAFreshProfile)
{
    Http::Manager::Instance().server = web.url;
    Http::Manager::Instance().sessionToken = "sesame";
    Ref<IWebPageManager> pages = Services::Project().Get<IWebPageManager>();
    pages->OpenPage(Page::Statistics);
    GiveTicket("one");
    EXPECT_EQ(Seen(), web.url + "/public/profile/?token=one");
    pages->OpenClansWebPage();
    GiveTicket("two");
    EXPECT_EQ(Seen(), web.url + "/public/clan/search?token=two");
    pages->OpenParticularClanWebPage(*Clan::Create(*JsonPrefs::Parse(R"({"name": "Red Foxes"})")));
    GiveTicket("three");
    EXPECT_EQ(Seen(), web.url + "/public/clan/search/Red%20Foxes?token=three");
    // An address given in full is opened unchanged and asks for no ticket. Only its copy in the
    // log has the token's value replaced by asterisks.
    pages->OpenURL("https://news.example/?token=sesame&page=2");
    EXPECT_EQ(Seen(), "https://news.example/?token=sesame&page=2");
    EXPECT_NE(log.find("https://news.example/?token=***&page=2"), std::string::npos);
    // The ticket is searched for with its neighbours, as it stands in the JSON answer and in the
    // address, because a bare "one" could be part of an ordinary word.
    for (const char* secret : {"sesame", "one\"", "=one"})
        EXPECT_EQ(log.find(secret), std::string::npos) << secret;

    // While the profile is not initialised, a return to the game saves nothing and keeps the mark,
    // so that a later return can still do it.
    profile->inited = false;
    (*App::FocusGained)();
    EXPECT_EQ(profile->saves.size(), 0u);
    EXPECT_TRUE(pages.As<WebPageManager>()->IsSiteOpened());
    profile->inited = true;
    (*App::FocusGained)();
    EXPECT_EQ(profile->saves.size(), 1u);
    EXPECT_FALSE(pages.As<WebPageManager>()->IsSiteOpened());
}

TEST_F(WebPageTest, OnlyALoopbackAddressMeansThatTheGarageCantBeReachedFromElsewhere)
{
    // The names that begin with "127." are ordinary host names, so comparing the beginning of the
    // address would not be enough.
    for (const auto& [address, isHere] : {std::pair("http://127.0.0.1:5810", true), {"http://localhost:5810", true},
             {"http://192.0.2.7:5810", false}, {"https://127.example.org", false}, {"http://127.example.org", false}})
    {
        Http::Manager::Instance().server = address;
        EXPECT_EQ(Http::Manager::IsServerOnThisComputer(), isHere) << address;
    }
}
