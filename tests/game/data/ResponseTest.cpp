/*
 * Checks how a request to the game server is written and signed, and what becomes of the answer,
 * with a test web server in the game server's place. Ask posts a form and keeps the raw request in
 * asked. SignatureOf builds the reply's signature from that text, so Answer has to follow the Ask
 * it replies to. The callbacks copy the response and count successes and failures, and Answer runs
 * until their sum equals the number of answers given. Tests that call web.Answer directly bypass
 * that count and don't use the helper afterwards.
 */
#include "engine/base/App.h"
#include "engine/resources/Prefs.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/GameData.h"
#include "tests/engine/net/WebServer.h"
#include "tests/game/data/LinkTest.h"

using namespace engine;
using namespace KV;
using Http::Error;
using Http::Manager;
using Http::Response;

namespace
{
// Gives the text after the first before and up to the next after, or an empty string if before is
// absent. The search for after starts at the beginning of before, so after must not occur inside
// before.
std::string Between(const std::string& text, std::string_view before, std::string_view after)
{
    size_t begin = text.find(before);
    return begin == std::string::npos
        ? ""
        : text.substr(begin + before.size(), text.find(after, begin) - begin - before.size());
}

/// A game server whose answers the test writes.
class ResponseTest : public LinkTest
{
protected:
    void SetUp() override
    {
        LinkTest::SetUp();
        // Requests have to go to the test server, so its address is set before a test can call
        // Ask.
        Manager::Instance().server = web.url;
    }

    void Ask(WebFields form = {})
    {
        Ref<Http::Request> request = Manager::Instance().CreateRequest("/ask");
        request->Form = std::move(form);
        Manager::StartAsyncRequest(
            request,
            [this](Response& answer) {
                // Both callbacks store the answer in the same field; the two counters tell which
                // of them ran, and whether one ran twice.
                response = answer;
                ++successes;
            },
            [this](Response& answer) {
                response = answer;
                ++failures;
            });
        // Without a signing key no request reaches the server, so there is nothing to take and
        // asked keeps its old text.
        if (!signingKey.empty())
            asked = web.Take();
    }
    std::string SignatureOf(const std::string& body) const
    {
        // The hash covers the signature of the request as well as the body, so a reply signed for
        // one request doesn't fit another.
        return Manager::ComputeHash(signingKey + Between(asked, "X-SIGNATURE: ", "\r\n") + body);
    }
    void Answer(const std::string& body, const std::string& signature, const std::string& status = "200 OK")
    {
        // An empty signature leaves the header out altogether, which is a different case from a
        // wrong signature.
        std::string header = signature.empty() ? "" : "x-signature: " + signature + "\r\n";
        // The number of answers given so far is also the index of the next one: the first goes out
        // as 0, and the wait below then expects one callback.
        web.Answer(answers++,
            "HTTP/1.1 " + status + "\r\n" + header + "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
                body);
        RunUntil([this] { return successes + failures == int(answers); });
    }
    void Answer(const std::string& body) { Answer(body, SignatureOf(body)); }

    WebServer web;
    // The last posted request as raw text, headers and body.
    std::string asked;
    size_t answers = 0;
    int successes = 0;
    int failures = 0;
    Ref<Response> response;
};
}

TEST_F(ResponseTest, SignsTheFormAndAppliesTheAnswerBeforeTheCallerSeesIt)
{
    profile->appGUID = "guid";
    social->service->authParams.Set("vkontakte", "77");
    Manager::Instance().sessionToken = "secret of the session";
    Ask({{"name", "Вася & Co"}, {"device", "mine"}, {"password", "open, sesame"}});

    std::string body = asked.substr(asked.find("\r\n\r\n") + 4);
    // The caller's fields come first, in their order, and the common ones follow. The caller's
    // device=mine doesn't replace the common device=guid; both are sent. Spaces become %20, not a
    // plus sign.
    EXPECT_EQ(body,
        "name=%D0%92%D0%B0%D1%81%D1%8F%20%26%20Co&device=mine&password=open%2C%20sesame&application=dustline&"
        "version=1.0.0&device=guid&nickName=Fox&vkontakte=77&platform=linux&token=secret%20of%20the%20session&"
        "requestNum=1");
    // A request is signed over the key and the encoded body, exactly as posted.
    EXPECT_EQ(Between(asked, "X-SIGNATURE: ", "\r\n"), Manager::ComputeHash(signingKey + body));

    // The status is a string here and a number in the later answers; both count as success. The
    // escaped quotes in the token check that it is unescaped before it is stored.
    Answer(
        R"({"status":"1","device":"new guid","token":"next, \"secret\"","profileChanges":{"Gold":5},"a":{"b":[7]}})");
    EXPECT_EQ(successes, 1);
    EXPECT_EQ(response->Prefs->ValueInt("a/b/0", 0), 7);
    EXPECT_EQ(profile->appGUID, "new guid");
    EXPECT_EQ(Manager::Instance().sessionToken, "next, \"secret\"");
    ASSERT_EQ(profile->changes.size(), 1u);
    EXPECT_EQ(profile->changes[0]["Gold"].Int(), 5);

    Ask();
    EXPECT_TRUE(asked.ends_with("&requestNum=2"));
    // A list in place of the object of changes is logged, but the request still succeeds.
    Answer(R"({"status":1,"profileChanges":[]})");
    EXPECT_EQ(successes, 2);
    EXPECT_NE(log.find("Can't read profile changes from server answer"), std::string::npos);

    // Even a profile that fails to take the changes doesn't turn the answer into a failure.
    profile->failsToChange = true;
    Expect("the profile fails");
    Ask();
    Answer(R"({"status":1,"profileChanges":{}})");
    EXPECT_EQ(successes, 3);

    EXPECT_NE(log.find("Вася & Co"), std::string::npos);   // only secrets are masked
    // The log holds all three exchanges by now, so this covers the key, both session tokens, the
    // password and the device id.
    for (const std::string& secret : {signingKey, std::string("secret"), std::string("sesame"), std::string("guid")})
        EXPECT_EQ(log.find(secret), std::string::npos) << log;
}

TEST_F(ResponseTest, RejectsInvalidAnswers)
{
    struct Case
    {
        const char* body;
        const char* signature;   // none: a correct signature
        const char* status;
        Error serverError;
        const char* error;   // a prefix of the error text
    };
    // The list gets 1 + 1000 = 1001 items and sits inside an object in another list, so the length
    // check has to reach nested lists.
    std::string longList = R"({"status":1,"offers":[{"of":[0)";
    for (int i = 0; i < 1000; ++i)
        longList += ",0";
    longList += "]}]}";
    // The first case points into longList, which must not change from here on. A status of 0
    // without an error code gives NO_ERROR although HaveErrors is set, so ServerError alone
    // doesn't tell a failure. Code 3000 has a name to print; 12 has none, and the number is
    // repeated.
    const Case cases[] = {
        {longList.c_str(), nullptr, "200 OK", Error::INTERNAL_SERVER_ERROR, "a list in the answer is too long"},
        {"<html>", "", "502 Bad Gateway", Error::INTERNAL_SERVER_ERROR, "Request doesn't contain header 'X-SIGNATURE'"},
        {R"({"status":1,"profileChanges":{}})", "ABC", "200 OK", Error::INTERNAL_SERVER_ERROR,
            "Wrong check answer signature"},
        {R"({"status":1,"token":"sec)", nullptr, "200 OK", Error::INTERNAL_SERVER_ERROR, "JSON parse error: "},
        {"[1]", nullptr, "200 OK", Error::INTERNAL_SERVER_ERROR, "JSON parse result is NULL, text: [1]"},
        {"{}", nullptr, "200 OK", Error::INTERNAL_SERVER_ERROR, "JSON result doesn't contain key 'status'"},
        {R"({"status":0})", nullptr, "200 OK", Error::NO_ERROR, "JSON result 'status' equals to 0"},
        {R"({"status":0,"error":3000,"profileChanges":{}})", nullptr, "500 Error", Error::SHOP_NOT_ENOUGH_MONEY,
            "JSON result 'status' equals to 0, error: 3000 (SHOP_NOT_ENOUGH_MONEY)"},
        {R"({"status":0,"error":12})", nullptr, "200 OK", Error(12),
            "JSON result 'status' equals to 0, error: 12 (12)"},
    };
    for (const Case& example : cases)
    {
        SCOPED_TRACE(example.error);
        Ask();
        // Null asks for a correct signature, while "" is not null and sends no header. The
        // signature is computed after Ask because it depends on the request just taken.
        Answer(example.body, example.signature ? example.signature : SignatureOf(example.body), example.status);
        EXPECT_TRUE(response->HaveErrors);
        EXPECT_EQ(response->ServerError, example.serverError);
        EXPECT_TRUE(response->error.starts_with(example.error)) << response->error;
        // atoi stops at the space, so "502 Bad Gateway" gives 502.
        EXPECT_EQ(response->HttpStatusCode, std::atoi(example.status));
    }
    EXPECT_EQ(failures, int(std::size(cases)));
    // Two of the cases carry profileChanges, one with a wrong signature and one with status 0;
    // neither may touch the profile.
    EXPECT_TRUE(profile->changes.empty());
    // The token in the cut JSON has to be masked too, though that text can't be parsed.
    EXPECT_EQ(log.find("\"sec"), std::string::npos) << log;

    Ask();
    std::string body = R"({"status":"many"})";
    Expect("Can't convert 'status' value to int64 value");
    Answer(body);
    EXPECT_EQ(response->ServerError, Error::INTERNAL_SERVER_ERROR);
}

TEST_F(ResponseTest, AnErrorShowsOnlyTheBeginningOfAWrongAnswer)
{
    std::string body;
    // 2,000 times 13 characters make 26,000, far above both limits below.
    for (int i = 0; i < 2'000; ++i)
        body += "token=secret&";
    Ask();
    Answer(body);
    EXPECT_LT(response->error.size(), 5'000u);
    Ask();
    // The first answer was signed correctly and failed later; this one fails at the signature. The
    // log limit covers both together.
    Answer(body, "wrong signature");
    EXPECT_LT(log.size(), 10'000u);
    EXPECT_EQ(log.find("secret"), std::string::npos);
}

TEST_F(ResponseTest, ACutConnectionFailsOnce)
{
    Ask();
    // The header promises 100 bytes and 11 come.
    web.Answer(0, "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n{\"status\":1");
    RunUntil([this] { return failures > 0; });
    EXPECT_EQ(response->ServerError, Error::INTERNAL_SERVER_ERROR);
    EXPECT_FALSE(response->Prefs);
    // Running on gives a second callback time to show up.
    Run(1);
    EXPECT_EQ(successes + failures, 1);
}

TEST_F(ResponseTest, NobodyWaitsForTheAnswerToAReport)
{
    Manager::ReportStats("battle", "disconnect", {{"cause", "timeout"}});
    // Ask isn't used here, so the request is taken by hand.
    asked = web.Take();
    EXPECT_TRUE(asked.starts_with("POST /player/log "));
    EXPECT_NE(asked.find("\r\n\r\nlocation=battle&action=disconnect&timestamp="), std::string::npos);
    EXPECT_NE(asked.find("&cause=timeout&application="), std::string::npos);
    Expect("Request for " + web.url + "/player/log failed! Error: ");
    web.Answer(0, "");
    // The failure has no callback to count, so the log is the only sign to wait for.
    RunUntil([&] { return log.find("No callback called for " + web.url) != std::string::npos; });
}

TEST_F(ResponseTest, MaintenanceAndALostSessionEndTheGame)
{
    Ask();
    Answer(R"({"status":0,"error":1503,"banned":1})");
    Params box = ui->Last(Message::MessageBox);
    EXPECT_EQ(PickByValue<std::string>(box, 1), "UI_MB_MaintenanceMsg");
    EXPECT_EQ(Prefs::Int("ServerId"), -1);   // the next start asks for a server
    EXPECT_FALSE(App::WantsToQuit());

    Ask();
    Answer(R"({"status":0,"error":4001})");
    EXPECT_EQ(PickByValue<std::string>(ui->Last(Message::MessageBox), 1), "UI_MB_SignedOut");
}

namespace
{
// The key is set in the constructor because gtest calls SetUp after it, and so the whole set-up
// sees the changed key.
class NoKeyTest : public ResponseTest
{
protected:
    NoKeyTest() { signingKey = ""; }
};
}

TEST_F(NoKeyTest, NothingIsPosted)
{
    Ask();
    // The caller still hears of the failure through its callback, though nothing was sent.
    RunUntil([this] { return failures == 1; });
    EXPECT_FALSE(web.HasCaller());
    EXPECT_EQ(response->ServerError, Error::INTERNAL_SERVER_ERROR);
}
