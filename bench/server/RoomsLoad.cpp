#include <future>
#include <sys/epoll.h>

#include "bench/server/LoadedServer.h"
#include "engine/roomservice/RoomCodec.h"
#include "engine/roomservice/RoomFrames.h"

using namespace engine;
using namespace std::chrono_literals;
using namespace std::string_literals;
using SteadyClock = LoadedServer::Clock;

namespace
{

const std::string Hello = "\x01"s + char(roomProtocol) + "\0\0\0\x01"s + "1\0\0"s;
const std::string NamelessPlayer = "\0\0\x09\0\0"s;
const std::string CreateRoom = "\x03\x0A\x03\x09\0\0\x08\0\0"s + NamelessPlayer;   // of ten, open and visible

double Seconds() { return std::chrono::duration<double>(SteadyClock::now().time_since_epoch()).count(); }

/// A client of the room service that speaks in plain frames.
struct Member
{
    RawConnection Link;
    std::string Received;
    std::string Room;
    int Actor = 0;

    explicit Member(const LoadedServer& server) : Link(server.ConnectRooms()) { Send(Hello); }

    void Send(std::string_view frame) const
    {
        FrameWriter whole;
        whole.Int(int(frame.size()));
        whole.Raw(frame);
        Link.Send(whole.Bytes());
    }

    /// Hands each frame that has arrived to the function. Returns false when nothing came.
    bool Read(double patience, const std::function<void(ToClient, FrameReader&)>& take)
    {
        const std::string bytes = Link.Receive(patience).value_or("");
        Received += bytes;
        size_t used = 0;
        for (;;)
        {
            FrameReader stream(std::string_view(Received).substr(used));
            FrameReader frame(stream.Raw(size_t(stream.Int())));
            if (stream.IsBad())
                break;
            used = Received.size() - stream.Rest().size();
            take(ToClient(frame.Byte()), frame);
        }
        Received.erase(0, used);
        return !bytes.empty();
    }

    /// Joins the room, or creates one when no name is given.
    bool Enter(const std::string& room = "")
    {
        FrameWriter join(ToService::Join);
        join.Text(room);
        Send(room.empty() ? CreateRoom : join.Bytes() + NamelessPlayer);
        auto take = [&](ToClient kind, FrameReader& frame) {
            if (kind != ToClient::Entered)
                return;
            frame.Byte();
            Room = frame.Text();
            Actor = frame.Int();
        };
        while (Actor == 0 && Read(5, take))
        {
        }
        return Actor != 0;
    }

    /// A state of the size of a car's, stamped with the present time.
    void SendState() const
    {
        FrameWriter state(ToService::States);
        state.Double(Seconds());
        state.Short(1);
        state.Int(Actor * viewsOfEach + 1);
        state.Code(ValueCode::Text);
        state.Text(std::string(60, 'x'));
        Send(state.Bytes());
    }
};

/// Reads the states of every member whose place leaves this remainder, and returns how long each was under way.
std::vector<double> ReadStates(std::vector<Member>& members, size_t remainder, size_t step, SteadyClock::time_point end)
{
    const int ready = epoll_create1(EPOLL_CLOEXEC);
    for (size_t i = remainder; i < members.size(); i += step)
    {
        epoll_event event{.events = EPOLLIN, .data{.u64 = i}};
        epoll_ctl(ready, EPOLL_CTL_ADD, members[i].Link.Socket(), &event);
    }
    std::vector<double> times;
    while (SteadyClock::now() < end)
    {
        epoll_event events[64];
        for (const epoll_event& event : std::span(events, std::max(epoll_wait(ready, events, 64, 10), 0)))
            members[event.data.u64].Read(0, [&](ToClient kind, FrameReader& frame) {
                frame.Raw(5);   // sender and replay flag
                if (kind == ToClient::States)
                    times.push_back((Seconds() - frame.Double()) * 1000);
            });
    }
    close(ready);
    return times;
}

/// 100 rooms of ten who each send 20 states a second: 99 of 100 should be relayed within 20 ms. 900,000 arrive in all.
void LoadFullRooms(benchmark::State& state)
{
    constexpr int rooms = 100, inRoom = 10, rate = 20, seconds = 5, readers = 3;
    LoadedServer server;
    std::vector<Member> members;
    for (int i = 0; i < rooms * inRoom; ++i)
    {
        const std::string room = i % inRoom ? members.back().Room : "";
        members.emplace_back(server).Enter(room);
    }

    std::vector<double> times;
    for (auto _ : state)
    {
        const auto begin = SteadyClock::now();
        std::vector<std::future<std::vector<double>>> reading;
        for (int i = 0; i < readers; ++i)
            reading.push_back(std::async(
                std::launch::async, ReadStates, std::ref(members), i, readers, begin + seconds * 1s + 500ms));
        for (size_t sent = 0; sent < members.size() * rate * seconds; ++sent)
        {
            if (sent % rate == 0)
                std::this_thread::sleep_until(begin + sent * 1'000'000us / (members.size() * rate));
            members[sent * 101 % members.size()].SendState();   // the members of a room don't send together
        }
        for (auto& reader : reading)
            std::ranges::copy(reader.get(), std::back_inserter(times));
    }
    LoadedServer::Report(state, times);
}

std::string LargeEvent(bool isKept, size_t bytes)
{
    FrameWriter frame(ToService::Event);
    frame.Raw("\x01\0\0\0\0\0"s + char(isKept));
    frame.Code(ValueCode::Text);
    frame.Text(std::string(bytes, 'x'));
    return frame.Take();
}

/// Silent links, full caches, members who never read, frames that never end, searches and writes without a pause: after
/// each a newcomer should get into a room, and the server should stay below 200 MiB.
void LoadRoomAttacks(benchmark::State& state)
{
    LoadedServer server;
    const std::function<void(Member&, const std::string& room)> attacks[]{
        [](Member&, const std::string&) {},
        [](Member& member, const std::string& room) {
            member.Enter(room);
            member.Send(LargeEvent(true, 24'000));
        },
        [](Member& member, const std::string& room) {
            member.Enter(room);
            for (int i = 0; i < 4; ++i)
                member.Send(LargeEvent(false, 60'000));
        },
        [](Member& member, const std::string&) { member.Link.Send("\0\x01\0\0"s + std::string(65'000, 'x')); },
        [](Member& member, const std::string&) {
            for (int i = 0; i < 100; ++i)
                member.Send("\x04\0\x01x"s + NamelessPlayer);
        },
        [](Member& member, const std::string& room) {
            member.Enter(room);
            for (int i = 0; i < 1000; ++i)
                member.Send("\x05\0\0\x09\0\x01\x05\0\x01k\0"s);
        },
    };
    std::vector<double> times;
    for (auto _ : state)
        for (const auto& attack : attacks)
        {
            std::vector<Member> attackers;
            for (int i = 0; i < 1000; ++i)
            {
                const std::string room = i % 10 ? attackers.back().Room : "";
                attack(attackers.emplace_back(server), room);
            }
            times.push_back(LoadedServer::Milliseconds([&] { state.counters["failures"] += !Member(server).Enter(); }));
        }
    LoadedServer::Report(state, times);
    state.counters["peak_MiB"] = server.PeakMebibytes();
}

}

LOAD_BENCHMARK(LoadFullRooms);
LOAD_BENCHMARK(LoadRoomAttacks);
