/*
 * Reads the chat's data objects from JSON, once from a running server's answer and otherwise from
 * short texts written here, and checks which records are refused with an exception. The last test
 * takes a component's parts from a template instead.
 */
#include "game/chat/model/ChatAnswer.h"

#include "engine/scene/inject/Services.h"
#include "game/chat/model/WeeklyAward.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/GameData.h"
#include "tests/game/road/SampleWorldTest.h"

using namespace engine;
using namespace Tavro::Models;

using ChatAnswerTest = SampleWorldTest;

TEST_F(ChatAnswerTest, ReadsTheServersAnswerAndRefusesWhatIsNoRecord)
{
    StartServer();
    TestClient ada = OtherPlayer("Adaline");
    Say(ada, "Hello");
    StartGame();
    EnterHangar();

    const Chat chat(ada.Ask("/data/GetChatMessages"));
    ASSERT_EQ(chat.Rooms.Keys(), std::vector{ChatRoom::Country});
    const Tavro::Models::Message& line = chat.Rooms.At(ChatRoom::Country).Messages.at(0);
    EXPECT_EQ(line.Content, "Hello");
    EXPECT_EQ(line.Sender->NickName, "Adaline");
    EXPECT_FALSE(line.Sender->Social);

    const Room room(*Json::Parse(R"({ "requests": [
        { "requestId": 7, "id": 3, "facebook": "", "vkontakte": "42", "clan": { "name": "Rust" } }] })"));
    // The record has a field for each of two platforms. Social takes its platform from the name of
    // the field and its Uid from the value.
    Player& applicant = *room.Requests.at(0).Applicant;
    EXPECT_EQ(applicant.Social->ToString(), "[Social: Platform=Vkontakte, Uid=42]");
    EXPECT_EQ(applicant.Clan->Name(), "Rust");
    // A bare text among the messages makes the whole room fail, not just that entry.
    EXPECT_THROW(Room(*Json::Parse(R"({ "messages": [{}, "text"] })")), std::invalid_argument);

    EXPECT_FALSE(applicant.IsOnline()) << "never seen";
    // The two ages sit on either side of the limit: 299 seconds still count as online, 300 no
    // longer do.
    for (int age : {299, 300})
    {
        applicant.LastActivityTimestamp = std::llround(KV::GameData::CorrectedCurrentTimeStamp()) - age;
        EXPECT_EQ(applicant.IsOnline(), age < 300);
    }
}

TEST(WeeklyAwardTest, NeedsAPlaceAndAPrice)
{
    auto read = [](const char* text) { return WeeklyAward(WeeklyAwardsArea::World, *Json::Parse(text)); };
    // The currency is matched whatever its case: "gold" here, "Gold" below.
    const WeeklyAward award = read(R"({ "place": 2, "price": { "currency": "gold", "value": 50 } })");
    EXPECT_EQ(award.Award, (KV::Price{50, KV::PriceCurrency::Gold}));
    // The price is valid here, so it is the place of 0 that is refused. The next line lacks the
    // price instead.
    EXPECT_THROW(read(R"({ "place": 0, "price": { "currency": "Gold", "value": 50 } })"), std::invalid_argument);
    EXPECT_THROW(read(R"({ "place": 1 })"), std::invalid_argument);
}

using AwardForPlaceTest = EngineTest;

TEST_F(AwardForPlaceTest, GetsItsPartsFromATemplate)
{
    // The component names its container, and the name is resolved to the child of the same
    // template.
    Write("resources/Place.object.json", R"({ "children": [{ "name": "Prize" }],
        "AwardForPlace": { "awardContainer": "Prize", "moneyIcon": { "currency": "Gold" } } })");
    Start();
    Ref<AwardForPlace> award = Services::Active().Create("Place")->Get<AwardForPlace>();
    EXPECT_EQ(award->awardContainer->Name, "Prize");
    EXPECT_EQ(award->moneyIcon.Currency(), KV::PriceCurrency::Gold);
}
