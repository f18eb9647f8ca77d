/*
 * Puts the room service through ordinary play, malformed frames, floods and idle members, and
 * checks who is closed out and that the others play on. Players with a full client share the
 * service with bare links, over which the tests send bytes by hand. Except in InvitationTest, A
 * and B are gathered in a room before a test, so the first bare member is number 3. The tests let
 * time pass with Run or a single Tick of the service. CauseOf and CountFrames read a link empty,
 * so the order of their calls matters.
 */
#include "engine/base/Log.h"
#include "engine/base/text/Digest.h"
#include "engine/roomservice/ILink.h"
#include "engine/roomservice/RoomFrames.h"
#include "tests/engine/rooms/RoomsTest.h"

using namespace engine;
using namespace std::string_literals;

namespace
{
// Kind 1, protocol 3, then three texts, each after its length in two bytes: empty, "1", empty. The
// literal is in two parts because \x01 followed by the digit 1 would be read as one escape; the
// suffix s keeps the zero bytes.
const std::string hello = "\x01\x03\0\0\0\x01"s + "1\0\0"s;
const std::string ping = "\x02\0\0\0\0"s;

/// Speaks to the service in plain frames.
struct RoomServiceTest : RoomsTest
{
    Ref<RoomsPlayer> a, b;

    void SetUp() override
    {
        Write("resources/Car.object.json", R"({ "SharedView": {} })");
        RoomsTest::SetUp();
        a = Add("A");
        b = Add("B");
        Gather({a, b});
    }

    /// What the service closes the link with, 0 while it is open.
    int CauseOf(const Ref<ILink>& link)
    {
        // Reads the link empty, whatever the frames are. The cause follows the kind byte of a
        // Closed frame, and the check below fails unless the link has ended exactly when such a
        // frame came.
        int cause = 0;
        while (std::optional<std::string> frame = link->Receive())
        {
            FrameReader from(*frame);
            if (ToClient(from.Byte()) == ToClient::Closed)
                cause = from.Short();
        }
        EXPECT_EQ(link->HasEnded(), cause != 0);
        return cause;
    }
    // Also used to empty a link before the step that is measured. It swallows a Closed frame too:
    // CauseOf after it would find an ended link without a cause, and fail.
    static int CountFrames(const Ref<ILink>& link)
    {
        int count = 0;
        while (link->Receive())
            ++count;
        return count;
    }
    Ref<ILink> AddMember()
    {
        Ref<ILink> link = AddRaw();
        link->Send(hello);
        link->Send(JoinFrame());
        Run(0.1);
        return link;
    }
    // No resource is called "x", so a client that hears of this object complains, while the
    // service can still judge the id. Ids tell their owner by the thousands: 3001 is an object of
    // member 3, and 100 is one of the room.
    static std::string SpawnFrame(int view)
    {
        FrameWriter frame(ToService::Spawn);
        frame.Int(view);
        frame.Text("x");
        frame.Raw("\x0B"s + std::string(12, '\0') + "\x0C"s + std::string(16, '\0') + "\x08\0\0"s);
        return frame.Take();
    }
    std::string JoinFrame(const std::string& name = "raw")
    {
        FrameWriter join(ToService::Join);
        join.Text(a->client->CurrentRoom()->Name());
        join.Text(name);
        join.Raw("\x09\0\0"s);
        return join.Take();
    }
};

// Uses the spawnTime of a default RoomLimits. It is set in the constructor because googletest runs
// that before SetUp.
struct SeatsTest : RoomServiceTest
{
    SeatsTest() { limits.spawnTime = RoomLimits().spawnTime; }
};

struct VisitorsStayTest : RoomServiceTest
{
    VisitorsStayTest() { limits.wantedSpawnTime = INFINITY; }
};

// SetUp passes over that of RoomServiceTest, so there is no A, no B and no room, and AddMember and
// JoinFrame can't be used here.
struct InvitationTest : RoomServiceTest
{
    InvitationTest() { key = "the invitation's key"; }
    void SetUp() override { RoomsTest::SetUp(); }

    /// Says hello with the proof that `answer` makes from the challenge.
    Ref<ILink> Enter(const std::function<std::string(const std::string&)>& answer)
    {
        Ref<ILink> link = AddRaw();
        // The challenge must be there as soon as the link is added, before any hello; without it
        // value() throws.
        const std::string frame = link->Receive().value();
        FrameReader from(frame);
        EXPECT_EQ(ToClient(from.Byte()), ToClient::Challenge);
        FrameWriter proof;
        proof.Text(answer(from.Text()));
        // hello ends in an empty text, which is two zero bytes of length. They are cut off, and
        // the proof takes their place with a length of its own.
        link->Send(hello.substr(0, hello.size() - 2) + proof.Take());
        Run(0.1);
        return link;
    }
};

struct ManyJoinsTest : RoomServiceTest
{
    ManyJoinsTest() { limits.highestActor = RoomLimits().highestActor; }
};
}

TEST_F(RoomServiceTest, ABadFrameEndsOnlyItsLink)
{
    const std::string join = JoinFrame();
    const std::string set = "\x05\0\0"s;
    // Each case gets a link of its own and must end with cause 1043. Some claim more than they
    // bring: a text with the length FF FF has none of its 65535 bytes behind it, and a value of
    // kind 3, which takes four bytes, has one.
    const std::vector<std::pair<std::string, std::vector<std::string>>> cases = {
        {"no hello", {"\x02\0\0\0\0"s}},
        {"hello twice", {hello, hello}},
        {"empty", {""}},
        {"too long a text in it", {"\x01\x03\xFF\xFF"s}},
        {"more than the frame needs", {hello + "x"}},
        {"unknown kind", {hello, "\x63"s}},
        {"an event in the lobby", {hello, "\x06\x01\0\0\0\0\0\0\0"s}},
        {"a room in a room", {hello, join, join}},
        {"no such receivers", {hello, join, "\x06\x01\x04\0\0\0\0\0\0"s}},
        {"a value cut short", {hello, join, "\x06\x01\0\0\0\0\0\0\x03\0"s}},
        {"properties that are no map", {hello, join, set + "\x03\0\0\0\x01"s}},
        {"properties with a bool as key", {hello, join, set + "\x09\0\x02\x01\x01\0\x05\0\x01k\0"s}},
        {"room keys that are no texts", {hello, "\x03\x0A\x03\x09\0\0\x08\0\x02\0\0\0\0\x09\0\0"s}},
        {"a state list that ends early", {hello, join, "\x09"s + std::string(8, '\0') + "\0\x05"s}},
        {"a player that says too much",
            {hello, join.substr(0, join.size() - 6) + "\x0B\xB8"s + std::string(3000, 'x') + "\x09\0\0"s}},
    };
    for (const auto& [name, frames] : cases)
    {
        Ref<ILink> link = AddRaw();
        for (const std::string& frame : frames)
            link->Send(frame);
        Run(0.1);
        EXPECT_EQ(CauseOf(link), 1043) << name;
    }
    a->log.clear();
    a->client->Send(1, 1, Receivers::All);
    Run(0.1);
    EXPECT_EQ(a->Log() + " " + b->log.back(), "1:1=1 1:1=1");
    EXPECT_EQ(a->client->Players().size(), 2u);
}

TEST_F(RoomServiceTest, ForeignAndExcessClientsAreRefused)
{
    Ref<ILink> old = AddRaw();
    old->Send("\x01\x07\0\0\0\0"s);   // another protocol
    Ref<ILink> silent = AddRaw();
    Run(0.1);
    EXPECT_EQ(CauseOf(old), 32767);
    Run(10.1);
    EXPECT_EQ(CauseOf(silent), 1043);

    std::vector<Ref<ILink>> crowd;
    // Beside A and B this opens one link more than limits.connections, as 2 + (n - 1) = n + 1. The
    // Tick after each takes the hellos in turn, so it is the last link that is turned away.
    for (size_t i = 0; i < limits.connections - 1; ++i)
    {
        crowd.push_back(AddRaw());
        crowd.back()->Send(hello);
        service->Tick();
    }
    EXPECT_EQ(CauseOf(crowd.back()), 1042);
    Run(0.1);
    EXPECT_EQ(CauseOf(crowd[0]), 0);

    // Links that have fallen silent give way; those that talk stay.
    Run(16);
    Ref<ILink> newcomer = AddRaw();
    newcomer->Send(hello);
    Run(0.1);
    EXPECT_EQ(CauseOf(newcomer), 0);
    EXPECT_EQ(CauseOf(crowd[0]), 1042);
    EXPECT_EQ(a->client->Players().size(), 2u);
}

TEST_F(InvitationTest, OnlyWhoHoldsTheKeyGetsIn)
{
    std::string seen;   // by somebody who watched a player's connection
    // The proof is sent and kept in one go. It is right for this link, but the case below that
    // repeats it meets another challenge.
    EXPECT_EQ(CauseOf(Enter([&](const auto& challenge) { return seen = HmacSha512(key, challenge); })), 0);
    const std::pair<const char*, std::function<std::string(const std::string&)>> cases[] = {
        {"nothing", [](const auto&) { return ""; }},
        {"what another link has sent", [&](const auto&) { return seen; }},
        {"another key", [](const auto& challenge) { return HmacSha512("another key", challenge); }},
        {"no key", [](const auto& challenge) { return HmacSha512("", challenge); }},
        {"a part of the proof", [&](const auto& challenge) { return HmacSha512(key, challenge).substr(0, 64); }},
    };
    for (const auto& [name, answer] : cases)
        EXPECT_EQ(CauseOf(Enter(answer)), 32767) << name;
}

TEST_F(RoomServiceTest, RefusedLinksWriteOneLineASecondForEachHost)
{
    constexpr int seconds = 5;
    std::vector<std::string> lines;
    const int handler = Log::AddHandler([&](const Log::Line& line, const auto&) { lines.push_back(line.text); });
    std::vector<Ref<ILink>> links;
    // 250 rounds of 0.02 seconds with two hosts make 500 refused links in 5 seconds. One line a
    // second for each host gives at least 2 x 5 = 10 lines, and at most 12, as the span may touch
    // a sixth second.
    for (int i = 0; i < seconds * 50; ++i)
    {
        for (const char* host : {"192.0.2.7", "192.0.2.8"})
        {
            links.push_back(AddRaw(host));
            links.back()->Send("?");
        }
        Run(0.02);
    }
    // The handler writes into a local list, so it must go before the list does.
    Log::RemoveHandler(handler);
    EXPECT_GE(lines.size(), 2u * seconds);
    EXPECT_LE(lines.size(), 2u * (seconds + 1));
    EXPECT_NE(lines.back().find(" more left out)"), std::string::npos) << lines.back();
}

TEST_F(RoomServiceTest, ConnectionsThatSayNothingKeepNobodyOut)
{
    std::vector<Ref<ILink>> silent, honest;
    // Each round opens as many silent links as there may be connections, and the list keeps them
    // all. The honest link comes after them and must still get in, ten times over.
    for (int round = 0; round < 10; ++round)
    {
        for (size_t i = 0; i < limits.connections; ++i)
            silent.push_back(AddRaw());
        honest.push_back(AddRaw());
        honest.back()->Send(hello);
        Run(0.1);
    }
    for (const Ref<ILink>& link : honest)
        EXPECT_EQ(CauseOf(link), 0);
    EXPECT_EQ(a->client->Players().size(), 2u);
}

TEST_F(RoomServiceTest, AFloodHoldsUpNobodyButItsSender)
{
    constexpr int requests = 5000;
    Ref<ILink> flood = AddMember(), other = AddMember();
    for (const Ref<ILink>& link : {flood, other})
        CountFrames(link);
    for (int i = 0; i < requests; ++i)
        flood->Send(ping);
    other->Send(ping);
    // 5000 pings wait, but one Tick answers fewer than 30 of them and still gets to the other
    // link. Five seconds later not half are answered: the flooder is slowed down, not closed.
    service->Tick();
    EXPECT_EQ(CountFrames(other), 1);
    EXPECT_LT(CountFrames(flood), 30);
    Run(5);
    EXPECT_LT(CountFrames(flood), requests / 2);
    EXPECT_EQ(CauseOf(flood), 0);
}

TEST_F(RoomServiceTest, WhoStopsReadingIsDropped)
{
    Ref<ILink> slow = AddMember();
    const std::string block(20'000, 'x');
    // Nobody reads the slow link while A sends 20,000 bytes a second. The service has up to 300
    // seconds, or 6 MB, to drop it; the loop ends once the member count falls from 3.
    for (int seconds = 0; seconds < 300 && a->client->Players().size() == 3; ++seconds)
    {
        a->client->Send(1, block, Receivers::Others);
        Run(1);
    }
    EXPECT_EQ(CauseOf(slow), 1041);
    EXPECT_EQ(a->client->Players().size(), 2u);
    EXPECT_TRUE(a->client->CurrentRoom() && b->client->CurrentRoom());
}

TEST_F(RoomServiceTest, NoFloodTakesTheRoomFromAMemberOnASlowLine)
{
    constexpr double megabit = 1e6 / 8;
    b->link->bytesPerSecond = megabit;
    b->link->delay = 0.1;
    Ref<ILink> flood = AddMember();
    FrameWriter event(ToService::Event);
    event.Raw("\x01\0\0\0\0\0\0\x05"s);
    event.Text(std::string(8000, 'x'));
    for (int seconds = 0; seconds < 30; ++seconds)
    {
        // 30 events of 8000 bytes are 240,000 bytes a second, nearly twice the 125,000 that B's
        // line carries. B's round trip stays under a second only if the service passes on less
        // than it is sent.
        for (int i = 0; i < 30; ++i)
            flood->Send(event.Bytes());
        Run(1);
        ASSERT_LT(b->client->RoundTrip(), 1000) << seconds;
    }
    EXPECT_TRUE(b->client->CurrentRoom());
    EXPECT_EQ(CauseOf(flood), 0);
}

/// Everybody in the room hears of each join, and some large events are within each newcomer's share.
TEST_F(ManyJoinsTest, NoFloodGoesOnByLeavingAndComingBack)
{
    b->link->bytesPerSecond = 1e6 / 8;
    b->link->delay = 0.1;
    for (const Ref<RoomsPlayer>& player : {a, b})
        player->client->Spawn("Car", {}, {}, Owner::Me, {});
    const std::string longName(1900, 'x');
    const std::string event = "\x06\x01\0\0\0\0\0\0\x05\x1B\x58"s + std::string(7000, 'x');
    for (bool sendsEvents : {true, false})
    {
        // Eight names of 1900 bytes every 0.06 seconds are about 253,000 bytes a second, twice
        // what B's line carries, from the joins alone. The links are new in each round, so a limit
        // on each link by itself would not hold this back.
        for (int round = 0; round < 200; ++round)
        {
            std::vector<Ref<ILink>> newcomers(8);
            for (Ref<ILink>& link : newcomers)
            {
                link = AddRaw();
                link->Send(hello);
                link->Send(JoinFrame(longName));
                for (int events = sendsEvents ? 3 : 0; events > 0; --events)
                    link->Send(event);
            }
            Run(0.06);
        }
        EXPECT_LT(b->client->RoundTrip(), 1000) << sendsEvents;
        ASSERT_TRUE(b->client->CurrentRoom()) << sendsEvents;
    }
    Run(5);
    AddMember();
    EXPECT_EQ(a->client->Players().size(), 3u) << "the seats are free again";
}

/// A stranger's values reach the lobby in one list with all other rooms, and a newcomer in one list with all members.
TEST_F(RoomServiceTest, AnUnreadableValueSpoilsNothingBesideIt)
{
    // Lists within lists, each holding one value, deepest - 1 of them; the table adds the
    // innermost value.
    std::string deep;
    for (int depth = 1; depth < RoomCodec::deepest; ++depth)
        deep += "\x08\0\x01"s;
    const std::pair<const char*, std::string> cases[] = {
        {"no finite number", "\x04\x7F\xC0\0\0"s},
        {"a type that nobody registered", "cZ\0\x01x"s},
        {"as deep as the service takes it", deep + '\0'},
    };
    for (const auto& [name, value] : cases)
    {
        // The readable entry "map" comes after the odd one, so it is found only if the reader gets
        // past the odd value to exactly the right byte. The same map serves as the room's
        // properties, which the lobby lists, and as the stranger's own.
        const std::string properties = "\x09\0\x02\x05\0\x03odd"s + value + "\x05\0\x03map\x03\0\0\0\x05"s;
        FrameWriter create(ToService::Create);
        create.Raw("\x0A\x03"s + properties + "\x08\0\x02\x05\0\x03odd\x05\0\x03map"s);
        create.Text("stranger");
        create.Raw(properties);
        Ref<ILink> stranger = AddRaw();
        stranger->Send(hello);
        stranger->Send(create.Take());
        Run(0.1);
        Ref<RoomsPlayer> c = Add("C");
        c->client->Connect("1");
        Run(0.1);
        ASSERT_EQ(c->client->Rooms().size(), 2u) << name;

        auto room = std::ranges::find_if(
            c->client->Rooms(), [](const RoomInfo& listed) { return listed.properties.Get("map") == Value(5); });
        ASSERT_NE(room, c->client->Rooms().end()) << name;
        c->client->Join(room->name);
        Run(0.1);
        ASSERT_TRUE(c->client->CurrentRoom()) << name;
        EXPECT_EQ(c->client->CurrentRoom()->Properties().Get("map"), Value(5)) << name;
        ASSERT_TRUE(c->client->Master()) << name;
        EXPECT_EQ(c->client->Master()->properties.Get("map"), Value(5)) << name;
        c->client->Disconnect();
        stranger->Close();
        Run(0.1);
    }
}

/// What the service itself must judge: who may write, keep and own.
TEST_F(RoomServiceTest, OnlyTheRightMemberIsRelayed)
{
    auto state = [](int view) {
        FrameWriter frame(ToService::States);
        // Two entries, the second with an id that belongs to no member here, so a frame passed on
        // unchanged would show by its size.
        frame.Double(1);
        frame.Short(2);
        for (int id : {view, 77777})
        {
            frame.Int(id);
            frame.Raw("\x08\0\0"s);
        }
        return frame.Take();
    };
    Ref<ILink> member = AddMember();   // number 3
    Ref<ILink> witness = AddMember();
    const std::tuple<std::string, std::string, int> cases[] = {
        {"own object", SpawnFrame(3001), 1},
        {"another's object", SpawnFrame(1001), 0},
        {"the room's object", SpawnFrame(100), 0},
        {"no id", SpawnFrame(0), 0},
        {"negative id", SpawnFrame(-3001), 0},
        {"own state", state(3001), 1},
        {"the room's state", state(5), 0},
        {"event for the room", "\x06\x01\0\0\0\0\0\x02\0"s, 0},
        {"event of its own", "\x06\x01\0\0\0\0\0\x01\0"s, 1},
        {"master role", "\x0A\0\0\0\x03"s, 0},
    };
    for (const auto& [name, frame, relayed] : cases)
    {
        CountFrames(witness);
        member->Send(frame);
        service->Tick();
        int count = 0;
        // A relayed state counts only with exactly one entry: a head of 16 bytes and 4 + 3 for the
        // entry make 23, while both entries would make 30. Frames of other kinds count whatever
        // their size.
        while (std::optional<std::string> heard = witness->Receive())
            count += ToClient((*heard)[0]) != ToClient::States || heard->size() == 1 + 5 + 8 + 2 + 4 + 3;
        EXPECT_EQ(count, relayed) << name;
    }
    EXPECT_EQ(CauseOf(member), 0);   // an honest race is no fault
}

TEST_F(RoomServiceTest, RoomsFillUpAndGo)
{
    Ref<RoomsPlayer> c = Add("C");
    std::string name = a->client->CurrentRoom()->Name();
    EXPECT_EQ(name.size(), 16u);
    EXPECT_EQ(name.find_first_not_of("0123456789abcdef"), std::string::npos);
    // C leaves first on each try, so in the last one nobody is left in the room when the join
    // arrives.
    auto tryJoin = [&] {
        c->client->Disconnect();
        c->client->Connect("1");
        Run(0.1);
        c->client->Join(name);
        Run(0.1);
        return c->log.back();
    };
    EXPECT_EQ(tryJoin(), "entered");
    a->client->CurrentRoom()->SetVisible(false);
    EXPECT_EQ(tryJoin(), "entered");   // hidden, not closed
    // C was number 3 on the first visit; coming back gives a new number, not the old one.
    EXPECT_EQ(c->client->Me().actor, 4);
    a->client->Disconnect();
    b->client->Disconnect();
    EXPECT_EQ(tryJoin(), "refused 1");   // it went with its last member
}

TEST_F(RoomServiceTest, ARoomClaimsNoMorePlacesThanItCanHave)
{
    Ref<RoomsPlayer> c = Add("C");
    Gather({c}, {.maxPlayers = 255});
    a->client->Disconnect();
    a->client->Connect("1");
    Run(0.1);
    const RoomInfo& listed = *std::ranges::find(a->client->Rooms(), c->client->CurrentRoom()->Name(), &RoomInfo::name);
    EXPECT_EQ(listed.maxPlayers, int(limits.members));
    EXPECT_EQ(c->client->CurrentRoom()->MaxPlayers(), int(limits.members));
}

/// Each time the offender alone is dismissed, and a newcomer still gets in.
TEST_F(RoomServiceTest, NoMemberThrowsAnotherOut)
{
    // Fills up the text so that the whole frame has frameSize bytes: what is written so far and
    // the 2 bytes of the text's length are taken off.
    auto event = [](Kept kept, size_t frameSize) {
        FrameWriter frame(ToService::Event);
        frame.Raw("\x01\0\0\0\0\0"s + char(kept));
        frame.Code(ValueCode::Text);
        frame.Text(std::string(frameSize - frame.Size() - 2, 'x'));
        return frame.Take();
    };
    std::vector<std::string> keptAndRemoved;
    for (size_t i = 0; i <= limits.kept; ++i)
        for (Kept kept : {Kept::WhileSenderStays, Kept::Remove})
            keptAndRemoved.push_back("\x06\x01\0\0\0\0\0"s + char(kept) + "\x09\0\0"s);
    const std::vector<std::pair<std::string, std::vector<std::string>>> cases = {
        {"a frame that can't be relayed", {event(Kept::No, ILink::longestFrame)}},
        {"many kept events", std::vector(limits.kept + 1, event(Kept::WhileSenderStays, 20))},
        {"many events that are kept for a moment", keptAndRemoved},
        {"large kept events", std::vector(3, event(Kept::WhileSenderStays, 10000))},
    };
    for (const auto& [name, frames] : cases)
    {
        Ref<ILink> offender = AddRaw();
        offender->Send(hello);
        offender->Send(JoinFrame());
        for (const std::string& frame : frames)
            offender->Send(frame);
        Run(3);   // its share covers them by then
        EXPECT_EQ(CauseOf(offender), 1043) << name;
        EXPECT_EQ(b->client->Players().size(), 2u) << name;
    }

    // One that uses up its own share takes nothing from the others.
    Ref<ILink> greedy = AddMember();
    // Exactly as many as may be kept, so the greedy member stays. B's kept event must not cost B
    // its place, and the newcomer makes four with A, B and the greedy one.
    for (size_t i = 0; i < limits.kept; ++i)
        greedy->Send(event(Kept::WhileSenderStays, 100));
    Run(0.1);
    b->client->Send(1, 1, Receivers::Others, 0, Kept::WhileSenderStays);
    Ref<RoomsPlayer> newcomer = Add("C");
    newcomer->client->Connect("1");
    Run(0.1);
    newcomer->client->Join(a->client->CurrentRoom()->Name());
    Run(0.1);
    EXPECT_EQ(newcomer->client->Players().size(), 4u);
}

TEST_F(RoomServiceTest, AMasterWhoHangsLosesTheRoleButNotItsPlace)
{
    constexpr int first = 1, hanging = 3;   // actors
    Ref<ILink> link = AddMember();
    auto masterAfterPass = [&] {
        a->client->PassMaster(hanging);
        Run(0.1);
        return b->client->Master()->actor;
    };
    EXPECT_EQ(masterAfterPass(), hanging);
    // The silent member is still master 9.6 seconds after A passed the role on, and has lost it by
    // 11.1.
    Run(9.5);
    EXPECT_EQ(b->client->Master()->actor, hanging);
    Run(1.5);   // the others are heard once a second
    EXPECT_EQ(b->client->Master()->actor, first);
    EXPECT_EQ(masterAfterPass(), first) << "a member who hangs can't take the role";

    link->Send(ping);
    Run(0.1);
    EXPECT_EQ(CauseOf(link), 0);
    EXPECT_EQ(b->client->Players().size(), 3u);
    EXPECT_EQ(masterAfterPass(), hanging);
}

TEST_F(RoomServiceTest, AMasterWhoseLineWasAwayIsNotHeldUpByWhatItSentForTheBots)
{
    constexpr int away = 3;   // actor
    Ref<ILink> link = AddMember();
    a->client->PassMaster(away);
    Run(11.5);
    ASSERT_NE(b->client->Master()->actor, away);

    FrameWriter event(ToService::Event);
    event.Raw("\x01\0\0\0\0\0\0\x05"s);
    event.Text(std::string(2000, 'x'));
    for (bool isBack : {true, false})
    {
        CountFrames(link);
        // 100 events of 2000 bytes, then a ping. The sender doesn't hear its own events, so the
        // one frame it gets is the answer to the ping, and shows that the events ahead of it were
        // let through. The first time that takes less than 3 seconds; the second time the same
        // load is still held up.
        for (int i = 0; i < 100; ++i)
            link->Send(event.Bytes());
        link->Send(ping);
        Run(3);
        EXPECT_EQ(CountFrames(link), isBack) << "only at first it has a master's share";
        Run(10);
    }
}

TEST_F(RoomServiceTest, AMasterMustDoMoreThanPing)
{
    const auto master = [this] { return b->client->Master()->name; };
    // One property a second keeps the role with A for 20 seconds. Once that ends, A still has it
    // after 8 seconds, and B has it after 11.
    for (int seconds = 0; seconds < 20; ++seconds)
    {
        a->client->CurrentRoom()->SetProperties({{"ct", seconds}});
        Run(1);
    }
    EXPECT_EQ(master(), "A");
    Run(8);
    EXPECT_EQ(master(), "A");
    Run(3);
    EXPECT_EQ(master(), "B");
}

TEST_F(RoomServiceTest, CostlyRequestsAreLimited)
{
    FrameWriter manyKeys(ToService::Create);
    manyKeys.Raw("\x0A\x03\x09\0\0\x08"s);
    // 10,000 keys of 4 bytes make a frame of about 40,000 bytes, and asking for so many ends the
    // link. The seeker's joins are held back instead: of 100, fewer than 10 are answered in 0.1
    // seconds.
    manyKeys.Short(10000);
    for (int i = 0; i < 10000; ++i)
        manyKeys.Raw("\x05\0\x01k"s);
    manyKeys.Raw("\0\0\x09\0\0"s);
    Ref<ILink> reader = AddRaw(), seeker = AddRaw();
    reader->Send(hello);
    reader->Send(manyKeys.Take());
    seeker->Send(hello);
    for (int i = 0; i < 100; ++i)
        seeker->Send("\x04\0\x01x\0\0\x09\0\0"s);   // joins a room that doesn't exist
    Run(0.1);
    EXPECT_EQ(CauseOf(reader), 1043);
    EXPECT_LT(CountFrames(seeker), 10);
}

TEST_F(SeatsTest, WhoSpawnsNothingGivesUpTheSeat)
{
    Ref<ILink> silent = AddMember(), player = AddMember();   // numbers 3 and 4
    Expect("x can't be spawned");   // on either client
    Expect("x can't be spawned");
    player->Send(SpawnFrame(4001));
    // The silent member joined about 0.2 seconds before, so the two checks look at it some 0.8
    // seconds before its time is up and 1.2 after.
    Run(limits.spawnTime - 1);
    EXPECT_EQ(CauseOf(silent), 0);
    Run(2);
    EXPECT_EQ(CauseOf(silent), 1043);
    EXPECT_EQ(CauseOf(player), 0);
}

TEST_F(RoomServiceTest, WhoOpensARoomBesideANewOneLooksAgain)
{
    Ref<RoomsPlayer> first = Add("C"), second = Add("D");
    for (const Ref<RoomsPlayer>& player : {first, second})
    {
        player->delay = 0.1;
        player->client->Connect("1");
    }
    Run(1);
    first->client->Create({});
    Run(0.04);   // the second can't know of that
    second->log.clear();
    second->client->Create({});
    Run(1);
    // The second asked without knowing of the first's room, so it is refused and gets the news.
    // When it still wants a room of its own, the same request is granted.
    EXPECT_EQ(second->Log(), "refused 5");
    EXPECT_TRUE(std::ranges::count(second->client->Rooms(), first->client->CurrentRoom()->Name(), &RoomInfo::name));
    second->client->Create({});
    Run(1);
    // Log hands out the lines since it was last asked, so the refusal isn't in it again.
    EXPECT_EQ(second->Log(), "created, entered");
}

/// Somebody may fill each room with visitors, to keep friends apart.
TEST_F(SeatsTest, AVisitorIsNotListedAndHisSeatIsWaitedFor)
{
    Ref<RoomsPlayer> host = Add("C");
    Gather({host}, {.maxPlayers = 2});
    host->client->Spawn("Car", {}, {}, Owner::Me, {});
    const std::string room = host->client->CurrentRoom()->Name();
    auto enter = [&](int listedPlayers) {
        Ref<RoomsPlayer> one = Add("D");
        one->client->Connect("1");
        Run(0.2);
        EXPECT_EQ(std::ranges::find(one->client->Rooms(), room, &RoomInfo::name)->players, listedPlayers);
        one->log.clear();
        one->client->Join(room);
        Run(0.2);
        return one;
    };

    // Made from left to right: the visitor takes the second and last seat, and the idler has to
    // wait for it. The lobby still says 1, as the visitor has spawned nothing.
    Ref<RoomsPlayer> visitor = enter(1), idler = enter(1);
    EXPECT_EQ(idler->Log(), "");
    visitor->client->Send(1, std::string(60'000, 'x'), Receivers::One);   // would use up the seat's share of 7 seconds
    Run(0.1);
    visitor->client->Disconnect();
    Run(0.1);
    EXPECT_EQ(idler->Log(), "entered");

    Ref<RoomsPlayer> player = enter(1), late = enter(1);
    EXPECT_EQ(player->Log(), "") << "the idler may be about to play";
    // The idler spawns nothing while somebody waits, so his seat goes to the player after this
    // time. Once the player has spawned, both seats are in real use: the late one is refused and
    // the lobby says 2.
    Run(limits.wantedSpawnTime);
    EXPECT_EQ(player->Log(), "entered");
    player->client->Spawn("Car", {}, {}, Owner::Me, {});
    Run(limits.visitTime);
    EXPECT_EQ(late->Log(), "refused 3") << "players have all seats";
    enter(2);
}

/// His game has spawned its player at once, but what the seat's last member has used holds that up.
TEST_F(SeatsTest, WhoTakesOverAUsedSeatIsNoIdler)
{
    Ref<RoomsPlayer> host = Add("C"), visitor = Add("D"), player = Add("E"), late = Add("F");
    Gather({host, visitor}, {.maxPlayers = 2});
    const std::string room = host->client->CurrentRoom()->Name();
    host->client->Spawn("Car", {}, {}, Owner::Me, {});
    for (const Ref<RoomsPlayer>& one : {player, late})
        one->client->Connect("1");
    Run(5);
    for (int events = 0; events < 4; ++events)
        visitor->client->Send(1, std::string(8000, 'x'), Receivers::One);
    Run(0.1);
    visitor->client->Disconnect();
    for (const char* wanted : {"closed meanwhile", "closed too", room.c_str()})
    {
        player->client->Join(wanted);
        Run(0.1);
    }
    ASSERT_TRUE(player->client->CurrentRoom());
    player->client->Spawn("Car", {}, {}, Owner::Me, {});
    // The late one now waits for a seat while the player's spawn may still be held up; that must
    // not cost the player his place.
    late->client->Join(room);
    Run(10);
    EXPECT_TRUE(player->client->CurrentRoom());
}

/// Visitors may hold the seats of several rooms. His player sees a loading screen meanwhile.
TEST_F(VisitorsStayTest, NobodyWaitsForSeatsWithoutEnd)
{
    Ref<RoomsPlayer> host = Add("C"), visitor = Add("D"), player = Add("E");
    Gather({host, visitor}, {.maxPlayers = 2});
    player->client->Connect("1");
    // Time in the lobby doesn't count as waiting: the join after these 30 seconds still gets its
    // full wait.
    Run(30);
    const auto join = [&] { player->client->Join(host->client->CurrentRoom()->Name()); };
    const auto refusalsAfter = [&](double seconds) {
        Run(seconds);
        return std::ranges::count(player->log, "refused 3");
    };
    join();
    // The wait ends between 19 and 21 seconds. The count runs over the whole log, so the second
    // refusal makes 2; it comes within 0.1 seconds, as a new join doesn't start the wait afresh.
    EXPECT_EQ(refusalsAfter(19), 0);
    EXPECT_EQ(refusalsAfter(2), 1);
    join();
    EXPECT_EQ(refusalsAfter(0.1), 2);
}

TEST_F(RoomServiceTest, NewsWithoutEndKeepNobodyFromOpeningARoom)
{
    Ref<RoomsPlayer> player = Add("C");
    player->delay = 0.1;
    player->client->Connect("1");
    Run(1);
    int tries = 0;
    for (; tries < 20 && !player->client->CurrentRoom(); ++tries)
    {
        player->client->Create({});
        // A's room changes every 25 ms, four times within the player's delay of 0.1 seconds, so
        // what he knows is out of date when his request arrives. The first try fails, but one of
        // the first nine must succeed.
        for (int i = 0; i < 20; ++i)
        {
            a->client->CurrentRoom()->SetOpen(i % 2 == 0);
            Run(0.025);
        }
    }
    EXPECT_GT(tries, 1);
    EXPECT_LT(tries, 10);
}

TEST_F(RoomServiceTest, TheLobbyHearsOfNewRoomsAtOnceButNotWithoutEnd)
{
    Ref<RoomsPlayer> waiting = Add("W");
    waiting->client->Connect("1");
    Run(0.1);
    std::vector<size_t> listed;
    for (int i = 0; i < 5; ++i)
    {
        Gather({Add("C")});
        listed.push_back(waiting->client->Rooms().size());
    }
    // The first number counts A's room and the first new one. The list grows at once up to 4; the
    // next two rooms are held back, and after 5 more seconds all 6 are there.
    EXPECT_EQ(listed, (std::vector<size_t>{2, 3, 4, 4, 4}));
    Run(5);
    EXPECT_EQ(waiting->client->Rooms().size(), 6u);

    a->client->Disconnect();
    b->client->Disconnect();
    Run(5.1);
    EXPECT_EQ(waiting->client->Rooms().size(), 5u);
}
