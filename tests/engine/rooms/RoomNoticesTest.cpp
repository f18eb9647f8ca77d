/*
 * Plays two clients against one room service and compares the notices that each gets, in order.
 * Run lets time pass so that messages arrive, and Log gives the notices since it was last asked,
 * so a check covers just the steps since the one before. PassMaster and Disconnect change what the
 * client says of itself at once, while their notices follow with Run.
 */
#include "tests/engine/rooms/RoomsTest.h"

using namespace engine;

namespace
{
struct RoomNoticesTest : RoomsTest, testing::WithParamInterface<double>
{
    Ref<RoomsPlayer> a, b;

    void SetUp() override
    {
        RoomsTest::SetUp();
        a = Add("A");
        b = Add("B");
        a->delay = b->delay = GetParam();
    }
};
// Each test runs once without delay and once with 0.1, and the notices must be the same.
INSTANTIATE_TEST_SUITE_P(WithDelay, RoomNoticesTest, testing::Values(0, 0.1));
}

TEST_P(RoomNoticesTest, ComeInTheirOrder)
{
    b->client->Connect("1");
    Run(1);
    EXPECT_EQ(b->Log(), "connected, lobby, list");

    a->client->Connect("1");
    a->client->Connect("2");   // does nothing
    EXPECT_EQ(a->client->State(), RoomState::Connecting);
    Run(1);
    // The lobby shows just the properties named in lobbyKeys, so b sees map and not ct.
    EXPECT_TRUE(a->client->Create({.properties = {{"map", 5}, {"ct", 1}}, .lobbyKeys = {"map"}}));
    EXPECT_FALSE(a->client->Create({}));
    Run(1);
    EXPECT_EQ(a->Log(), "connected, lobby, list, created, entered");
    EXPECT_TRUE(a->client->IsMaster());

    Run(4);
    EXPECT_EQ(b->Log(), "list");
    ASSERT_EQ(b->client->Rooms().size(), 1u);
    EXPECT_EQ(b->client->Rooms()[0].players, 1);
    EXPECT_EQ(b->client->Rooms()[0].properties, (ValueMap{{"map", 5}}));

    // True means that the request is on its way; the refusal comes as a notice and leaves b in the
    // lobby with its list.
    EXPECT_TRUE(b->client->Join("nowhere"));
    Run(1);
    EXPECT_EQ(b->Log(), "refused 1");
    EXPECT_EQ(b->client->State(), RoomState::Lobby);
    EXPECT_EQ(b->client->Rooms().size(), 1u);

    EXPECT_TRUE(b->client->Join(a->client->CurrentRoom()->Name()));
    Run(1);
    EXPECT_EQ(b->Log(), "entered");
    EXPECT_EQ(a->Log(), "+B");
    EXPECT_EQ(b->client->Players()[0]->name, "A");
    EXPECT_EQ(b->client->Me().actor, 2);

    a->client->PassMaster(2);
    EXPECT_FALSE(a->client->IsMaster());
    Run(1);
    EXPECT_EQ(a->Log() + "; " + b->Log(), "master B; master B");
    EXPECT_TRUE(b->client->IsMaster());

    // Through this reference the room and its last properties can still be read after b has left.
    Ref<Room> room = b->client->CurrentRoom();
    b->client->Disconnect();
    b->client->Disconnect();
    EXPECT_FALSE(b->client->IsConnected() || b->client->IsMaster());
    EXPECT_EQ(b->Log(), "");
    Run(1);
    EXPECT_EQ(b->Log(), "left, disconnected");
    EXPECT_EQ(a->Log(), "-B, master A");
    EXPECT_EQ(room->Properties().Get("map"), Value(5));   // stays readable
    EXPECT_EQ(b->client->Players().size(), 2u);

    a->link->Break();
    Run(1);
    EXPECT_EQ(a->Log(), "lost 1040, left, disconnected");
}

/// Others show, log and report it.
TEST_P(RoomNoticesTest, NobodyHearsMoreOfALongNameThanItsBeginning)
{
    for (const Ref<RoomsPlayer>& player : {a, b})
        player->client->Me().name = player->client->Me().name + std::string(1800, 'x');
    Gather({a, b});
    // 32 characters remain: the first letter and 31 of the 1800.
    EXPECT_EQ(a->client->Players()[1]->name, "B" + std::string(31, 'x'));
    EXPECT_EQ(b->client->Players()[0]->name, "A" + std::string(31, 'x'));
}

TEST_P(RoomNoticesTest, ConnectMayFollowAtOnce)
{
    Gather({a, b});
    b->client->Disconnect();
    b->client->Connect("1");
    Run(1);
    EXPECT_EQ(b->Log(), "left, disconnected, connected, lobby, list");
    b->client->Disconnect();
    Run(1);
    // b was in no room this time, so there is no "left".
    EXPECT_EQ(b->Log(), "disconnected");
    EXPECT_EQ(a->Log(), "-B");
}

TEST_P(RoomNoticesTest, ASilentServiceIsGivenUp)
{
    Gather({a, b});
    a->client->CurrentRoom()->SetProperties({{"ct", 1}});   // or else the master would count as idle
    b->link->Cut();
    Run(ILink::longestSilence - 0.1);
    EXPECT_EQ(a->Log() + b->Log(), "");
    Run(0.5);
    EXPECT_EQ(b->Log(), "lost 1040, left, disconnected");
    EXPECT_EQ(a->Log(), "-B");

    b->client->Connect("1");
    b->link->Cut();
    // A connection that gets no answer is given up between 9.9 and 10.4, as failed and not as
    // lost.
    Run(9.9);
    EXPECT_EQ(b->Log(), "");
    Run(0.5);
    EXPECT_EQ(b->Log(), "failed 1023");
    EXPECT_EQ(b->client->State(), RoomState::Disconnected);
}

TEST_P(RoomNoticesTest, NobodyHearsOfTheLobbyOnceSomebodyAskedForARoom)
{
    Ref<RoomsPlayer> second = New<RoomsPlayer>("second listener", *service);
    a->client->AddListener(*second);
    // a asks for a room while "lobby" is still being told, so the second listener, next in line,
    // doesn't hear of it, and the list reaches neither.
    a->onNote = [&](const std::string& line) {
        if (line == "lobby")
            a->client->Create({});
    };
    a->client->Connect("1");
    Run(1);
    EXPECT_EQ(a->Log(), "connected, lobby, created, entered");
    EXPECT_EQ(second->Log(), "connected, created, entered");
}

TEST_P(RoomNoticesTest, VersionsDoNotMeet)
{
    Gather({a});
    b->client->Connect("2");
    Run(1);
    EXPECT_TRUE(b->client->Rooms().empty());
    // Even the exact name doesn't lead into a room of another version.
    b->client->Join(a->client->CurrentRoom()->Name());
    Run(1);
    EXPECT_EQ(b->Log(), "connected, lobby, list, refused 1");
}
