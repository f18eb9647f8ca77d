/*
 * Plays rooms over real TCP sockets by the wall clock, against a server in this process or one
 * started as a program. The fixture's WaitFor drives the clients: it sleeps, runs a frame and asks
 * its test again, so they get on only while some wait is running. Connect uses it to bring a
 * player into the lobby, from where the tests create, join and send. The last test starts this
 * same binary again as the second player, then stops, continues and kills it.
 */
#include "engine/base/text/Json.h"
#include "engine/rooms/RoomLinks.h"
#include "engine/rooms/SharedView.h"
#include "engine/roomservice/RoomFrames.h"
#include "engine/roomservice/TcpLink.h"
#include "engine/roomservice/TcpRoomServer.h"
#include "tests/engine/rooms/RoomsTest.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;

namespace
{
const std::string key = "of this test";

/// A program of its own, ended with the test.
class Process
{
public:
    // Both lists are taken by value because the C call wants writable character pointers, and
    // these copies live until it is over. words[0] must be a path, as posix_spawn doesn't search
    // PATH. The variables given come ahead of the inherited ones.
    Process(std::vector<std::string> words, std::vector<std::string> environment = {})
    {
        for (char** variable = environ; *variable; ++variable)
            environment.push_back(*variable);
        posix_spawn(&m_id, words[0].c_str(), nullptr, nullptr, Pointers(words).data(), Pointers(environment).data());
    }
    ~Process() { End(); }
    Process(const Process&) = delete;

    void Signal(int signal) { kill(m_id, signal); }
    // SIGKILL ends a stopped process too, so the wait returns, and waiting leaves no zombie
    // behind. The id becomes 0 on the way: the destructor after an explicit End does nothing and
    // can't hit a process that has got the same id since.
    void End()
    {
        if (m_id <= 0)
            return;
        Signal(SIGKILL);
        waitpid(std::exchange(m_id, 0), nullptr, 0);
    }

private:
    // By reference, since the pointers hold only while the caller's own strings live unchanged.
    // The null marks the end of the list for the new program.
    static std::vector<char*> Pointers(std::vector<std::string>& texts)
    {
        std::vector<char*> pointers;
        for (std::string& text : texts)
            pointers.push_back(text.data());
        pointers.push_back(nullptr);
        return pointers;
    }

    pid_t m_id = 0;
};

/// Frames at the pace of the wall clock.
struct RoomProcessTest : EngineTest
{
    void SetUp() override
    {
        Write("project.json", "{}");
        Write("resources/Flag.object.json", R"({ "SharedView": {} })");
        Start();
    }

    /// Returns whether the test came true within this time, which is ample even on a busy machine.
    bool WaitFor(const std::function<bool()>& test, double seconds = 60)
    {
        // 60 seconds give 6000 rounds of 10 ms, and in truth more time, as the frames take theirs.
        // A test that came true is asked once more for the result, so it must bear being called
        // again.
        for (int frames = int(seconds * 100); frames > 0 && !test(); --frames)
        {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            Frame(0.01);
        }
        return test();
    }

    /// Connected over TCP.
    Ref<RoomsPlayer> Connect(const std::string& name, const std::string& address)
    {
        Ref<RoomsPlayer> player = New<RoomsPlayer>(name, MakeRoomLinks(Time(), address), key);
        player->client->Connect("1");
        EXPECT_TRUE(WaitFor([&] { return player->client->State() == RoomState::Lobby && !player->log.empty(); }));
        return player;
    }
};

const std::string thisProgram = std::filesystem::read_symlink("/proc/self/exe");
}

/// But nobody stays for long after he has left, to be relayed what goes over his share.
TEST_F(RoomProcessTest, FinalMessagesAreSentOverTcp)
{
    constexpr int messages = 20;
    // The 20 messages make 160,000 bytes. A share of 1,048,576 a second covers them, so all 20 and
    // the line "-second" must arrive, 21 in all. With 8192 a second the count must differ, though
    // the departure is still heard of.
    for (int share : {1 << 20, 8 * 1024})
    {
        TcpRoomServer server("127.0.0.1:0", {.bytesPerSecond = share});
        std::string address = "localhost:" + std::to_string(server.Port());
        Ref<RoomsPlayer> first = Connect("first", address);
        first->client->Create({});
        ASSERT_TRUE(WaitFor([&] { return bool(first->client->CurrentRoom()); }));
        Ref<RoomsPlayer> second = Connect("second", address);
        second->client->Join(first->client->CurrentRoom()->Name());
        ASSERT_TRUE(WaitFor([&] { return bool(second->client->CurrentRoom()); }));

        std::string block(8000, 'x');
        for (int i = 0; i < messages; ++i)
            second->client->Send(uint8_t(i), block, Receivers::Others);
        second->client->Disconnect();
        second = nullptr;   // at once, as when the program ends
        // No frame has run since the sends, so only older lines go and the count starts with the
        // first message.
        first->log.clear();
        EXPECT_TRUE(WaitFor([&] { return !first->log.empty() && first->log.back() == "-second"; }));
        EXPECT_EQ(first->log.size() == messages + 1, share > messages * 8000) << first->log.size();
    }

    Ref<RoomsPlayer> nobody = New<RoomsPlayer>("nobody", MakeRoomLinks(Time(), "127.0.0.1:1"));
    nobody->client->Connect("1");
    EXPECT_TRUE(WaitFor([&] { return !nobody->log.empty() && nobody->log.back() == "failed 1023"; }));
}

/// Each write is small, but the room has as many properties as it may, and the lobby's list shows them all.
TEST_F(RoomProcessTest, ManyWhoWriteWithoutPauseHoldUpNobodyElse)
{
    constexpr int writers = 64, writesOfEach = 4500, properties = 60;
    constexpr int longestAnswer = 300;   // milliseconds
    const RoomCodec codec;
    ValueMap values;
    ValueList keys;
    for (int i = 0; i < properties; ++i)
        values.Set(keys.emplace_back("the name of property " + std::to_string(i)), std::string(200, 'x'));
    FrameWriter hello(ToService::Hello), create(ToService::Create), write(ToService::Set);
    hello.Byte(roomProtocol);
    for (const char* text : {"", "1", ""})
        hello.Text(text);
    create.Byte(10);   // members
    create.Byte(OpenFlag | VisibleFlag);
    for (const Value& value : {Value(values), Value(keys), Value(ValueList())})
        codec.Write(create, value);
    create.Text("writer");
    codec.Write(create, ValueMap());
    write.Short(0);   // no flags
    codec.Write(write, ValueMap{{keys.front(), 7}});

    TcpRoomServer server("127.0.0.1:0");
    const std::string address = "127.0.0.1:" + std::to_string(server.Port());
    Ref<RoomsPlayer> witness = Connect("witness", address);
    std::vector<Ref<TcpLink>> links;
    for (int i = 0; i < writers; ++i)
    {
        Ref<TcpLink> link = links.emplace_back(New<TcpLink>(address));
        for (const FrameWriter& frame : {hello, create})
            link->Send(frame.Bytes());
        // 64 links with 4500 writes each queue 288,000 frames before the witness is measured.
        for (int count = 0; count < writesOfEach; ++count)
            link->Send(write.Bytes());
    }
    int slowest = 0;
    // Meant to run its full 8 seconds, so the result is ignored: it ends early only when an answer
    // has taken too long. The raw links belong to no client and have to be moved by hand.
    WaitFor(
        [&] {
            for (const Ref<TcpLink>& link : links)
                link->Move();
            return (slowest = std::max(slowest, witness->client->RoundTrip())) > longestAnswer;
        },
        8);
    EXPECT_LT(slowest, longestAnswer);
}

/// The other player of the next test; runs as a program of its own.
TEST_F(RoomProcessTest, DISABLED_Peer)
{
    Ref<RoomsPlayer> peer = Connect("peer", getenv("ROOMS_ADDRESS"));
    ASSERT_TRUE(WaitFor([&] { return !peer->client->Rooms().empty(); }));
    peer->client->Join(peer->client->Rooms()[0].name);
    ASSERT_TRUE(WaitFor([&] { return bool(peer->client->CurrentRoom()); }));
    peer->client->Spawn("Flag", {1, 2, 3}, {}, Owner::Me, {"mine"});
    int answered = 0;
    // False each time, so the peer answers for the whole minute unless it is killed first. The
    // index outlives the frames, so a line is answered once: "1:1=7" goes back as the text of an
    // event 2, which the asker logs as "2:2=1:1=7".
    WaitFor([&] {
        for (; answered < int(peer->log.size()); ++answered)
            if (peer->log[size_t(answered)].starts_with("1:"))
                peer->client->Send(2, peer->log[size_t(answered)], Receivers::Others);
        return false;
    });
}

TEST_F(RoomProcessTest, APlayerOfAnotherProgramMayStallButNotDie)
{
    std::string serverProgram = std::filesystem::path(thisProgram).parent_path() / "dustline-server";
    if (!std::filesystem::exists(serverProgram))
        GTEST_SKIP() << "dustline-server has not been built";

    // Port 0 lets the system choose. This server lives only for the one statement, after which the
    // number can go into the settings of the real one.
    int port = TcpRoomServer("127.0.0.1:0").Port();   // free again
    std::string address = "127.0.0.1:" + std::to_string(port);
    std::ofstream(folder / "settings.json")
        << Json::Object({{"signingKey", key}, {"rooms", Json::Object({{"address", address}})}}).Write();
    Process server(
        {serverProgram, "--port", "0", "--settings", folder / "settings.json", "--database", folder / "server.db"});
    // The program needs time before it listens, so each round tries a fresh link and gives it up
    // as soon as it has ended.
    ASSERT_TRUE(WaitFor([&] {
        TcpLink probe(address);
        WaitFor([&] {
            probe.Move();
            return probe.IsOpen() || probe.HasEnded();
        });
        return probe.IsOpen();
    }));

    Ref<RoomsPlayer> stranger = New<RoomsPlayer>("stranger", MakeRoomLinks(Time(), address), "another key");
    stranger->client->Connect("1");
    EXPECT_TRUE(WaitFor([&] { return !stranger->log.empty() && stranger->log.back() == "failed 32767"; }));

    Ref<RoomsPlayer> player = Connect("player", address);
    player->client->Create({});
    for (const char* name : {"GTEST_TOTAL_SHARDS", "GTEST_SHARD_INDEX"})
        unsetenv(name);   // or the peer would only run its share of the one test
    Process peer({thisProgram, "--gtest_filter=RoomProcessTest.DISABLED_Peer", "--gtest_also_run_disabled_tests"},
        {"ROOMS_ADDRESS=" + address});
    ASSERT_TRUE(WaitFor([&] { return player->made.size() == 1; }));
    EXPECT_EQ(player->made[0]->Position(), (Vec3{1, 2, 3}));
    EXPECT_EQ(player->made[0]->Get<SharedView>()->Values(), ValueList{"mine"});
    player->client->Spawn("Flag", {}, {}, Owner::Me, {});   // who doesn't play loses his seat

    auto hasAnswer = [&](int question) {
        player->client->Send(1, question, Receivers::Others);
        std::string answer = "2:2=1:1=" + std::to_string(question);
        return WaitFor([&] { return !player->log.empty() && player->log.back() == answer; });
    };
    EXPECT_TRUE(hasAnswer(7));
    peer.Signal(SIGSTOP);
    // Here the wait must run out: for 12 seconds the stopped peer keeps its place.
    EXPECT_FALSE(WaitFor(
        [&] {
            player->client->CurrentRoom()->SetProperties({{"ct", 1}});   // or else the master would count as idle
            return player->client->Players().size() < 2;
        },
        12));
    peer.Signal(SIGCONT);
    EXPECT_TRUE(hasAnswer(8));

    peer.End();
    // The system closes the sockets of a killed process, so the loss shows within 5 seconds, where
    // a silence of 12 did not count as one. The object that the peer spawned goes with it.
    EXPECT_TRUE(WaitFor([&] { return player->client->Players().size() < 2; }, 5));
    EXPECT_FALSE(player->made[0]);
    EXPECT_EQ(player->log.back(), "-peer");
}
