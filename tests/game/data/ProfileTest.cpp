/*
 * Runs the real profile against a scripted web server and checks loading, saving, change sets and
 * the messages it exchanges with the interface. A profile arrives in the answer to a save, so Load
 * starts a save and replies to it with stored data. TakeForm takes the waiting request, and Answer
 * signs a reply to the one taken last. The results are read from the profile, the vehicles in
 * mainData, the fakes in services and the listener's record.
 */
#include "game/data/profile/Profile.h"
#include "engine/base/text/Url.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/inject/Binder.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Currency.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/ServerDataType.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/data/modules/VehicleUpgrades.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/progression/ratings/IUIRankUp.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/social/SocialAction.h"
#include "game/interfaces/ui/IUITorneioAward.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "tests/fakes/FakeInput.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/game/data/GarageTest.h"
#include "tests/game/data/SignedAnswer.h"

using namespace engine;
using namespace KV;

namespace
{
/// The real profile against a scripted game server.
class ProfileTest : public GarageTest
{
protected:
    void Install(Binder& bind) override
    {
        GarageTest::Install(bind);
        bind.Contract<IServerList>().FromInstance(servers);
        bind.Contract<IOptions>().FromInstance(options);
        bind.Contract<IInput>().FromInstance(input);
        services.BindProfile(bind);
    }
    void SetUp() override
    {
        // The base must have started the engine before the profile and the Http::Manager can be
        // fetched.
        GarageTest::SetUp();
        player = Services::Project().Get<IProfile>();
        player->AddSubscriber(listener);
        Http::Manager::Instance().server = web.url;
    }

    static Json Stored()
    {
        // Vehicle 1 is bought, with status 3, and carries lead in slot 8 and paint in slot 0.
        // Vehicle 6 has status 2 and isn't bought yet. Several tests start from this and change a
        // few keys.
        return *Json::Parse(
            R"({"NickName": "Vixen", "Gold": 100, "Silver": 5000, "ExperiencePoints": 300, "Experience": 1500,
            "eula": true, "LastVisit": 0, "CurrentTank": 1, "TavroSlots": 4, "BlocId": 0, "TutorialIndex": 5, "CompletedTutorials": [0],
            "ClanTutorial2": 1, "ClanTutorial3": 2, "LastLevelUpAward": 4, "DoubleExpTavro": [1], "NickEntered": false, "NickRejected": false,
            "OverallBattleStatistics": {"BattlesCount": 7}, "IndividualProductions": [],
            "KorvaneOffers": {"a.b": {"status": "clicked"}}, "DailyTasks": {"freeReplaces": 1, "tasks": {"0": {"action": "Kill", "condition": "OneBattle", "difficulty": "Hard",
                "progress": 5, "amount": 5, "isRewardReceived": false, "reward": {"replaceActivePrice": {"currency": "Gold", "value": 1},
                "replaceFinishedPrice": {"currency": "Gold", "value": 2}, "prices": {"0": {"currency": "Silver", "value": 500}}}}}},
            "Tavro": {
                "1": {"tankId": 1, "status": 3, "moduleLevels": {"Cannon": 1}, "autoRefill": {"2": false},
                      "consumables": [{"slotId": 8, "id": 1, "count": 40, "slotType": 1}, {"slotId": 0, "id": 20, "count": 1, "slotType": 7}]},
                "6": {"tankId": 6, "status": 2}}})");
    }
    static Json Without(Json json, const char* key)
    {
        // Works on its own copy, so the caller's profile stays whole and can serve further cases.
        json.Remove(key);
        return json;
    }
    static Json Envelope(Json data)
    {
        return Json::Object(
            {{"status", 1}, {"profile", Json::Object({{"data", data}, {"timestamp", 777}, {"playerId", 12}})}});
    }

    /// Waits for the next request and returns its form.
    std::string TakeForm()
    {
        RunUntil([&] { return web.HasCaller(); });
        // Kept in a member, because Answer signs its reply for this very request.
        request = web.Take();
        // The form follows the blank line that ends the HTTP headers, and 4 is the length of that
        // separator.
        return request.substr(request.find("\r\n\r\n") + 4);
    }
    // Replies are numbered in the order of the requests. A request that is left unanswered would
    // get the reply meant for the next one.
    void Answer(const Json& json) { web.Answer(answers++, SignedAnswer(signingKey, request, json.Write())); }
    bool Load(const Json& data)
    {
        // Empty until the callback has run, so a load that failed can be told from one that is
        // still going on.
        std::optional<bool> result;
        player->SaveToServer([&](Http::Response&, bool success) { result = success; });
        TakeForm();
        Answer(Envelope(data));
        RunUntil([&] { return result.has_value(); });
        return *result;
    }
    void Change(const char* changes) { player->ApplyProfileChanges(*Json::Parse(changes)); }
    void Tell(Message message, Params parameters) { KV::Tell(*player, message, parameters); }
    /// The windows and pages that were asked for, in order.
    std::vector<std::string> Requested()
    {
        std::vector<std::string> names;
        for (const auto& [message, parameters] : listener->heard)
            if (message == Message::LayoutRequest)
                names.push_back(parameters.at(0).Text());
        // Clears the whole record and not just the layout requests, so a later Count or Last sees
        // only what came after this call.
        listener->heard.clear();
        return names;
    }

    WebServer web;
    std::string request;
    size_t answers = 0;
    Ref<FakeServerList> servers = New<FakeServerList>();
    Ref<FakeOptions> options = New<FakeOptions>();
    Ref<FakeInput> input = New<FakeInput>();
    Ref<FakeListener> listener = New<FakeListener>();
    Ref<IProfile> player;
};
}

TEST_F(ProfileTest, WhatThePlayerDoesDuringASaveSurvivesItsAnswer)
{
    Json stored = Stored();
    // With index 1 the hangar tutorial is still open, so completing it below makes a difference.
    stored.Set("TutorialIndex", 1);
    ASSERT_TRUE(Load(stored));
    OrderedMap<std::string, uint64_t>& totals = services.battleStatistics->OverallBattleStats();
    bool isSaved = false;
    player->SaveToServer([&](Http::Response&, bool) { isSaved = true; });
    TakeForm();
    // From here to the answer the player acts while the save is on its way. The reply still holds
    // the old state, 7 battles, tutorial index 1 and the tutorials [0], and must not undo what
    // happened since.
    ASSERT_EQ(totals["BattlesCount"]++, 7u);
    player->SetHangarTutorialCompleted(true);
    player->AccomplishedTutorials().push_back(1);
    Answer(Envelope(stored));
    RunUntil([&] { return isSaved; });
    EXPECT_EQ(totals["BattlesCount"], 8u);
    EXPECT_TRUE(player->HangarTutorialCompleted());
    EXPECT_EQ(player->AccomplishedTutorials(), (std::vector{0, 1}));
}

TEST_F(ProfileTest, TheStoredProfileIsAppliedWhole)
{
    ASSERT_TRUE(Load(Stored()));
    EXPECT_TRUE(player->Inited());
    EXPECT_TRUE(player->NewUser());   // has to enter a nickname
    EXPECT_EQ(player->ID(), 12);
    EXPECT_EQ(player->PlayerName(), "Vixen");
    EXPECT_EQ(player->Balance().Silver(), 5000);
    EXPECT_EQ(player->Balance().Expa(), 300);
    EXPECT_EQ(player->LevelCalculator().Level(), 4);
    EXPECT_EQ(player->HangarSlots(), 4);
    // The stored 5 comes out as 2, and with that the hangar tutorial counts as completed.
    EXPECT_EQ(player->TutorialIndex(), 2);
    EXPECT_TRUE(player->HangarTutorialCompleted());
    // Only the value 1 means completed: ClanTutorial2 has it, ClanTutorial3 has 2, and the others
    // are missing.
    EXPECT_EQ(player->ClanTutorialsCompleted(), (std::vector{false, true, false, false, false}));
    EXPECT_TRUE(player->KorvaneOffers().Has("a.b"));
    ASSERT_EQ(player->DailyTasks().size(), 1u);
    // Progress 5 of 5 with the reward not yet received.
    EXPECT_EQ(player->DailyTasks()[0]->Status(), Status::Completed);
    EXPECT_EQ(player->DailyTasks()[0]->Rewards().at(0)->ToString(), "Silver: 500");
    EXPECT_FALSE(player->IsVip());
    // Four slots less the one for the Fox. The Bear isn't bought and takes none.
    EXPECT_EQ(player->EmptySlots(), 3);

    Ref<IUnitHangar> fox = Vehicle(1);
    EXPECT_EQ(fox->Status(), Status::Bought);
    EXPECT_EQ(fox->InstalledConsumables().GetBySlot(8)->Amount()->Whole(), 40);
    // The Fox's speed of 50 plus the 20 % of the paint makes 60.
    EXPECT_EQ(fox->Settings()[Setting::MovingSpeed]->Max(), 60);
    // The highest damage of 30 becomes 34 through the Cannon level, as lead has no effect of its
    // own.
    EXPECT_EQ(fox->Settings()[Setting::Damage]->Max(), 34);
    // The Fox is listed in DoubleExpTavro.
    EXPECT_EQ(fox->ExpaFactor(), 2);
    // The single false stored for this slot type stands for its three slots.
    EXPECT_EQ(fox->GetAutoBuy(ConsumableSlotType::Consumables)->Values(), (std::vector{false, false, false}));
    EXPECT_EQ(Vehicle(2)->Status(), Status::Locked);
    // The Fox goes from Default to Bought here, but a first load doesn't announce that as a
    // purchase.
    EXPECT_EQ(listener->Count(Message::UnitBought), 0);
    // The message carries the number of hangar slots.
    EXPECT_EQ(PickByValue<int>(listener->Last(Message::ProfileUpdated)), 4);
}

TEST_F(ProfileTest, AnExceptionWhileLoadingDoesNotBlockLaterSaves)
{
    // Without MainData the load throws partway, after the answer has arrived.
    Destroy(Services::Project().Get<IMainData>().As<Component>()->Here());
    Frame();
    Expect("the profile could not be loaded");
    Expect("Can't load profile!");
    EXPECT_FALSE(Load(Stored()));
    player->SaveToServer();
    // Skips other requests until a save comes. That it comes shows that the failed load has ended
    // the save it belonged to.
    do
        TakeForm();   // the failure is reported too
    while (request.find("/player/save") == std::string::npos);
}

TEST_F(ProfileTest, ARefusedProfileChangesNothing)
{
    ASSERT_TRUE(Load(Stored()));
    // Emptied so that the last check can show that no refused profile sent a message.
    listener->heard.clear();
    struct Case
    {
        Json data;
        const char* error;
    };
    Json other = Stored();
    // The cases below are built from this one, so a profile that was refused but partly applied
    // would show 999 instead of 100.
    other.Set("Gold", 999);
    Json noVehicles = other;
    noVehicles.Set("Tavro", Json::Object());
    Json badName = other;
    badName.Set("NickName", "");
    const Case cases[] = {
        {Without(other, "NickName"), "Can't read NickName value"},
        {badName, "Can't read NickName value"},
        {Without(other, "Experience"), "Can't read Experience value"},
        {Without(other, "LastVisit"), "Can't read LastVisit value"},
        {Without(other, "CurrentTank"), "Can't read CurrentTank value"},
        {noVehicles, "Can't read Tavro value"},
        {Json::List({other}), "Can't get 'data', 'timestamp' or 'playerId'"},
    };
    for (const Case& example : cases)
    {
        SCOPED_TRACE(example.error);
        Expect(example.error);
        // A refusal logs its reason and then this general line.
        Expect("Can't load profile! result: ");
        EXPECT_FALSE(Load(example.data));
        EXPECT_NE(TakeForm().find("action=savingFailed"), std::string::npos);   // the failure is reported
        // The report is a request of its own and needs a reply, or the next Load would answer the
        // report instead of its save.
        Answer(Json::Object({{"status", 1}}));
        EXPECT_EQ(player->Balance().Gold(), 100);
        EXPECT_EQ(Vehicle(1)->Status(), Status::Bought);
    }
    EXPECT_TRUE(listener->heard.empty());
}

TEST_F(ProfileTest, OddPartsOfAProfileAreLeftOut)
{
    Json data = Stored();
    data.Set("Silver", 12.5);   // fractional amounts are refused
    // These two numbers are far out of range and are brought back into it, to 100 slots and to
    // level 0.
    data.Set("TavroSlots", 1'000'000'000);
    data.Set("LastLevelUpAward", -1'000'000'000);
    data.Set("CompletedTutorials", *Json::Parse(R"([0, "x", 2])"));
    // The catalogue has neither vehicle 77 nor consumable 5000. Both are reported and left out,
    // while the entries beside them are still read.
    data.At("Tavro").Set("77", *Json::Parse(R"({"tankId": 77, "status": 3})"));
    data.At("Tavro").At("6").Set(
        "consumables", *Json::Parse(R"([{"slotId": 8, "id": 5000, "count": 1}, {"slotId": 9, "id": 2, "count": 3}])"));
    // The key should be the number of a slot type, and x can't be read as one.
    data.At("Tavro").At("6").Set("autoRefill", *Json::Parse(R"({"x": true})"));
    for (const char* error : {"the profile's Silver is not a whole number",
             R"(the profile's CompletedTutorials has the invalid entry "x")", "Техника с ID 77 не найдена",
             "Unit '77' is null", "Расходка с ID 5000 не найдена", "Unit [6] Bear can't parce autoRefill"})
        Expect(error);
    ASSERT_TRUE(Load(data));
    // The 12.5 isn't rounded to 12 or 13. The amount is refused as a whole.
    EXPECT_EQ(player->Balance().Silver(), 0);
    EXPECT_EQ(player->HangarSlots(), 100) << "each empty one has a card";
    EXPECT_EQ(player->LastLevelUpAward(), 0) << "each level since then has a window";
    EXPECT_EQ(player->AccomplishedTutorials(), (std::vector{0, 2}));
    // Slot 9 comes after the unknown consumable in the list, so the reading went on past it.
    EXPECT_EQ(Vehicle(6)->InstalledConsumables().GetBySlot(9)->Amount()->Whole(), 3);
}

TEST_F(ProfileTest, MissingListsKeepTheirOldEntries)
{
    Json data = Stored();
    data.Set("SocialActivity", Json::List({"joined", "danced"}));
    ASSERT_TRUE(Load(data));
    // An unknown activity is noted in the log, and joined beside it is kept.
    EXPECT_NE(log.find("cant parse socialactivity: danced"), std::string::npos);

    Expect("No doubleExp vehicles loaded");
    Expect("No IndividualProductions vehicles loaded");
    // The second profile lacks three lists, since Stored has no SocialActivity either. Two of them
    // are reported as errors, and the old entries stay in place.
    ASSERT_TRUE(Load(Without(Without(Stored(), "DoubleExpTavro"), "IndividualProductions")));
    EXPECT_EQ(player->DoubleExpVehicles(), std::vector{1});
    EXPECT_EQ(player->SocialActivity(), std::vector{SocialAction::joined});
}

TEST_F(ProfileTest, ABattleKeepsItsVehicles)
{
    ASSERT_TRUE(Load(Stored()));
    services.scenes->inBattle = true;
    Json data = Stored();
    // Outside a battle this would empty the Fox. During one, a load leaves the vehicles as they
    // are, so slot 8 stays filled.
    data.At("Tavro").At("1").Set("consumables", Json::List());
    ASSERT_TRUE(Load(data));
    EXPECT_TRUE(Vehicle(1)->InstalledConsumables().GetBySlot(8));
}

// Saving

TEST_F(ProfileTest, ASaveUploadsWhatTheClientKeeps)
{
    ASSERT_TRUE(Load(Stored()));
    player->SaveToServer();
    std::string form = TakeForm();
    // The timestamp from the envelope of the last load goes back to the server.
    EXPECT_NE(form.find("&lastTimestamp=777&"), std::string::npos);
    const size_t begin = form.find("data=") + 5;
    // The upload isn't a copy of Stored. The statistics travel as JSON text inside a string, the
    // tutorial index is the reduced 2, ClanTutorial3 becomes 0 because its 2 didn't count as
    // completed, and Experience or the vehicles aren't sent. Comparing text fixes the order of the
    // keys too.
    EXPECT_EQ(UnescapeUrl(form.substr(begin, form.find('&', begin) - begin)),
        R"({"Gold":100,"Silver":5000,"DoubleExpTavro":[1],"CompletedTutorials":[0],"IndividualProductions":{},)"
        R"("OverallBattleStatisticsJson":"{\"BattlesCount\":7}","LaunchesCount":1,"TutorialIndex":2,"ClanTutorial1":0,)"
        R"("ClanTutorial2":1,"ClanTutorial3":0,"ClanTutorial4":0,"ClanTutorial5":0,"ClanNews":0,"NextDayServerTime":0,)"
        R"("Achievements":null,"LanguageIndex":0,"GameMode":2})");
    Answer(Json::Object({{"status", 1}}));
}

TEST_F(ProfileTest, WhoAsksDuringASaveIsAnsweredByTheNext)
{
    std::string ends;
    auto save = [&](char name) {
        player->SaveToServer([&ends, name](Http::Response&, bool success) { ends += success ? name : '-'; });
    };
    // This starts a save. The three calls after it come while it runs and are gathered into one
    // more save, so two requests serve all four.
    save('a');
    save('b');
    player->SaveToServer();
    save('c');
    TakeForm();
    Answer(Json::Object({{"status", 1}}));
    TakeForm();
    // The second request goes out after the first answer was handled, so a has ended while b and c
    // still wait.
    EXPECT_EQ(ends, "a");
    Answer(Json::Object({{"status", 1}}));
    RunUntil([&] { return ends.size() == 3; });
    EXPECT_EQ(ends, "abc");

    save('d');
    TakeForm();
    // Status 0 is a refusal: the callback still runs, but with success false, which adds the dash.
    Answer(Json::Object({{"status", 0}}));
    RunUntil([&] { return ends.size() == 4; });
    EXPECT_EQ(ends, "abc-");
}

TEST_F(ProfileTest, ACallbackMayFailOrStartAnotherSave)
{
    bool isDone = false;
    auto fail = [](Http::Response&, bool) { throw std::runtime_error("broken"); };
    player->SaveToServer(fail);
    player->SaveToServer(fail);
    player->SaveToServer(
        [&](Http::Response&, bool) { player->SaveToServer([&](Http::Response&, bool) { isDone = true; }); });
    Expect("a callback of the profile's save failed");
    Expect("a callback of the profile's save failed");
    // The first request serves the first failing callback. The second serves the other one and the
    // last callback, which starts the third save. A callback that throws therefore stops neither
    // those after it nor later saves.
    for (int save = 0; save < 3; ++save)
    {
        TakeForm();
        EXPECT_FALSE(isDone);
        Answer(Json::Object({{"status", 1}}));
    }
    RunUntil([&] { return isDone; });
}

// Changes

TEST_F(ProfileTest, AChangeSetIsAnnouncedInOrder)
{
    ASSERT_TRUE(Load(Stored()));
    listener->heard.clear();
    // The keys stand in another order than the messages expected below, so the order of the
    // announcements is the profile's own.
    Change(R"({"DailyTasks": {}, "ClanInfo": {}, "IsSocialActivated": true, "Gold": 1, "EmailConfirmed": true,
        "Tavro": {"1": {"tankId": 1, "status": 3}}, "Notifications": [5]})");
    std::vector<Message> messages;
    for (const auto& [message, parameters] : listener->heard)
        messages.push_back(message);
    EXPECT_EQ(messages,
        (std::vector{Message::SocialDisableBlock, Message::DailyTasksUpdated, Message::ClanRefresh,
            Message::ServerDataReceived, Message::BalanceChanged, Message::ProfileUpdated}));
    EXPECT_TRUE(PickByValue<Json>(listener->Last(Message::ServerDataReceived)).Find("1"));
    // Notifications are handed to the mail box, while the listener's message holds the vehicles.
    EXPECT_EQ(PickByValue<Json>(services.mailBox->Last(Message::ServerDataReceived)).Write(), "[5]");
    EXPECT_TRUE(player->SocialActivated());
    EXPECT_FALSE(player->PlayerEmailConfirmed());   // read only together with "Email"
}

TEST_F(ProfileTest, ChangesTouchOnlyWhatTheyName)
{
    ASSERT_TRUE(Load(Stored()));
    listener->heard.clear();
    Change(R"({"DaysInARow": 3})");
    EXPECT_EQ(player->DaysInARow(), 3);
    // A set without slots or vehicles doesn't announce the profile, but the balance is announced
    // even though no amount was named.
    EXPECT_EQ(listener->Count(Message::ProfileUpdated), 0);
    EXPECT_EQ(listener->Count(Message::BalanceChanged), 1);
    EXPECT_TRUE(Vehicle(1)->InstalledConsumables().GetBySlot(8));

    // Seconds since 1970, more than a signed 32-bit number can hold.
    int64_t in2040 = 2'208'988'800;
    Change(
        (R"({"Gold": 9007199254740993, "VipExpiration": )" + std::to_string(in2040) + R"(, "TavroSlots": 5})").c_str());
    // This is 2 to the power of 53 plus 1, which a double can't represent, so the amount must be
    // read as an integer all the way.
    EXPECT_EQ(player->Balance().Gold(), 9007199254740993);
    EXPECT_EQ(player->Balance().Silver(), 5000);
    EXPECT_TRUE(player->IsVip());
    EXPECT_EQ(PickByValue<int>(listener->Last(Message::ProfileUpdated)), 5);

    Expect("the profile's Gold is not a whole number");
    Expect("the profile's TavroSlots can't be read");
    Expect("No user vehicles loaded");
    // The first three values can't be used and leave what was there: the gold, the 5 slots and the
    // two vehicles. Silver comes after them and is still taken.
    Change(R"({"Gold": "much", "TavroSlots": [], "Tavro": {}, "Silver": 1})");
    EXPECT_EQ(player->Balance().Gold(), 9007199254740993);
    EXPECT_EQ(player->HangarSlots(), 5);
    EXPECT_EQ(player->Balance().Silver(), 1);
    EXPECT_EQ(player->VehiclesUpgrades().Count(), 2u);
}

TEST_F(ProfileTest, ABoughtVehicleIsAnnouncedOnce)
{
    ASSERT_TRUE(Load(Stored()));
    const char* changes = R"({"Tavro": {"1": {"tankId": 1, "status": 3}, "6": {"tankId": 6, "status": 3}}})";
    Change(changes);
    // The Fox was bought before, so the Bear's step from status 2 to 3 is the only purchase. The
    // same set sent again finds nothing new.
    EXPECT_EQ(PickByValue<IUIUnit>(listener->Last(Message::UnitBought))->Name(), "Bear");
    Change(changes);
    EXPECT_EQ(listener->Count(Message::UnitBought), 1);
    EXPECT_EQ(mainData->MyUnits().size(), 2u);
}

TEST_F(ProfileTest, AClanThatNoLongerListsThePlayerIsLeft)
{
    Json data = Stored();
    data.Set("ClanInfo", *Json::Parse(R"({"id": 3, "name": "Den", "members": [{"id": 12, "nickName": "Vixen"}]})"));
    ASSERT_TRUE(Load(data));
    EXPECT_TRUE(player->Clan());
    // The player's ID is 12, from Envelope, and the new member list names just 13.
    Change(R"({"ClanInfo": {"id": 3, "members": [{"id": 13, "nickName": "Wolf"}]}})");
    EXPECT_FALSE(player->Clan());
    Change(R"({"ClanInfo": {"id": 3, "members": [{"id": 12, "nickName": "Vixen"}]}})");   // a change set adds no clan
    EXPECT_FALSE(player->Clan());
    // One for the load, one for leaving, and one for the set that adds no clan.
    EXPECT_EQ(listener->Count(Message::ClanRefresh), 3);
}

TEST_F(ProfileTest, OnlyResearchThatWouldTakeForEverIsShortened)
{
    struct Case
    {
        int days;
        const char* module;
        int readyIn;   // seconds
    };
    constexpr int day = 86'400;
    // The limit lies between 13 and 15 days. Research of 15 days is cut to an hour, while 13 days,
    // a time already past, and 15 days without a module are kept.
    for (const Case& example :
        {Case{15, "Cannon", 3600}, {13, "Cannon", 13 * day}, {-20, "Cannon", -20 * day}, {15, "None", 15 * day}})
    {
        SCOPED_TRACE(example.days);
        Json data = Stored();
        Json& fox = data.At("Tavro").At("1");
        fox.Set("awaitedModule", example.module);
        fox.Set("moduleReadyTime", GameData::CurrentTimeStamp() + example.days * day);
        ASSERT_TRUE(Load(data));
        // The clock runs on between setting the time and this check, hence the 5 seconds of
        // tolerance.
        EXPECT_NEAR(
            player->VehiclesUpgrades().At(1)->moduleReadyTime - GameData::CurrentTimeStamp(), example.readyIn, 5);
    }
}

// Messages

TEST_F(ProfileTest, RequestsOfTheInterfaceGoToTheServer)
{
    ASSERT_TRUE(Load(Stored()));
    // A request from the interface is passed on to the data handler, now addressed to the server
    // and with the name stored under nick.
    Tell(Message::DataRequest, {DataType::UI, DataKey::ChangeNickName, "Wolf"});
    Params request = dataHandler->Last(Message::DataRequest);
    using Texts = OrderedMap<std::string, std::string>;
    EXPECT_EQ(PickByValue<DataType>(request), DataType::Server);
    EXPECT_EQ(PickByValue<Texts>(request).Get("nick"), "Wolf");

    // The name changes with the server's answer and not with the request. A failure shows a
    // message box and keeps Vixen, and the success after it sets Wolf.
    Tell(Message::DataResponse, {DataType::Server, DataKey::ChangeNickName, false, Texts{{"nick", "Wolf"}}});
    EXPECT_EQ(ui->Count(Message::MessageBox), 1);
    EXPECT_EQ(player->PlayerName(), "Vixen");
    Tell(Message::DataResponse, {DataType::Server, DataKey::ChangeNickName, true, Texts{{"nick", "Wolf"}}});
    EXPECT_EQ(player->PlayerName(), "Wolf");

    Tell(Message::ClanAction, {ClanAction::Upgrade, 4, false});
    request = dataHandler->Last(Message::DataRequest);
    EXPECT_EQ(PickByValue<DataKey>(request), DataKey::ClanActionConsumableLevelUp);
    // The tutorials count from 0, so 5 is past the last of the five and is ignored, while 0
    // completes the first. The second was completed in the stored profile.
    Tell(Message::ClanTutorialComplete, {5});
    Tell(Message::ClanTutorialComplete, {0});
    EXPECT_EQ(player->ClanTutorialsCompleted(), (std::vector{true, true, false, false, false}));
}

TEST_F(ProfileTest, TheWayIntoTheHangar)
{
    GameData::options->levelUpAwardCoefficientSilver = 500;
    GameData::options->levelUpAwardCoefficientGold = 1.5f;
    Json data = Stored();
    // The player is at level 4, so levels 3 and 4 are still to be awarded, which gives two RankUp
    // windows.
    data.Set("LastLevelUpAward", 2);
    data.Set("NickEntered", true);
    data.Set("eula", false);
    data.Set("weeklyAwards", *Json::Parse(R"({"world": {"place": 2, "price": {"currency": "Gold", "value": 0}},
        "country": {"name": "us", "place": 1, "price": {"currency": "Gold", "value": 20}}})"));
    ASSERT_TRUE(Load(data));
    player->CheckBloc(true);
    EXPECT_TRUE(Requested().empty());   // no key was pressed yet

    Tell(Message::AnyKeyPressed, {});
    EXPECT_EQ(Requested(), std::vector<std::string>{"License"});
    Tell(Message::LicenseAccepted, {});
    // Requested has emptied the record, so entry 0 is the hangar and entry 1 the window for level
    // 3.
    Ref<IUIRankUp> rank = PickByValue<IUIRankUp>(listener->heard.at(1).second);
    EXPECT_EQ(rank->Chevron(), 3);
    // Twice each coefficient for level 3: 500 gives 1000 silver, and 1.5 gives 3 gold.
    EXPECT_EQ(rank->Value1()->AmountWhole(), 1000);
    EXPECT_EQ(rank->Value2()->AmountWhole(), 3);
    auto prizes = PickByValue<std::vector<Ref<IUITorneioAward>>>(listener->Last(Message::LayoutRequest));
    // The world prize is worth 0 and is left out, so the country's prize remains.
    ASSERT_EQ(prizes.size(), 1u);
    EXPECT_EQ(prizes[0]->Name(), "us");
    EXPECT_EQ(Requested(), (std::vector<std::string>{"Hangar", "RankUp", "RankUp", "TorneioAward"}));
    EXPECT_EQ(services.bank->fullScreenSales, 1);
    EXPECT_EQ(services.mailBox->checks, 1);

    // The level windows come again, since LastLevelUpAward is still 2.
    player->CheckBloc(true);
    EXPECT_EQ(Requested(), (std::vector<std::string>{"Hangar", "RankUp", "RankUp"}));   // prizes are shown once

    ASSERT_TRUE(Load(data));
    EXPECT_EQ(Requested(), std::vector<std::string>{"TorneioAward"}) << "the week has ended in the hangar";
}

TEST_F(ProfileTest, ANewPlayerBeginsWithTheTutorials)
{
    Json data = Stored();
    data.Set("TutorialIndex", 0);
    data.Set("CompletedTutorials", Json::List());
    ASSERT_TRUE(Load(data));
    Tell(Message::AnyKeyPressed, {});
    // NickEntered is false in Stored, so the nickname comes before the tutorials.
    EXPECT_EQ(Requested(), std::vector<std::string>{"Login"});
    // The server's consent to skipping the name leads on to the tutorial map. After that,
    // CheckTutorial asks for the tutorial in the hangar.
    Tell(Message::DataResponse, {DataType::Server, DataKey::SkipNickName, true});
    EXPECT_EQ(PickByValue<MapType>(listener->Last(Message::LoadMapRequest)), MapType::Tutorial);
    player->CheckTutorial(false);
    EXPECT_EQ(listener->Count(Message::TutorialRequest), 1);
}

TEST_F(ProfileTest, ABrowserBuildChoosesASideAndSkipsTheBattleTutorial)
{
    social->isWebPlatform = true;
    // Without BlocId the player has no side yet, so the first key press asks the server for one.
    Json data = Without(Stored(), "BlocId");
    data.Set("CompletedTutorials", Json::List());
    data.Set("NickEntered", true);
    ASSERT_TRUE(Load(data));
    Tell(Message::AnyKeyPressed, {});
    EXPECT_EQ(PickByValue<DataKey>(dataHandler->Last(Message::DataRequest)), DataKey::PickParty);
    Tell(Message::DataResponse, {DataType::Server, DataKey::PickParty, true});
    Frame();
    EXPECT_EQ(PickByValue<VNPage>(ui->Last(Message::LayoutRequest)), VNPage::Hangar);
    player->CheckBloc(true);
    // The battle tutorial isn't completed, yet on the web platform no map is requested for it.
    EXPECT_EQ(listener->Count(Message::LoadMapRequest), 0);
    EXPECT_EQ(Requested(), std::vector<std::string>{"Hangar"});
}

TEST_F(ProfileTest, TheDelayedUnlockComesAfterASecond)
{
    Ref<Profile> component = player.As<Profile>();
    component->RunRoutine(component->DelayerdSend());
    // The two runs end at 0.9 and 1.1 seconds, just before and just after the delay.
    Run(0.9);
    EXPECT_EQ(ui->Count(Message::LockUI), 0);
    Run(0.2);
    EXPECT_EQ(ui->Last(Message::LockUI), Params{false});
}

TEST_F(ProfileTest, TheLastTutorialVehicleIsOfferedOnceItCanBePaid)
{
    Json data = Stored();
    // Leaves the Fox alone in a single slot, so there is no free place for the offered vehicle.
    data.At("Tavro").Remove("6");
    data.Set("TavroSlots", 1);
    ASSERT_TRUE(Load(data));
    // One experience point short. The silver is enough already, as the next change raises only the
    // experience.
    Change(R"({"Silver": 10000, "ExperiencePoints": 1999})");
    player->CheckTutorial(false);
    EXPECT_EQ(listener->Count(Message::FinalStageHangarTutor), 0);
    Change(R"({"ExperiencePoints": 2000})");
    player->CheckTutorial(false);
    EXPECT_EQ(listener->Count(Message::FinalStageHangarTutor), 1);
    EXPECT_EQ(dataHandler->Count(Message::DataRequest), 0);   // a slot for it is bought by the player himself
}

TEST_F(ProfileTest, EveryThirdVictoryAsksForARating)
{
    ASSERT_TRUE(Load(Stored()));
    // Called to empty the record, so that windows requested by the load aren't counted.
    Requested();
    auto win = [&](int times) {
        for (int i = 0; i < times; ++i)
            player->CheckRate();
        return Requested().size();
    };
    EXPECT_EQ(win(2), 0u);
    EXPECT_EQ(win(1), 1u);
    Tell(Message::PlayerActionRequest, {PlayerActionRequest::RateGame, 1});   // postponed
    // Postponing makes the wait longer: the next request comes with the 13th victory after it.
    EXPECT_EQ(win(12), 0u);
    EXPECT_EQ(win(1), 1u);
    // A rating that is given goes to the server, and once the server reports the game as rated, 20
    // more victories ask for nothing.
    Tell(Message::PlayerActionRequest, {PlayerActionRequest::RateGame, 0, 5});
    EXPECT_EQ(PickByValue<DataKey>(dataHandler->Last(Message::DataRequest)), DataKey::RateGameConfirm);
    Change(R"({"IsGameRated": true})");
    EXPECT_EQ(win(20), 0u);
}

TEST_F(ProfileTest, SlotPricesEndWithTheTable)
{
    ASSERT_TRUE(Load(Stored()));   // four slots
    auto prices = [](int count) {
        // The entries share one price object, since the vector copies the reference.
        return std::vector<Ref<CurrencyValue>>(count, New<CurrencyValue>(CurrencyType::Gold, 50));
    };
    // Three slots come without a price, and the table prices those after them. With 2 prices it
    // reaches slot 5, so the slot after the stored four costs 50. With none it ends at 3, there is
    // nothing left to buy, and the price is -1.
    for (int count : {0, 2})
    {
        Params slots{ServerDataType::Slots, 3, prices(count)};
        // Both MainData and the profile are given the table before the price is read.
        KV::Tell(*mainData, Message::ServerDataReceived, slots);
        Tell(Message::ServerDataReceived, slots);
        EXPECT_EQ(player->HangarSlotPrice()->AmountWhole(), count ? 50 : -1);
        EXPECT_EQ(player->MaxSlots(), 3 + count);
    }
}
