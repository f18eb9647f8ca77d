/*
 * Checks what reaches the members of a room, in which order, and who may change what, by comparing
 * the short text records of clients that share one service. The fixture adds three players but
 * connects none. Gather makes the first player it is given the creator and master, and numbers
 * follow the order of entry, so after Gather({a, b, c}) they are 1, 2 and 3. Traffic moves while
 * Run or Frame lets time pass. Reading a record through Log empties it, so a later check sees just
 * what came since.
 */
#include "engine/rooms/RoomLinks.h"
#include "tests/engine/rooms/RoomsTest.h"

using namespace engine;

namespace
{
struct RoomTrafficTest : RoomsTest
{
    Ref<RoomsPlayer> a, b, c;

    void SetUp() override
    {
        RoomsTest::SetUp();
        a = Add("A");
        b = Add("B");
        c = Add("C");
    }
};
}

TEST_F(RoomTrafficTest, AllMembersSeeOneOrder)
{
    // A link takes over the player's delay when it is made, so the delay has to be set before
    // Gather connects the player.
    a->delay = 0.02;
    b->delay = 0.1;
    Gather({a, b, c});
    for (const Ref<RoomsPlayer>& player : all)
    {
        player->link->jitter = 0.08;
        player->link->loss = 0.1;
    }
    for (int round = 0; round < 60; ++round)
    {
        const Ref<RoomsPlayer>& sender = all[size_t(round % 3)];
        sender->client->Send(uint8_t(round), round, Receivers::All);
        a->client->CurrentRoom()->SetProperties({{"last", round}});
        Run(0.02);
    }
    Run(2);
    // Receivers::All includes the sender, so a record has 60 lines and not 40. A lost event would
    // make it shorter, a repeated one longer.
    EXPECT_EQ(a->log.size(), 60u);
    EXPECT_EQ(a->log, b->log);
    EXPECT_EQ(a->log, c->log);
    for (const Ref<RoomsPlayer>& player : all)
        EXPECT_EQ(player->client->CurrentRoom()->Properties().Get("last"), Value(59));
}

TEST_F(RoomTrafficTest, EventsReachThoseTheyAreFor)
{
    Gather({a, b, c});
    struct Case
    {
        Receivers to;
        int actor;
        std::string a, b, c;
    };
    // b sends as number 2, so "2:9=7" is sender 2, code 9, content 7. The last three rows address
    // one actor: 3 is c, 2 is b itself and 77 is nobody. Send returns true for these too.
    const Case cases[] = {
        {Receivers::Others, 0, "2:9=7", "", "2:9=7"},
        {Receivers::All, 0, "2:9=7", "2:9=7", "2:9=7"},
        {Receivers::Master, 0, "2:9=7", "", ""},
        {Receivers::One, 3, "", "", "2:9=7"},
        {Receivers::One, 2, "", "", ""},
        {Receivers::One, 77, "", "", ""},
    };
    for (const Case& test : cases)
    {
        EXPECT_TRUE(b->client->Send(9, 7, test.to, test.actor));
        EXPECT_EQ(b->log.size(), 0u);
        Run(0.2);
        EXPECT_EQ(std::tuple(a->Log(), b->Log(), c->Log()), std::tuple(test.a, test.b, test.c))
            << int(test.to) << test.actor;
    }
    b->client->Disconnect();
    EXPECT_FALSE(b->client->Send(9, 7, Receivers::All));
}

TEST_F(RoomTrafficTest, TheFilterRefusesWhatOthersSend)
{
    struct Filter : Object, virtual IRoomFilter
    {
        bool Accepts(const RoomEvent& event) override { return event.code == 1 && event.sender == 1; }
        bool Accepts(const RoomCall&) override { return false; }
    };
    Gather({a, b, c});
    b->client->SetFilter(New<Filter>());
    for (uint8_t code : {1, 2})
        for (const Ref<RoomsPlayer>& sender : {a, c})
            sender->client->Send(code, 0, Receivers::Others);
    // The filter would refuse code 5 from member 2, yet the event is in b's record: what a client
    // sent itself is not put to its filter.
    b->client->Send(5, 0, Receivers::All);   // its own
    Run(0.2);
    EXPECT_EQ(b->Log(), "1:1=0, 2:5=0");
}

TEST_F(RoomTrafficTest, PropertiesReadBackAtOnceAndEndAlike)
{
    b->delay = 0.1;
    RoomOptions options;
    options.properties = {{"cl", std::vector<int>{1}}, {"map", 5}};
    Gather({a, b}, options);
    Ref<Room> first = a->client->CurrentRoom();
    Ref<Room> second = b->client->CurrentRoom();

    // Only the master may write, but own values cover others until the service has answered. The second one is about as
    // long as a member's frame may be.
    for (size_t length : {1u, 2000u})
    {
        const Value own = std::vector<int>(length, 2), agreed = std::vector<int>{3, int(length)};
        second->SetProperties({{"cl", own}});
        second->SetOpen(false);
        first->SetProperties({{"cl", agreed}});
        // b's line takes 0.1 s each way, so the answer to its write is due after about 0.2 s. At
        // 0.15 s b still reads its own value; at 0.5 s the answer is in and the master's value
        // shows.
        Run(0.15);
        EXPECT_EQ(second->Properties().Get("cl"), own);
        EXPECT_FALSE(second->IsOpen());
        Run(0.35);
        for (const Ref<Room>& room : {first, second})
            EXPECT_EQ(room->Properties().Get("cl"), agreed);
        EXPECT_TRUE(second->IsOpen());
    }

    // Clear and save in a row, each from what reads back. The order of a map's entries stays.
    first->SetProperties({{"count", ValueMap{}}});
    auto count = first->Properties().Get("count").As<ValueMap>();
    count.Set(901, 1);
    count.Set(900, 2);
    // The local count has to be written back as a whole, since Set changes just this copy. An
    // empty Value takes the entry "map" out of the room.
    first->SetProperties({{"count", count}, {"map", Value()}});
    Run(0.5);
    auto seen = second->Properties().Get("count").As<ValueMap>();
    EXPECT_EQ(seen.Keys(), (std::vector<Value>{901, 900}));
    EXPECT_FALSE(second->Properties().Has("map"));

    first->SetOpen(false);
    Run(0.5);
    EXPECT_FALSE(second->IsOpen());
    c->client->Connect("1");
    Run(0.2);
    c->client->Join(first->Name());
    Run(0.2);
    EXPECT_EQ(c->Log(), "connected, lobby, list, refused 2");
}

TEST_F(RoomTrafficTest, WhoComesLaterHearsWhatWasKept)
{
    Gather({a, b});
    auto keep = [](const Ref<RoomsPlayer>& player, int id, Kept kept) {
        player->client->Send(50, ValueMap{{"oid", id}, {"x", 1}}, Receivers::Others, 0, kept);
    };
    auto remove = [](const Ref<RoomsPlayer>& player, int id) {
        player->client->Send(50, ValueMap{{"oid", id}}, Receivers::Others, 0, Kept::Remove);
    };
    keep(a, 100, Kept::AsLongAsRoom);
    keep(a, 101, Kept::AsLongAsRoom);
    keep(a, 1001, Kept::WhileSenderStays);
    keep(b, 102, Kept::AsLongAsRoom);   // not the master's
    keep(b, 2001, Kept::WhileSenderStays);
    keep(b, 2002, Kept::WhileSenderStays);
    remove(a, 101);
    remove(b, 2002);
    remove(b, 100);   // the room's
    remove(b, 1001);   // another member's
    Run(0.2);
    // b sent six events to the others and a has two, those for 2001 and 2002. The refused 102 is
    // not delivered either, and removals do not arrive as events.
    EXPECT_EQ(a->log.size(), 2u);

    Gather({c});   // in a room of its own
    c->client->Disconnect();
    c->client->Connect("1");
    Run(0.2);
    c->client->Join(a->client->CurrentRoom()->Name());
    Run(0.2);
    // Cuts off what c noted before it entered. Had it not entered, find would return the end, the
    // record would become empty and the comparison fail.
    c->log.erase(c->log.begin(), std::ranges::find(c->log, "entered"));
    EXPECT_EQ(c->Log(), "entered, old 1:50={oid: 100, x: 1}, old 1:50={oid: 1001, x: 1}, old 2:50={oid: 2001, x: 1}");

    // b stays and so keeps the room. The event for 1001 goes with a, while 100 outlives its sender
    // and is still replayed under number 1.
    a->client->Disconnect();
    c->client->Disconnect();
    Run(0.2);
    c->client->Connect("1");
    Run(0.2);
    c->client->Join(b->client->CurrentRoom()->Name());
    Run(0.2);
    c->log.erase(c->log.begin(), std::ranges::find(c->log, "entered"));
    EXPECT_EQ(c->Log(), "entered, old 1:50={oid: 100, x: 1}, old 2:50={oid: 2001, x: 1}");
}

/// Such as the room's clock.
TEST_F(RoomTrafficTest, NoFormerMasterPushesOutWhatOthersHaveLeft)
{
    for (bool leavesFirst : {false, true})
    {
        Ref<RoomsPlayer> creator = Add("creator"), greedy = Add("greedy");
        Gather({creator, greedy, b});
        creator->client->Send(1, "clock", Receivers::Others, 0, Kept::AsLongAsRoom);
        creator->client->PassMaster(greedy->client->Me().actor);
        Run(0.2);
        // Together with the clock these are limits.kept + 1 events, so a count over both masters'
        // events would exceed the limit by one.
        for (size_t i = 0; i < limits.kept; ++i)
            greedy->client->Send(2, "x", Receivers::Others, 0, Kept::AsLongAsRoom);
        Run(0.2);
        for (const Ref<RoomsPlayer>& leaver : leavesFirst ? std::array{greedy, creator} : std::array{creator, greedy})
        {
            leaver->client->Disconnect();
            Run(0.2);
        }
        Ref<RoomsPlayer> newcomer = Add("newcomer");
        newcomer->client->Connect("1");
        Run(0.2);
        newcomer->client->Join(b->client->CurrentRoom()->Name());
        Run(0.2);
        EXPECT_EQ(std::ranges::count(newcomer->log, "old 1:1=clock"), 1) << leavesFirst;
        b->client->Disconnect();
        Run(0.2);
    }
}

TEST_F(RoomTrafficTest, FinalMessagesArriveBeforeTheLeave)
{
    a->delay = 0.1;
    Gather({a, b});
    a->client->Send(102, 1, Receivers::Others);
    a->client->Disconnect();
    Run(0.5);
    EXPECT_EQ(b->Log(), "1:102=1, -A, master B");
}

TEST_F(RoomTrafficTest, TheMasterRoleNeverHasTwoHolders)
{
    a->delay = b->delay = c->delay = 0.05;
    Gather({a, b, c});
    // Lets 0.5 s pass first, ten times the delay, and so also delivers what was just sent. Players
    // outside a room are passed over.
    auto isAgreed = [&](const std::string& master) {
        Run(0.5);
        return std::ranges::all_of(all, [&](const Ref<RoomsPlayer>& player) {
            return !player->client->CurrentRoom() || player->client->Master()->name == master;
        });
    };
    auto send = [&](const Ref<RoomsPlayer>& player)   // the service only takes such a write from the master
    {
        return player->client->IsMaster() &&
            (player->client->CurrentRoom()->SetProperties({{"by", player->client->Me().actor}}), true);
    };

    EXPECT_TRUE(send(a));
    // a gives up the role at once, before c can have heard of it. That leaves a moment without a
    // master instead of one with two.
    a->client->PassMaster(3);
    EXPECT_FALSE(send(a));
    EXPECT_TRUE(isAgreed("C"));
    EXPECT_TRUE(send(c));
    EXPECT_TRUE(isAgreed("C"));
    EXPECT_EQ(a->client->CurrentRoom()->Properties().Get("by"), Value(3));

    // To one who leaves at the same time: the role comes back.
    b->client->Disconnect();
    c->client->PassMaster(2);
    EXPECT_TRUE(isAgreed("C"));
    EXPECT_TRUE(c->client->IsMaster());
    EXPECT_EQ(c->Log(), "master C, -B, master C");

    // The master leaves: the lowest number takes over.
    c->client->Disconnect();
    EXPECT_TRUE(isAgreed("A"));
    EXPECT_EQ(a->Log(), "master C, -B, master C, -C, master A");
}

TEST_F(RoomTrafficTest, AMasterWhoHungTooLongDoesNotActOnWhatItMissed)
{
    a->delay = 0.05;
    Gather({a, b});
    // Three lengths of hanging, three outcomes. After 6 s a is still master and acts as one from
    // the first thing it hears. After 9.5 s it keeps the role but does not yet act on it at that
    // first thing. After 12 s the role is b's.
    for (auto [seconds, staysMaster] : {std::pair(6.0, true), {9.5, true}, {12, false}})
    {
        a->client->CurrentRoom()->SetProperties({{"ct", int(seconds)}});
        Run(0.1);
        World::Current().AtFrameStart().Remove(Bind<&RoomClient::Receive>(&*a->client));
        b->client->Send(1, 1, Receivers::Master);
        Run(seconds);
        std::vector<bool> actsAsMaster;
        // Runs inside the handler, so it records what IsMaster says at the moment a hears
        // something, not after the whole backlog.
        a->onNote = [&](const std::string&) { actsAsMaster.push_back(a->client->IsMaster()); };
        World::Current().AtFrameStart().Add(Bind<&RoomClient::Receive>(&*a->client));
        Run(0.3);
        // The callback refers to a vector that ends with this pass, so it must not stay behind.
        a->onNote = nullptr;
        EXPECT_EQ(a->client->IsMaster(), staysMaster) << seconds;
        EXPECT_EQ(b->client->IsMaster(), !staysMaster) << seconds;
        EXPECT_EQ(actsAsMaster.at(0), seconds == 6) << seconds;
    }
    EXPECT_EQ(a->client->Players().size(), 2u);
}

TEST_F(RoomTrafficTest, AnsweringTheClockIsExactInProcessAndCloseOverALine)
{
    b->delay = 0.08;
    Gather({a, b});
    Run(3);
    EXPECT_DOUBLE_EQ(a->client->Time(), Time().RealTime() - 0.02);   // the service began with the first frame
    EXPECT_NEAR(b->client->Time(), a->client->Time(), 0.021);
    EXPECT_EQ(a->client->RoundTrip(), 0);
    EXPECT_NEAR(b->client->RoundTrip(), 160, 40);
}

TEST_F(RoomTrafficTest, TheRoundTripIsThatOfTheLineWithoutTheOwnFrames)
{
    Gather({a});
    for (double frame : {0.02, 0.4})
    {
        Run(6, frame);
        EXPECT_EQ(a->client->RoundTrip(), 0) << frame;
    }
}

TEST(RoomTime, TrustsTheFastestAnswerAndWaitsInsteadOfGoingBack)
{
    RoomTime time;
    // The arguments work as the service's time, the own time and the round trip. Half the trip is
    // added: 100 + 0.4 / 2 - 0 = 100.2, so 0.5 becomes 100.7.
    time.Take(100, 0, 0.4);   // as if the service were 100.2 s ahead
    EXPECT_DOUBLE_EQ(time.At(0.5), 100.7);
    time.Take(101, 1, 0);   // it is 100 s
    // With 100 s ahead this would be 100.6, less than the 100.7 already given out, so the clock
    // stands still until the new reckoning has caught up.
    EXPECT_DOUBLE_EQ(time.At(0.6), 100.7);
    EXPECT_DOUBLE_EQ(time.At(1), 101);
    // A slow answer alone would mean 110 + 5 / 2 - 2 = 110.5 s ahead. After nine of them the fast
    // one still counts and 2 becomes 102; the tenth pushes it out and 2 becomes 112.5.
    for (int slow = 0; slow < 9; ++slow)
        time.Take(110, 2, 5);
    EXPECT_DOUBLE_EQ(time.At(2), 102);
    time.Take(110, 2, 5);   // the fast one is too long ago
    EXPECT_DOUBLE_EQ(time.At(2), 112.5);
}

TEST_F(RoomTrafficTest, ARegionIsMeasuredByOneConnection)
{
    EXPECT_TRUE(a->client->Regions().empty());
    a->client->RequestRegions();
    Frame();
    ASSERT_EQ(a->client->Regions().size(), 1u);
    EXPECT_EQ(a->client->Regions()[0].code, "eu");
    struct Runner : Component
    {
    };
    MakeObject().Add<Runner>().RunRoutine(a->client->PingRegion(0));
    Run(0.1);
    EXPECT_EQ(a->client->Regions()[0].ping, 1);
    EXPECT_FALSE(a->client->IsConnected());
}

TEST_F(RoomTrafficTest, TheProgramsOwnServiceAnswersInTheNextFrame)
{
    Ref<RoomsPlayer> alone = New<RoomsPlayer>("alone", MakeRoomLinks(Time(), ""));
    alone->client->Connect("1");
    Frame();
    EXPECT_EQ(alone->Log(), "connected, lobby, list");
    alone->client->Create({});
    // At that rate a request can wait 25 ms, longer than a frame of 20 ms, so a single Frame would
    // not be enough here.
    Run(0.06);   // requests leave 40 times a second
    EXPECT_EQ(alone->Log(), "created, entered");

    double ahead = alone->client->Time() - Time().RealTime();
    Run(3);
    EXPECT_DOUBLE_EQ(alone->client->Time() - Time().RealTime(), ahead);
    EXPECT_EQ(alone->client->RoundTrip(), 0);

    // No frame passes between the two calls, so the record also shows that the leave is told
    // before the new connection.
    alone->client->Disconnect();
    alone->client->Connect("1");
    Run(0.1);
    EXPECT_EQ(alone->Log(), "left, disconnected, connected, lobby, list");
    EXPECT_TRUE(alone->client->Rooms().empty());   // the room went with its last member
}
