/*
 * Drives the game as an ordinary member of a running battle and lets three peers send it events,
 * calls, vehicles and streamed states, some rightful and some forged. The fixture lets the peers
 * join in the order of their fixed ids, waits for the start and only then passes the master role
 * to peer 2. Each peer sends in turn, and the logged refusals tell whether the game took the
 * message. The first tests check who may send what. The later ones check how much a rightful
 * sender may ask for and what becomes of broken or absurd values.
 */
#include "engine/base/Log.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/ChatMessage.h"
#include "game/interfaces/multiplayer/HistoryItem.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "tests/game/multiplayer/RoomBattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
// The ids of the peers follow from the order in which SetUp() adds them, after the game with id 1.
// Changing that order changes who plays which role.
constexpr int master = 2, member = 3, other = 4, bot = 900, nobody = -1;   // player ids
constexpr int burning = 3;   // a buff
constexpr int tooMuch = 100'000;   // hit points
using Senders = std::set<int>;

/// Counts the events that reach the dispatcher's handlers, and keeps them from the game's own.
struct EventTrap final : Object
{
    // Priority 0 comes before the game's own handlers, so cancelling the event for the next
    // priority keeps them from acting. An accepted BattleStart or UnitKilled therefore changes
    // nothing for the rows that follow.
    explicit EventTrap(EventId id) { Dispatcher::Subscribe(id, Bind<&EventTrap::OnEvent>(this), 0); }
    void OnEvent(EventId, const EventInfo& info)
    {
        ++count;
        info.CancelForNextPriority();
    }
    int count = 0;
};

// For events whose content is a list of mixed values instead of a fixed row of numbers.
Ref<EventInfo> List(ValueList values) { return New<EventInfo_U>(std::move(values)); }

/// The game is a plain member here. The master and the two others are peers. It is of one team with `member`.
class SenderRightsTest : public RoomBattleTest
{
protected:
    void SetUp() override
    {
        ASSERT_NO_FATAL_FAILURE(OpenRoom());
        for (const char* name : {"master", "member", "other"})
        {
            Peer& peer = AddPeer(name);
            // The pointer stays valid while more peers are added, because the fixture keeps
            // references to the peers and not the peers themselves.
            peers[peer.Id()] = &peer;
        }
        ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
        // The game created the room and leads it through the start. It becomes a plain member only
        // now, so the tests begin with a battle that started in the regular way.
        PassMasterTo(*peers[master]);
    }

    /// Lets each peer send, and returns those that the game did not refuse.
    Senders Accepted(const std::function<void(Peer&)>& send)
    {
        Senders accepted;
        for (auto [id, peer] : peers)
        {
            // Discards the warnings so far, so that a refusal is counted for the peer who caused
            // it.
            TakeWarnings("");
            send(*peer);
            Run(0.08);
            // Silence counts as acceptance, so a message that never arrived would look accepted
            // too. Where that matters, the caller also checks an effect, as the event table does
            // with its trap.
            if (TakeWarnings("refused: ") == 0)
                accepted.insert(id);
        }
        return accepted;
    }

    VehicleCreation BotVehicle()
    {
        // A bot belongs to the room and not to a member, so its vehicle is created for the room
        // and not marked as a player's.
        VehicleCreation vehicle = peers[master]->NewVehicle(bot, Owner::Room);
        vehicle.isPlayer = false;
        return vehicle;
    }

    std::map<int, Peer*> peers;
};
}

TEST_F(SenderRightsTest, EachEventIsTakenOnlyFromWhoMaySendIt)
{
    // Both buffs have to run before the rows that stop them. Other has caused the one on member,
    // which is why he may stop it there as well.
    peers[other]->Send(EventId::StartBuff, *List({member, other, burning, 0}));
    peers[other]->Send(EventId::StartBuff, *List({other, other, burning, 0}));
    // Gives the bot a car, so that the master may name it as the shooter. Bot + 1 stays without
    // one, and a hit in its name is taken from nobody.
    peers[master]->CreateVehicle(BotVehicle());
    // With 300 hit points full is {0, 300, 300} and hurt {0, 1, 300}: y is what is left and z the
    // most there can be.
    const Vec3 full = Vec3{0, 1, 1} * float(HitPointsOf(member));
    const Vec3 hurt{0, 1, full.z};
    // Each row has an event, its content and the peers from whom the game takes it. For a hit on
    // the game by other, these are other himself and the master; member is refused because he
    // speaks for somebody else. An empty set means that not even the master may send it.
    const std::tuple<EventId, Ref<EventInfo>, Senders> rows[] = {
        {EventId::StopBuff, List({member, burning}), {master, member, other}},
        {EventId::StopBuff, List({other, burning}), {master, other}},
        {EventId::StopBuff, List({member, burning + 1}), {master, member, other}},   // has ended already
        {EventId::StartUnitsSpawn, New<EventInfo_SimpleEvent>(), {master}},
        {EventId::RoomClose, New<EventInfo_SimpleEvent>(), {master}},
        {EventId::BattleStart, New<EventInfo_I>(0), {master}},
        {EventId::TeamScoreChanged, New<EventInfo_II>(5, 0), {master}},
        {EventId::SpawnBonus, New<EventInfo_III>(1, 0, 3), {master}},
        {EventId::PlayerTeamChanged, New<EventInfo_IIII>(member, 1, 0, 0), {master}},
        {EventId::TankOutOfTime, New<EventInfo_I>(member), {member}},
        {EventId::UnitKilled, New<EventInfo_II>(member, other), {member}},
        {EventId::UnitKilled, New<EventInfo_II>(me, other), {}},
        {EventId::UnitKilled, New<EventInfo_II>(bot, other), {master}},
        {EventId::UnitSelected, New<EventInfo_II>(member, 1), {member}},
        {EventId::CollectBonus, New<EventInfo_II>(1, me), {master, member, other}},
        {EventId::ShellHit, New<EventInfo_IIIIV>(me, 10, other, 0, Vec3()), {master, other}},
        {EventId::ShellHit, New<EventInfo_IIIIV>(me, 10, bot, 0, Vec3()), {master}},
        {EventId::ShellHit, New<EventInfo_IIIIV>(me, 10, bot + 1, 0, Vec3()), {}},   // has shown no car
        {EventId::ShellHit, New<EventInfo_IIIIV>(me, 10, me, 0, Vec3()), {master}},   // a barrel
        {EventId::ShellHit, New<EventInfo_IIIIV>(me, 10, member, 0, Vec3()), {}},
        {EventId::ShellHit, New<EventInfo_IIIIV>(me, -10, other, 0, Vec3()), {}},
        {EventId::ShellHit, New<EventInfo_IIIIV>(me, tooMuch, other, 0, Vec3()), {}},
        {EventId::StartBuff, List({me, member, burning, 0}), {master, member}},
        {EventId::StartBuff, List({member, nobody, burning, 0}), {master, member}},
        {EventId::StartBuff, List({member, member, "fire", 1}), {}},
        {EventId::UseBuffBlocker, List({member, std::vector{burning}, true}), {member}},
        {EventId::UnitHealthChanged, List({member, other, -5, full, false}), {master, member, other}},   // a heal
        {EventId::UnitHealthChanged, List({member, other, 5, full, false}), {master, member}},
        {EventId::UnitHealthChanged, List({member, other, tooMuch, full, false}), {}},
        {EventId::UnitHealthChanged, List({member, me, 5, full, false}), {}},
        {EventId::UnitHealthChanged, List({member, member, 5, full, false}), {master, member}},   // a barrel
        {EventId::UnitHealthChanged, List({member, nobody, 5, full, false}), {master, member}},
        {EventId::UnitHealthChanged, List({member, other, -5, hurt, false}), {master, member}},
        {EventId::UnitHealthChanged, List({member}), {}},
        {EventId::StartBurstFireWithPos, List({member, 0, Vec3(), Vec3::Up}), {member}},
        {EventId::TankTakesDamage, List({me, 100, member}), {}},
        {EventId::TroubleDisconnect, New<EventInfo_SimpleEvent>(), {}},
        {EventId::NowImMaster, New<EventInfo_B>(false), {}},
    };
    for (int row = 0; const auto& [id, info, senders] : rows)
    {
        SCOPED_TRACE(NameOf(id) + ", row " + std::to_string(++row));
        // A new trap for each row starts its count at 0.
        Ref<EventTrap> trap = New<EventTrap>(id);
        EXPECT_EQ(Accepted([&](Peer& peer) { peer.Send(id, *info); }), senders);
        // The number of events that got through has to match the number of senders who weren't
        // refused. Neither a silent loss nor a refusal that still lets the event pass would
        // satisfy both checks.
        EXPECT_EQ(trap->count, int(senders.size()));

        // Cut short, not even the master's gets through.
        Dispatcher::PhotonEventAdapter whole;
        whole.eventId = id;
        whole.eventInfo = info;
        std::vector<uint8_t> bytes = Dispatcher::PhotonEventAdapter::SerializeAdapter(whole);
        // Sends every shorter beginning of the event, from no byte at all to all but the last. The
        // master is the sender each time and is accepted in many rows, so only the missing bytes
        // can be the reason to drop it.
        for (size_t size = 0; size < bytes.size(); ++size)
            peers[master]->SendEventBytes({bytes.begin(), bytes.begin() + long(size)});
        Run(0.08);
        // Each piece reaches the game and the two other peers. These three receivers equal
        // peers.size(), so an event of 20 bytes gives 60 warnings.
        EXPECT_EQ(TakeWarnings("dropped: an unreadable event"), int(bytes.size() * peers.size())) << "here and there";
        EXPECT_EQ(trap->count, int(senders.size()));
    }
}

TEST_F(SenderRightsTest, TheMasterTellsNobodyAloneWhatConcernsTheWholeRoom)
{
    // From here on his events go to the game alone. The others would not learn of them, and the
    // games would no longer agree about the teams.
    peers[master]->addressee = me;
    const int team = Service<IMainData>().PlayerListInfo().MyTeam();
    peers[master]->Send(EventId::PlayerTeamChanged, EventInfo_IIII(me, 1 - team, team, 0));
    // The same rule for vehicles: the content is that of a proper bot and the sender is the
    // master, but a single receiver is named.
    peers[master]->Client().Send(
        VehicleCreation::EventCode, BotVehicle().ToContent(), Receivers::One, me, Kept::AsLongAsRoom);
    Run(0.08);
    EXPECT_EQ(TakeWarnings("refused: "), 2);
    EXPECT_EQ(Service<IMainData>().PlayerListInfo().MyTeam(), team);
}

TEST_F(SenderRightsTest, NoMasterMovesADriverToTheSideThatLoses)
{
    const int team = Players().MyTeam();
    // This goes to the whole room and comes from the one who may send it, so the rights alone
    // don't stop it. The team has to stay because the battle is already running.
    peers[master]->Send(EventId::PlayerTeamChanged, EventInfo_IIII(me, 1 - team, team, 0));
    Run(0.08);
    EXPECT_EQ(Players().MyTeam(), team);
}

TEST_F(SenderRightsTest, EachCallAndVehicleIsTakenOnlyFromWhoMaySendIt)
{
    const int team = peers[member]->Team();
    // Every line carries the id of member as its author, so as a text only he may send it, and
    // only to his own team. The same content with another kind is for the master to send.
    auto line = [](int message, int team, ChatMessage kind) {
        return ValueList{message, "nick", "chat_text", "text", team, member, kind};
    };
    auto mark = [](int team) { return ValueList{member, team, "nick", "chat_map", "UI_OK", "", Vec2()}; };
    // Each row has the view, the method, its arguments and the peers from whom the call is taken.
    // A row with 77 names a vehicle that doesn't exist here, so there is no owner whose right
    // could be violated.
    const std::tuple<int, std::string, ValueList, Senders> rows[] = {
        {masterView, "SetStageNet", {2}, {master}},
        {masterView, "ChatMessageRPC", line(95, team, ChatMessage::TextMessage), {member}},
        {masterView, "ChatMessageRPC", line(95, 1 - team, ChatMessage::TextMessage), {}},
        {masterView, "ChatMessageRPC", line(95, team, ChatMessage::Destroy), {master}},
        {masterView, "ChatMessageRPC", line(74, team, ChatMessage::Destroy), {}},
        {masterView, "MiniMapRPC", mark(team), {member}},
        {masterView, "MiniMapRPC", mark(1 - team), {}},
        {tankListView, "SetVisibleReceive", {member, other, 1}, {member, other}},
        {tankListView, "SetVisibleReceive", {member, other, 0}, {member}},
        {tankListView, "UnitDestroyedNet", {member, 1}, {member}},
        {tankListView, "UnitDestroyedNet", {77, 1}, {master, member, other}},   // there is no such vehicle here
        {basesView, "ReceiveCapturing", {0, 30.f, true}, {master}},
        {basesView, "ReceiveCaptured", {0, -1}, {master}},
    };
    for (const auto& [view, name, arguments, senders] : rows)
        EXPECT_EQ(Accepted([&](Peer& peer) { peer.Call(view, name, arguments); }), senders)
            << name << Value(arguments).Text();

    // The honest vehicles have all arrived, or the battle would not have started.
    const std::function<void(VehicleCreation&)> forgeries[] = {
        [](VehicleCreation& vehicle) { vehicle.data->SetPlayerID(me); },
        [](VehicleCreation& vehicle) { vehicle.viewId = me * 1000 + 500; },
        [](VehicleCreation& vehicle) { vehicle.data->unitId = 4711; },
        [](VehicleCreation& vehicle) { vehicle.position.x = 1e30f; },
        [](VehicleCreation& vehicle) { vehicle.isPlayer = false, vehicle.viewId = 500; },
    };
    // Starts from a vehicle that the sender may create and lets the forgery change it. What is
    // refused is then due to that change and not to the rest of the content.
    auto sendVehicle = [](Peer& peer, const std::function<void(VehicleCreation&)>& forge) {
        VehicleCreation vehicle = peer.NewVehicle(peer.Id(), Owner::Me);
        forge(vehicle);
        // Lets the master send a bot's vehicle with the lifetime that fits it, so that a wrong
        // lifetime isn't what gets it refused.
        const bool isForRoom = !vehicle.isPlayer && peer.Client().IsMaster();
        peer.Client().Send(VehicleCreation::EventCode, vehicle.ToContent(), Receivers::Others, 0,
            isForRoom ? Kept::AsLongAsRoom : Kept::WhileSenderStays);
    };
    // The unknown unit is reported once for each of the three senders, and these messages are part
    // of the test.
    for (size_t sender = 0; sender < peers.size(); ++sender)
        Expect("ID 4711");
    // Nobody is accepted, the master included. The pointer difference prints the index of the
    // forgery that failed.
    for (const auto& forge : forgeries)
        EXPECT_EQ(Accepted([&](Peer& peer) { sendVehicle(peer, forge); }), Senders()) << &forge - forgeries;
    // A bot's vehicle from a member who isn't the master, complete with the id of a bot.
    sendVehicle(*peers[member], [](VehicleCreation& vehicle) {
        vehicle.isPlayer = false;
        vehicle.viewId = 500;
        vehicle.data->SetPlayerID(bot);
    });
    // For those who enter later, a member may keep events in its own name only.
    VehicleCreation botVehicle = peers[member]->NewVehicle(bot, Owner::Me);
    botVehicle.isPlayer = false;
    botVehicle.viewId = 500;
    const Value content = botVehicle.ToContent();
    // Asks the filter itself with the bot's vehicle in the name of member. It is turned down if it
    // is kept only while he stays, and let through if it is kept for the room.
    for (Kept kept : {Kept::WhileSenderStays, Kept::AsLongAsRoom})
        EXPECT_EQ(FindAll<IRoomFilter>(Inactive::Skip)
                      .at(0)
                      ->Accepts(RoomEvent{VehicleCreation::EventCode, content, member, true, kept, Receivers::All}),
            kept == Kept::AsLongAsRoom);
    peers[member]->Introduce({});
    Run(0.5);
    EXPECT_EQ(TakeWarnings("refused: "), 2);
    // The cars of the game and the three peers. None of the forgeries has added a vehicle, and
    // none has added a player to the list below.
    EXPECT_EQ(Battle().Units().Count(), 4u);
    EXPECT_EQ(Players().PlayersData().size(), 4u);
}

/// Or a member could fill the battle with vehicles until every game hangs.
TEST_F(SenderRightsTest, NobodyGetsMoreVehiclesThanLives)
{
    constexpr int many = 30, botLives = 3, places = 4;
    // The option counts the respawns after the first car, so 3 lives are 2 respawns.
    GameData::options->numberOfAllowedRespawnsBot = botLives - 1;
    GameData::options->maxPlayers = places;
    // Shared by all calls of create(), each of which sets the player, the kind and the view id
    // anew.
    VehicleCreation vehicle = peers[member]->NewVehicle(member, Owner::Me);
    auto create = [&](int playerId) {
        const bool isBot = playerId >= bot;
        TakeWarnings("");
        Peer& sender = *peers[isBot ? master : member];
        vehicle.isPlayer = !isBot;
        // A new view id for each attempt, so that a refusal can't come from an id that is in use
        // already.
        vehicle.viewId = sender.Client().NewViewId(isBot ? Owner::Room : Owner::Me);
        vehicle.data->SetPlayerID(playerId);
        sender.CreateVehicle(vehicle);
        Run(0.1);
        return TakeWarnings("refused: ") == 0;
    };
    auto countLives = [&](int playerId) {
        int lives = 0;
        // The first life needs no create(), as the player has a car when this is called. Each
        // round tries a second car, which must be refused, and then wrecks the first. With 3 lives
        // two more cars are accepted, the next one is refused and the result is 3. Without a limit
        // the loop would end at 30.
        for (; lives < many && (lives == 0 || create(playerId)); ++lives)
        {
            EXPECT_FALSE(create(playerId)) << "the last one lives";
            peers[playerId >= bot ? master : member]->Send(EventId::UnitKilled, EventInfo_II(playerId, other));
            Run(0.1);
        }
        return lives;
    };
    EXPECT_EQ(countLives(member), int(Service<IMainData>().BattleUnits().size())) << "the cars that there are";

    int bots = 0;
    // Tries 30 different bots with one car each. This also gives bot 900 the first car that
    // countLives(bot) below relies on.
    for (int i = 0; i < many; ++i)
        bots += create(bot + i);
    // With 4 places 8 bots are accepted and the other 22 refused.
    EXPECT_EQ(bots, 2 * places);
    for (int death = 0; death < botLives; ++death)
        Expect("OnVehicleKilled() 900");   // it isn't listed
    EXPECT_EQ(countLives(bot), botLives);
}

/// Each hit is answered, and the room service lets the game send only so much.
TEST_F(SenderRightsTest, HitsWithoutEndDoNotHoldUpTheirVictim)
{
    gameLink->delay = 0.05;
    // 200 rounds of 16 hits make 3200 in 40 seconds, or 80 in each second. They do no damage, so
    // the victim survives and has to deal with all of them.
    for (int round = 0; round < 200; ++round)
    {
        for (int i = 0; i < 16; ++i)
            peers[other]->Send(EventId::ShellHit, EventInfo_IIIIV(me, 0, other, 0, {}));
        Run(0.2);
    }
    // In milliseconds. If the answers piled up in front of the limit of the service, the round
    // trip would grow with every round.
    EXPECT_LT(Rooms().RoundTrip(), 200);
}

TEST_F(SenderRightsTest, OnlyHonestHitsAndSoundStatesChangeAVehicle)
{
    const int full = HitPointsOf(me);
    // The first three are a hit in the name of another, a hit at a point that is no number and a
    // death that only the victim may report. The hit by other for 7 is the only one that counts.
    peers[member]->Send(EventId::ShellHit, EventInfo_IIIIV(me, 100, other, 0, {}));
    peers[member]->Send(EventId::ShellHit, EventInfo_IIIIV(me, 100, member, 0, {NAN, 0, 0}));
    peers[member]->Send(EventId::UnitKilled, EventInfo_II(me, member));
    peers[other]->Send(EventId::ShellHit, EventInfo_IIIIV(me, 7, other, 0, {}));
    Run(0.2);
    EXPECT_EQ(HitPointsOf(me), full - 7);
    EXPECT_FALSE(Vehicle(me).IsDestroyed());

    const Vec3 start = Vehicle(member).Position();
    const int before = HitPointsOf(member);
    // The 123 hit points are a mark: if part of a bad state were applied, they would show up in
    // the comparison.
    const std::vector<uint8_t> record = HistoryItem{.Turret = 90, .HP = 123, .RoF = 60}.Serialize();
    // Each entry breaks one thing: a position that is no number, one so large that its square
    // overflows a float, a rotation of length 0, a record that lacks its last byte and a turret
    // angle that is no number. The first carries a good record too, which has to be dropped along
    // with the bad pose.
    const std::pair<ValueList, ValueList> badStates[] = {
        {{Vec3{NAN, 0, 0}, Rotation()}, {record}},
        {{Vec3{3e38f, 0, 0}, Rotation()}, {}},
        {{Vec3(), Rotation{0, 0, 0, 0}}, {}},
        {{}, {std::vector(record.begin(), record.end() - 1)}},
        {{}, {HistoryItem{.Turret = NAN, .HP = 123}.Serialize()}},
    };
    for (const auto& [pose, values] : badStates)
    {
        TakeWarnings("");
        peers[member]->StreamVehicle(pose, values);
        Run(0.4);
        EXPECT_GT(TakeWarnings("dropped: "), 0);
        EXPECT_LT(Distance(Vehicle(member).Position(), start), 0.01f);
        EXPECT_EQ(HitPointsOf(member), before);
    }

    // The same record with a sound pose is applied. This shows that the stream was working and
    // that the bad states were really turned down.
    peers[member]->StreamVehicle({start + Vec3{3, 0, 0}, Rotation()}, {record});
    Run(0.4);
    EXPECT_LT(Distance(Vehicle(member).Position(), start + Vec3{3, 0, 0}), 0.01f);
    EXPECT_EQ(HitPointsOf(member), 123);
}

TEST_F(SenderRightsTest, NonsenseFromRightfulSendersLeavesTheBattleRunning)
{
    const int handler = Log::AddHandler([](const Log::Line&, const auto&) {});   // any complaint will do
    // The two ends of int, where a change of sign or an addition can overflow, a negative number
    // other than the usual -1 for nobody, and an id that nobody has.
    for (int odd : {INT_MIN, -2, 77, INT_MAX})
    {
        // The master may send most of these, so the absurd values get past the question of who
        // sent them and reach the code that uses them as indexes, ids and amounts.
        Peer& sender = *peers[master];
        sender.Send(EventId::ShellHit, EventInfo_IIIIV(me, 1, odd, odd, {3e38f, 0, 0}));
        sender.Send(EventId::PlayerTeamChanged, EventInfo_IIII(other, odd, 1, odd));
        sender.Send(EventId::TeamScoreChanged, EventInfo_II(odd, odd));
        sender.Send(EventId::UnitSelected, EventInfo_II(master, odd));
        sender.Send(EventId::UnitKilled, EventInfo_II(INT_MAX, odd));
        sender.Send(EventId::SpawnBonus, EventInfo_III(0, odd, odd));
        sender.Send(EventId::CollectBonus, EventInfo_II(1, odd));
        sender.Send(EventId::StartBuff, *List({me, odd, burning, odd}));
        sender.Send(EventId::StartBuff, *List({me, master, odd, 0}));
        sender.Send(EventId::StopBuff, *List({me, odd}));
        sender.Send(EventId::UseBuffBlocker, *List({master, std::vector{odd}, odd > 0}));
        sender.Send(EventId::UnitHealthChanged, *List({master, odd, odd, Vec3{0, 3e38f, -1}, true}));
        sender.Send(EventId::StartBurstFireWithPos, *List({master, odd, Vec3{3e38f, 3e38f, 0}, Vec3()}));
        sender.Call(masterView, "SetStageNet", {odd});
        // Markup, a path and a placeholder take the places of the name, the key and the text, with
        // numbers out of range behind them.
        sender.Call(masterView, "ChatMessageRPC", {95, "<size=900>", "../x", "{0}", odd, odd, odd});
        sender.Call(basesView, "ReceiveCapturing", {odd, 3e38f, true});
        sender.Call(basesView, "ReceiveCapturing", {0, -3e38f, true});
        sender.Call(tankListView, "SetVisibleReceive", {master, odd, odd});
        sender.Call(tankListView, "UnitDestroyedNet", {odd, odd});
        Run(0.7);
    }
    // Neither the base nor the team exists, so this capture must not end the battle.
    peers[master]->Call(basesView, "ReceiveCaptured", {77, 77});
    const Vec3 before = Me().Position();
    Run(1);
    Log::RemoveHandler(handler);
    EXPECT_FALSE(Battle().BattleEnded());
    // An infinite or undefined position would make the distance just as undefined, so this finds
    // nonsense that has crept into the movement of the player's own car.
    EXPECT_TRUE(std::isfinite(Length(Me().Position() - before)));
}
