/*
 * Checks the web pages that the game opens in a browser. The client asks the server for an
 * address, the browser opens it and ends up at one that holds only the player's number, while a
 * cookie proves from then on who is there. Forms carry a key of their own besides. Every test has
 * two players on one server, and the browser can be logged in for several at once.
 */
#include "engine/base/text/Digest.h"
#include "server/Settings.h"
#include "tests/server/RawConnection.h"
#include "tests/server/ServerPlayerTest.h"
#include "tests/server/TestBrowser.h"

#include <regex>

using KV::DataKey;

namespace
{

constexpr const char* Feedback = "/public/profile/feedback";

/// Players whose web pages the game opens, and others who have seen an address.
class ServerPagesTest : public ServerPlayerTest
{
protected:
    ServerPagesTest()
    {
        // Has to be set before Enter(), which starts the server.
        options.ReadyPlayers = true;
        Enter();
        other = NewClient();
        other.Enter();
    }

    static bool IsRefused(const std::string& page) { return page.find("from within the game") != std::string::npos; }
    std::string Url() const { return gameServer->Url(); }

    TestClient other{"", ""};
    TestBrowser browser;
};

}

TEST_F(ServerPagesTest, AnAddressLetsOneBrowserInAndHoldsNoKeyAfterwards)
{
    const std::string address = client.PageAddress("/public/profile/");
    // A plain request neither gets in nor uses up the address: the browser is still let in with it
    // afterwards.
    EXPECT_FALSE(IsRefused(client.Get(address.substr(Url().size())).Body)) << "a program that previews links";
    EXPECT_NE(browser.Open(address).find("Player1"), std::string::npos);
    EXPECT_EQ(browser.Address(), Url() + "/public/profile/?player=1");
    EXPECT_NE(browser.Open(browser.Address()).find("Player1"), std::string::npos) << "loaded again";
    EXPECT_NE(browser.Open(address).find("Player1"), std::string::npos) << "back";

    TestBrowser thief;
    EXPECT_TRUE(IsRefused(thief.Open(address)));
    // The player's number alone opens nothing without the cookie, which only the first browser
    // has.
    EXPECT_TRUE(IsRefused(thief.Open(browser.Address())));
    // The token of the game's session is no key to the pages, neither as it is nor hashed.
    for (const std::string& key : {client.Token, engine::Sha512(client.Token), std::string()})
        EXPECT_TRUE(IsRefused(thief.Open(Url() + "/public/profile/?token=" + key))) << key;

    const std::string unused = client.PageAddress("/public/profile/");
    // Two minutes and a second: an address that nobody has opened is worthless by then.
    now += 121;
    EXPECT_TRUE(IsRefused(thief.Open(unused)));
}

TEST_F(ServerPagesTest, PlayersAndServersShareABrowser)
{
    server::ServerOptions second = options;
    // Settings and database of its own give the second server its own signing key and its own
    // player 1.
    second.Settings = folder / "second.json";
    second.Database = folder / "second.db";
    server::GameServer secondServer(second);
    secondServer.Start();
    TestClient namesake(secondServer.Url(), server::ReadSettings(second.Settings)["signingKey"].Text());
    namesake.Enter();   // player 1 there

    std::vector<std::string> pages;
    // All three log in before any form is sent. Cookies don't tell ports apart, so those of
    // servers on one host lie together in the browser, and a later login must not replace an
    // earlier one.
    for (TestClient* player : {&client, &other, &namesake})
    {
        browser.Open(player->PageAddress("/public/clan"));
        pages.push_back(browser.Address());
    }
    browser.Send(pages[1], "name=Second&slogan=&image=clan_1");
    browser.Send(pages[2], "name=Namesakes&slogan=&image=clan_1");
    // The browser was logged in for this player too, but no form was sent from his page.
    EXPECT_EQ(client.Profile()["ClanInfo"].Count(), 0u);
    EXPECT_EQ(other.Profile()["ClanInfo"]["name"].Text(), "Second");
    EXPECT_EQ(namesake.Profile()["ClanInfo"]["name"].Text(), "Namesakes");
}

TEST_F(ServerPagesTest, AFormActsOnlyForThePlayerToWhomItWasShown)
{
    browser.Open(client.PageAddress(Feedback));
    const std::string page = browser.Open(other.PageAddress(Feedback));
    std::smatch key;
    // An assertion, since the requests below need the key that is found here.
    ASSERT_TRUE(std::regex_search(page, key, std::regex("name=\"form\" value=\"(\\w+)\"")));
    // The browser is logged in for both players, so only the key, taken from player 2's page, can
    // give away that this form isn't player 1's.
    EXPECT_TRUE(IsRefused(browser.Post(Url() + Feedback, "text=hello&player=1&form=" + key[1].str())));
    EXPECT_TRUE(IsRefused(browser.Post(Url() + Feedback, "text=hello&player=2"))) << "another site's form";
    EXPECT_FALSE(IsRefused(browser.Post(Url() + Feedback, "text=hello&player=2&form=" + key[1].str())));
}

TEST_F(ServerPagesTest, TheCookieIsOutOfReachForScriptsAndOtherSites)
{
    for (const char* url : {"", "https://games.example.org"})
    {
        options.PublicUrl = url;
        Start();
        // The restarted server may listen on another port.
        client.Connect(Url());
        const std::string address = client.PageAddress("/public/clan");
        const std::string form = address.substr(address.find('?') + 1);
        // The cookie's attributes are in the header of the answer, so the request is written by
        // hand and sent to the local port, even when the public address is another.
        RawConnection connection(RawConnection::PortOf(Url()));
        connection.Send("POST /public/clan HTTP/1.1\r\nHost: x\r\nContent-Length: " + std::to_string(form.size()) +
            "\r\n\r\n" + form);
        const std::string answer = connection.Receive(10).value_or("");
        EXPECT_TRUE(answer.starts_with("HTTP/1.1 303")) << answer;
        EXPECT_NE(answer.find("; HttpOnly; SameSite=Strict"), std::string::npos) << answer;
        // Browsers return a Secure cookie over encrypted connections only, so it is expected just
        // when a public https address is set.
        EXPECT_EQ(answer.find("; Secure") != std::string::npos, *url != 0) << answer;
    }
}

TEST_F(ServerPagesTest, ANewPasswordClosesThePagesElsewhere)
{
    browser.Open(client.PageAddress(Feedback));
    EXPECT_EQ(Do(DataKey::Register, {{"email", "bob@example.org"}, {"password", "secret"}}), "Email EmailConfirmed");
    // Looks only after 11 seconds, so a short delay before the pages close would go unnoticed.
    now += 11;
    EXPECT_TRUE(IsRefused(browser.Open(browser.Address())));
}
