#include "engine/base/App.h"
#include "engine/inject/Binder.h"
#include "game/data/link/WebPageManager.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/Page.h"
#include "tests/game/data/LinkTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// A browser that writes down the address and opens nothing.
class WebPageTest : public LinkTest
{
protected:
    WebPageTest()
    {
        std::string seen = (folder / "seen").string();
        std::ofstream(folder / "xdg-open")
            << "#!/bin/sh\nprintf %s \"$1\" >'" + seen + ".part'\nmv '" + seen + ".part' '" + seen + "'\n";
        std::filesystem::permissions(folder / "xdg-open", std::filesystem::perms::owner_all);
        setenv("PATH", (folder.string() + ":" + m_path).c_str(), 1);
    }
    ~WebPageTest() override { setenv("PATH", m_path.c_str(), 1); }
    void Install(Binder& bind) override { bind.Contract<IWebPageManager>().To<WebPageManager>().AtOnce(); }

    std::string Seen()
    {
        RunUntil([&] { return std::filesystem::exists(folder / "seen"); });
        std::string address;
        std::getline(std::ifstream(folder / "seen"), address);
        std::filesystem::remove(folder / "seen");
        return address;
    }

private:
    std::string m_path = getenv("PATH");
};
}

TEST_F(WebPageTest, ThePlayerIsLoggedInOnTheSiteAndComesBackToAFreshProfile)
{
    Http::Manager::Instance().server = "http://den.example";
    Http::Manager::Instance().sessionToken = "sesame";
    Ref<IWebPageManager> pages = Services::Project().Get<IWebPageManager>();
    pages->OpenPage(Page::Statistics);
    EXPECT_EQ(Seen(), "http://den.example/public/profile/?token=sesame");
    pages->OpenClansWebPage();
    EXPECT_EQ(Seen(), "http://den.example/public/clan/search?token=sesame");
    pages->OpenParticularClanWebPage(*Clan::Create(*JsonPrefs::Parse(R"({"name": "Red Foxes"})")));
    EXPECT_EQ(Seen(), "http://den.example/public/clan/search/Red%20Foxes?token=sesame");
    pages->OpenURL("https://news.example/?token=sesame&page=2");
    EXPECT_EQ(Seen(), "https://news.example/?token=sesame&page=2");
    EXPECT_NE(log.find("https://news.example/?token=***&page=2"), std::string::npos);
    EXPECT_EQ(log.find("sesame"), std::string::npos);

    profile->inited = false;
    (*App::FocusGained)();
    EXPECT_EQ(profile->saves.size(), 0u);
    profile->inited = true;
    (*App::FocusGained)();
    EXPECT_EQ(profile->saves.size(), 1u);
}
