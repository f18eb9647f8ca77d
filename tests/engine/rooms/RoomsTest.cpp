/*
 * Sets up the service and the players that the room tests share. A player's client asks the player
 * for a link, which joins it to the service through a pair of memory links. What the client then
 * reports goes through Note into the player's record. The service ticks at the start of a frame,
 * so tests have to let frames pass before they look.
 */
#include "tests/engine/rooms/RoomsTest.h"

#include "engine/base/Format.h"
#include "engine/roomservice/MemoryLink.h"
#include "engine/scene/inject/Binder.h"

using namespace engine;

namespace
{
/// An object of its own, because a client keeps its factory alive, and the player keeps the client.
struct PlayersFactory final : Object, virtual IObjectFactory
{
    explicit PlayersFactory(RoomsPlayer& player) : player(player) {}

    Ref<SceneObject> Make(const std::string& path, Vec3 position, Rotation rotation) override
    {
        const Ref<RoomsPlayer> owner = player.Lock();
        return owner->made.emplace_back(owner->services.Create(path, {position, rotation}));
    }

    // Weak, since a strong reference would close a ring of player, client and factory, and none of
    // them would be freed.
    Weak<RoomsPlayer> player;
};
}

RoomsPlayer::RoomsPlayer(const std::string& name, std::function<Ref<ILink>()> makeLink, const std::string& key)
    : services(&Services::Project()),
      client(New<RoomClient>(Time(), std::move(makeLink), "", key))
{
    client->Me().name = name;
    client->AddListener(*this);
    client->AddReceiver(*this);
    client->SetFactory(New<PlayersFactory>(*this));
    client->FollowFrames();
    // Objects made through these services get this player's client injected, so several members
    // can live side by side in one program.
    services.Bind().Contract<RoomClient>().FromInstance(client);
}

// The link is made anew when the client asks for one, so link and its delay are those of the
// latest connection. The service is held by reference and has to outlive such requests.
RoomsPlayer::RoomsPlayer(const std::string& name, RoomService& service)
    : RoomsPlayer(name, [this, &service]() -> Ref<ILink> {
          auto [mine, its] = MemoryLink::Pair();
          service.Accept(its);
          link = New<TestLink>(Time(), mine);
          link->delay = delay;
          return link;
      })
{
}

void RoomsPlayer::Note(const std::string& line)
{
    log.push_back(line);
    if (onNote)
        onNote(line);
}

void RoomsPlayer::OnRoomEvent(const RoomEvent& event)
{
    Note(Format("{0}{1}:{2}={3}", event.isReplay ? "old " : "", event.sender, int(event.code), event.content));
}

void RoomsTest::SetUp()
{
    Write("project.json", R"({ "firstScene": "first" })");
    Write("scenes/first.scene.json", R"({ "objects": [] })");
    Frame();
    service = New<RoomService>(Time(), random, limits, key);
    World::Current().AtFrameStart().Add(Bind<&RoomService::Tick>(&*service));
}

void RoomsTest::TearDown()
{
    Stop();
    all.clear();
}

Ref<RoomsPlayer> RoomsTest::Add(const std::string& name)
{
    all.push_back(New<RoomsPlayer>(name, *service));
    return all.back();
}

// A player is in the room before the next one connects, which fixes the numbers. The records of
// players who were not passed in are cleared too.
void RoomsTest::Gather(std::vector<Ref<RoomsPlayer>> players, RoomOptions options)
{
    for (const Ref<RoomsPlayer>& player : players)
    {
        player->client->Connect("1");
        Run(0.5);
        if (player == players.front())
            ASSERT_TRUE(player->client->Create(options));
        else
            ASSERT_TRUE(player->client->Join(players.front()->client->CurrentRoom()->Name()));
        Run(0.5);
        ASSERT_TRUE(player->client->CurrentRoom());
    }
    for (const Ref<RoomsPlayer>& player : all)
        player->log.clear();
}

Ref<ILink> RoomsTest::AddRaw(const std::string& host)
{
    auto [mine, its] = MemoryLink::Pair();
    service->Accept(its, host);
    return mine;
}
