/*
 * Lets one game in this process meet bare room clients, the peers, over links that stay within the
 * process. EnterHangarWithRooms makes the link factory that the game and its peers share, so it
 * has to run before a peer is connected. OpenRoom brings the game into a room, AddPeer joins that
 * room by its name, and RunUntilBattleStarts takes the battle to its start. Meanwhile a log
 * handler collects warnings, which TakeWarnings counts.
 */
#include "tests/game/multiplayer/RoomBattleTest.h"

#include "engine/base/Log.h"
#include "engine/rooms/RoomLinks.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;
using namespace KV;

RoomBattleTest::RoomBattleTest()
{
    Write("resources/PeerView.object.json", R"({ "SharedView": {} })");
    SetBots(0);
    SetRoomTime(3);
    // Warnings are noted before anything else. The line about the destroyed room is counted and
    // goes no further, while others are passed on to the next handler.
    m_warningsHandler = Log::AddHandler([this](const Log::Line& line, const auto& next) {
        if (line.kind == LogKind::Warning)
            m_warnings.push_back(line.text);
        if (line.text == "Room was destroyed while reconnecting")
            ++refusals;
        else
            next(line);
    });
}

// The handler holds this object, so it must not outlive it.
RoomBattleTest::~RoomBattleTest() { Log::RemoveHandler(m_warningsHandler); }

void RoomBattleTest::TearDown()
{
    // The peers go first, while the game and its services still exist.
    for (const Ref<Peer>& peer : m_peers)
        peer->Leave();
    RoadTest::TearDown();
}

void RoomBattleTest::EnterHangarWithRooms()
{
    StartInHangar();
    m_makeLink = MakeRoomLinks(Time(), "", limits);
    // Runs for each new connection of the game, so gameLink is the latest one. While isServiceDown
    // is set, a link is broken before the game gets it.
    Rooms().SetLinks([this]() -> Ref<ILink> {
        gameLink = New<TestLink>(Time(), m_makeLink());
        if (isServiceDown)
            gameLink->Break();
        return gameLink;
    });
}

void RoomBattleTest::ClickBattle() { Click(*View(KELWindow::PanelBot).Here().Find("Battle")); }

void RoomBattleTest::OpenRoom()
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    LoadBattle();
    ASSERT_TRUE(RunUntil([] { return Rooms().CurrentRoom() && Rooms().CurrentRoom()->IsOpen(); }));
    Run(0.1);
}

Peer& RoomBattleTest::ConnectPeer(const std::string& name, ValueMap properties)
{
    Services& scene = Services::Active();
    Peer& peer = *m_peers.emplace_back(New<Peer>(m_makeLink, name));
    scene.BecomeActive();   // the peer's own container has taken its place
    // Set before Connect, so that the peer has its properties from the start.
    peer.Client().Me().properties = std::move(properties);
    peer.Client().Connect(Services::Project().Get<IDevelopmentData>()->PhotonVersion());
    EXPECT_TRUE(RunUntil([&] { return peer.Client().IsConnected(); }));
    return peer;
}

Peer& RoomBattleTest::AddPeer(const std::string& name, PlayerIdentity identity, ValueMap properties)
{
    Peer& peer = ConnectPeer(name, std::move(properties));
    peer.Client().Join(Rooms().CurrentRoom()->Name());
    EXPECT_TRUE(RunUntil([&] { return bool(peer.Client().CurrentRoom()); }, 1));
    identity.country = "us";
    peer.Introduce(identity);
    // The team is -1 until the peer has taken one.
    EXPECT_TRUE(RunUntil([&] { return peer.Team() >= 0; }, 1));
    return peer;
}

void RoomBattleTest::RunUntilBattleStarts()
{
    ChooseCar(Dustfinch);
    ASSERT_TRUE(RunUntil([] { return Battle().BattleStarted(); }));
    Run(0.1);
}

void RoomBattleTest::PassMasterTo(const Peer& peer)
{
    Rooms().PassMaster(peer.Id());
    // Waits for both sides: the peer must know its role, and the game must see a master.
    ASSERT_TRUE(RunUntil([&] { return peer.Client().IsMaster() && Rooms().Master(); }, 1));
}

void RoomBattleTest::AnswerBox(const std::string& button)
{
    Run(1);
    Click(View(KELWindow::MessageBox, "Main/" + button));
}

void RoomBattleTest::CloseResult()
{
    if (RunUntilOpen(KELWindow::BattleResult, 3))
        Press(Key::Esc);
    Run(1);
}

RoomClient& RoomBattleTest::Rooms() { return *Services::Project().Get<RoomClient>(); }

IPlayerListInfo& RoomBattleTest::Players() { return Services::Project().Get<IMainData>()->PlayerListInfo(); }

IUnitBehaviour& RoomBattleTest::Vehicle(int playerId) { return *Battle().Units().Get(playerId); }

int RoomBattleTest::TakeWarnings(const std::string& text)
{
    auto holdsText = [&](const std::string& warning) { return warning.find(text) != std::string::npos; };
    // Empties the list, including warnings that don't match, so a second call counts only what
    // came after the first.
    return int(std::ranges::count_if(std::exchange(m_warnings, {}), holdsText));
}
