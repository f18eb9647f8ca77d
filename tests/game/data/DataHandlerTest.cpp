/*
 * Drives the service bound to IDataHandler from both ends: a request sent as an event must reach a
 * local web server as a posted form, and the signed reply must come back to a listener as a
 * DataResponse event. SetUp links sender to handler and handler to listener, so the tests write at
 * one end and read at the other. Ask comes before Answer, because the reply is signed for the
 * request that Ask has kept. What the player would see is read from the messages that ui has
 * heard.
 */
#include "game/data/link/DataHandler.h"
#include "engine/scene/inject/Binder.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/clans/ClanSettings.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/game/data/LinkTest.h"
#include "tests/game/data/SignedAnswer.h"

using namespace engine;
using namespace KV;

namespace
{
using Numbers = OrderedMap<std::string, int>;
using Texts = OrderedMap<std::string, std::string>;
using Others = OrderedMap<std::string, Value>;

/// Requests on the bus, and a game server whose answers the test writes.
class DataHandlerTest : public LinkTest
{
protected:
    DataHandlerTest()
    {
        // The two entries differ in "critical": GetScore switches it off and BuyUnit leaves it
        // out, and the tests of message boxes depend on that. Login has no entry, which
        // RoutesOnlyWhatIsForTheServer needs.
        Write("resources/Entities/DataTransfers/ServerTransfers.assets.json", R"({
            "BuyUnit": { "ServerDataTransfer": { "dataKey": "BuyUnit", "path": "/buy" } },
            "GetScore": { "ServerDataTransfer": { "dataKey": "GetScore", "path": "/score", "critical": false, "sendFullData": true } }
        })");
    }
    void Install(Binder& bind) override
    {
        bind.Contract<IServerList>().FromInstance(servers);
        bind.Contract<ISceneManager>().FromInstance(scenes);
        bind.Contract<IDataHandler>().To<DataHandler>().AtOnce();
    }
    void SetUp() override
    {
        LinkTest::SetUp();
        Ref<IDataHandler> handler = Services::Project().Get<IDataHandler>();
        // The chain is sender, handler, listener. An event on the sender reaches the listener only
        // through the handler.
        handler->AddSubscriber(listener);
        sender->AddSubscriber(handler);
        Frame();
        // Names the local web server as the approved one, so that a path such as "/buy" is
        // requested there.
        servers->Event(Message::ServerApproved, {web.url});
    }

    /// Sends the message and returns the posted form without the common fields.
    std::string Ask(Params parameters)
    {
        sender->Event(Message::DataRequest, std::move(parameters));
        // Kept in the member because Answer needs the whole request for the signature.
        request = web.Take();
        // The form starts after the blank line that ends the headers, whose four characters are
        // skipped. The cut falls just before "application=", the first common field, so the result
        // keeps its last "&", as in "unitId=5&".
        size_t begin = request.find("\r\n\r\n") + 4;
        return request.substr(begin, request.find("application=") - begin);
    }
    Params Answer(const std::string& body)
    {
        // The old value of the counter is the index of this reply, and the new value is the number
        // of DataResponse events to wait for. The wait needs exactly one event per reply, so a
        // response that a test sends by itself would upset the count.
        web.Answer(answers++, SignedAnswer(signingKey, request, body));
        RunUntil([this] { return listener->Count(Message::DataResponse) == int(answers); });
        return listener->Last(Message::DataResponse);
    }

    WebServer web;
    Ref<FakeServerList> servers = New<FakeServerList>();
    Ref<FakeSceneManager> scenes = New<FakeSceneManager>();
    Ref<SenderBase> sender = New<SenderBase>();
    Ref<FakeListener> listener = New<FakeListener>();
    std::string request;
    size_t answers = 0;
};
}

TEST_F(DataHandlerTest, TakesParametersInThreeShapesAndGivesThemBack)
{
    EXPECT_EQ(Ask({DataType::Server, DataKey::BuyUnit, "unitId", 5}), "unitId=5&");
    EXPECT_TRUE(request.starts_with("POST /buy "));
    Params answer = Answer(R"({"status":1,"place":3})");
    EXPECT_EQ(PickByValue<DataKey>(answer), DataKey::BuyUnit);
    EXPECT_TRUE(PickByValue<bool>(answer));
    EXPECT_EQ(PickByValue<JsonPrefs>(answer)->ValueInt("place", 0), 3);
    // The parameters of the request travel back beside the answer, so a listener can tell which
    // unit was bought.
    EXPECT_EQ(PickByValue<Numbers>(answer).Get("unitId"), 5);

    EXPECT_EQ(Ask({DataKey::GetScore, "name", "a b"}), "name=a%20b&");   // a missing DataType counts as Server
    EXPECT_EQ(PickByValue<Json>(Answer(R"({"status":1,"place":4})"))["place"].Int(), 4);

    // Maps may stand before or after the key. The form has the numbers first, in order of
    // insertion (z before a), then the texts. The Others map is not posted, but it does come back
    // with the response below.
    EXPECT_EQ(Ask({Others{{"unit", Value(7)}}, Texts{{"b", "x"}}, DataKey::GetScore, Numbers{{"z", 1}, {"a", 2}}}),
        "z=1&a=2&b=x&");
    Expect("Error on response");
    answer = Answer(R"({"status":0,"error":3000})");
    EXPECT_FALSE(PickByValue<bool>(answer));
    EXPECT_EQ(PickByValue<Others>(answer).Get("unit").Or(0), 7);
    EXPECT_EQ(ui->Count(Message::MessageBox), 0);   // not critical
}

TEST_F(DataHandlerTest, RoutesOnlyWhatIsForTheServer)
{
    sender->Event(Message::DataRequest, {DataType::UI, DataKey::BuyUnit, "unitId", 5});
    sender->Event(Message::DataRequest, {DataType::Internal, DataKey::BuyUnit, "unitId", 5});
    Expect("TranfersDictionary is not contains Login");
    sender->Event(Message::DataRequest, {DataType::Server, DataKey::Login, Texts{{"password", "sesame"}}});
    // Gives a stray request time to arrive; without the wait, the checks below would prove
    // nothing. Ask is not used here, because it takes a request from the web server and none may
    // come.
    Run(0.1);
    EXPECT_FALSE(web.HasCaller());
    EXPECT_TRUE(listener->heard.empty());
}

TEST_F(DataHandlerTest, ListenersHearAFrameLater)
{
    Ref<IDataHandler> handler = Services::Project().Get<IDataHandler>();
    // Both events reach the handler, but only the one marked Server is passed on, and not before
    // the next frame: the count goes from 0 to 1, never to 2.
    sender->Event(Message::DataResponse, {DataType::Server, DataKey::Consumables, true});
    sender->Event(Message::DataResponse, {DataType::UI, DataKey::Consumables, true});
    EXPECT_EQ(listener->Count(Message::DataResponse), 0);
    Frame();
    EXPECT_EQ(listener->Count(Message::DataResponse), 1);
}

TEST_F(DataHandlerTest, TellsThePlayerWhatHeShouldKnow)
{
    struct Case
    {
        DataKey key;
        int error;
        MessageBoxType box;   // None: no box
        const char* text;
    };
    // GetScore is not critical, so error 1000 shows nothing, yet 1001 and 5003 still give a
    // notification. BuyUnit ends in a Disconnect box with the text found for the error, or with
    // the bare number if there is none, as for 77. Error 1503 has its own box instead.
    const Case cases[] = {
        {DataKey::GetScore, 1001, MessageBoxType::Notification, "UI_MB_IncorrectNickText"},
        {DataKey::GetScore, 5003, MessageBoxType::Notification, "from level 5"},
        {DataKey::GetScore, 1000, MessageBoxType::None, ""},
        {DataKey::BuyUnit, 3000, MessageBoxType::Disconnect, "Failed: (BuyUnit) Too dear"},
        {DataKey::BuyUnit, 77, MessageBoxType::Disconnect, "Failed: (BuyUnit) 77"},
        {DataKey::BuyUnit, 1503, MessageBoxType::ServerDataError, "UI_MB_MaintenanceMsg"},
    };
    localization->texts = {{"UI_MB_ClanLevelTooLow_Text", "from level {0}"}, {"UI_MB_InternalError", "Failed: {0}"},
        {"SHOP_NOT_ENOUGH_MONEY", "Too dear"}};
    GameData::options->clanSettings = New<ClanSettings>();
    // Fills the "{0}" of the clan text: 5 gives "from level 5" for error 5003.
    GameData::options->clanSettings->MinLevelRequest = 5;

    for (const Case& example : cases)
    {
        SCOPED_TRACE(example.error);
        // Forgets the boxes of earlier cases, so that Last and Count speak of this case alone.
        ui->heard.clear();
        Ask({example.key});
        Expect("Error on response: 'JSON result 'status' equals to 0");
        if (example.error == 1503)
            Expect("2. Receive Error: lblMaintenanceMsg");
        Answer(R"({"status":0,"error":)" + std::to_string(example.error) + "}");
        Params box = ui->Last(Message::MessageBox);
        // For the case without a box nothing was heard, and the picks must then yield None and an
        // empty text.
        EXPECT_EQ(PickByValue<MessageBoxType>(box), example.box);
        EXPECT_EQ(PickByValue<std::string>(box, 1), example.text);
        EXPECT_LE(ui->Count(Message::MessageBox), 1);
    }
}

TEST_F(DataHandlerTest, NoLineOfTheLogShowsAPassword)
{
    // The password is sent once inside a map and once as a name with its value, since both shapes
    // must be masked.
    Ask({DataKey::BuyUnit, Texts{{"email", "fox@den"}, {"password", "sesame"}}});
    Answer(R"({"status":1})");
    Ask({DataKey::BuyUnit, "password", "sesame"});
    Answer(R"({"status":1})");
    // The address must be in the log. This shows that parameters are logged at all, without which
    // the next check would pass for an empty log.
    EXPECT_NE(log.find("fox@den"), std::string::npos);
    EXPECT_EQ(log.find("sesame"), std::string::npos) << log;
}
