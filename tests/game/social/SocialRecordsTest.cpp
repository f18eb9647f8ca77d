/*
 * Exercises small pieces of the social code in isolation: price texts, name shortening, group
 * membership, a platform component and the pool that matches answers to callbacks. The group test
 * raises a fake service's events by hand and reads the effects from the group, the settings fake
 * and the profile fake. The platform test puts a minimal store on a scene object and listens to
 * it, and the pool test feeds JSON text to the handlers as a page would. Steps inside a test build
 * on each other, so later counts include the earlier events.
 */
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/social/SocialAction.h"
#include "game/interfaces/social/SocialPrice.h"
#include "game/social/accounts/Platform.h"
#include "game/social/hub/CallbackPool.h"
#include "game/social/hub/SocialNetworkGroup.h"
#include "game/social/hub/SocialPlayerInfo.h"
#include "game/social/vk/VKData.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeProfile.h"
#include "tests/fakes/social/FakeSocialSettings.h"

using namespace engine;
using namespace KV;

TEST(SocialPriceTest, DollarsStandBeforeTheAmount)
{
    // Other currencies give the amount, a space and the currency key; dollars put the key first
    // and leave no space.
    EXPECT_EQ(SocialPrice(5, SocialCurrency::Ok).PriceString, "5 UI_OKCurrency");
    EXPECT_EQ(SocialPrice(1, SocialCurrency::Dollar).PriceString, "UI_FBCurrency1");
}

TEST(VKDataTest, ALongNameIsCutToTwentyCharacters)
{
    // 10 letters, a space and 9 letters make exactly 20, so the name stays whole. One letter more
    // gives 21, and the result keeps 17 characters plus three dots, again 20. The count is in
    // characters: in UTF-8 each of these letters takes two bytes.
    EXPECT_EQ((VKData{"1", "Александра", "Кузнецова", ""}).FormatName(), "Александра Кузнецова");
    EXPECT_EQ((VKData{"1", "Александра", "Кузнецовая", ""}).FormatName(), "Александра Кузнец...");
}

class SocialNetworkGroupTest : public GameTest
{
protected:
    Ref<FakeProfile> profile = Fake<FakeProfile>();
    Ref<FakeSocialSettings> hub = Fake<FakeSocialSettings>();
};

TEST_F(SocialNetworkGroupTest, AJoinIsNoticedOnce)
{
    // The info below carries its id as the text "2", while the options hold vk's as a number.
    GameData::options->socialGroups = Json::Object({{"fb", "1"}, {"vk", 2}});   // ids come both ways
    SocialNetworkGroupInfo info{"2", "a", "b", "c"};
    EXPECT_EQ(info.ToString(), "SocialNetworkGroupInfo:{id:2;name:a;pictureName:b;url:c}");

    Ref<SocialNetworkGroup> group =
        Services::Active().Make<SocialNetworkGroup>(info, false, Ref<ISocialService>(hub->service));
    int joins = 0;
    group->Joined.Add(&*group, [&](std::string) { ++joins; });
    group->AddEventHandlers();
    // The service announces joins of any group, so the id "1" must leave this group alone. The
    // repeated "2" must neither call Joined again nor send a second report.
    hub->service->groupJoined("1");
    EXPECT_FALSE(group->IsMember());
    hub->service->groupJoined("2");
    hub->service->groupJoined("2");
    EXPECT_TRUE(group->IsMember());
    EXPECT_EQ(joins, 1);
    EXPECT_EQ(hub->reported, std::vector{SocialAction::joined});

    // With the action already in the profile, a fresh subscription and another join leave the
    // single earlier report as it was.
    profile->socialActivity = {SocialAction::joined};
    group->AddEventHandlers();
    hub->service->groupJoined("2");
    EXPECT_EQ(hub->reported.size(), 1u);

    int failures = 0;
    group->JoinFailed.Add(&*group, [&] { ++failures; });
    group->AddEventHandlers();
    // Both errors reach the service's event, but one call of AddEventHandlers passes on only one
    // failure.
    for (int errors = 0; errors < 2; ++errors)
        group->SocialService()->GroupJoinErrorOccured()();
    EXPECT_EQ(failures, 1);
}

namespace
{
/// The least that a store's platform has to implement.
class PhoneStore final : public KV::Platform
{
public:
    PhoneStore() : Platform(TypeExternalPlatform::Android) {}

    bool IsLoggedIn() const override { return true; }
    bool IsInitialized() const override { return true; }
    Ref<KV::SocialNetworkInfo> SocialNetworkInfo() const override { return {}; }
    Ref<Tavro::Models::Player> Player() const override { return {}; }
    std::string UserId() const override { return std::to_string(m_user.id); }
    void Init() override {}
    // Sends the message during the call itself, so a subscriber has to be added before Login.
    void Login() override { Event(Message::PlatformUserLoginned); }
    void Logout() override {}
    void ReportLeaderboardScore(const std::string&, int64_t) override {}
    std::string AvatarUrl() const override { return {}; }
    void InviteFriend() override {}
    void ShowPayment(const std::string&) override {}
    OrderedMap<std::string, std::string> GetAuthParams() const override { return {}; }
    Ref<SocialPrice> GetPriceById(const std::string&) const override { return {}; }
    std::string GetPriceStringById(const std::string&) const override { return {}; }
    void PostNewLevelToWall() override {}
    void Post(const std::string&, const std::string&) override {}
    std::vector<std::string> GetFriendsAppUsersIds() const override { return {}; }
    void UpdateSocialActivity() override {}
    void ShowMyLeaderboard() override {}
    void ShowMyAchievments() override {}
    void ReportAchievement(const std::string&, double) override {}
    void JoinGroup(const std::string&) override {}

private:
    SocialPlayerInfo m_user{7, "Kestrel"};
};
}

class PlatformTest : public GameTest
{
};

TEST_F(PlatformTest, AStoreIsFoundByItsInterfaceAndSendsOnTheBus)
{
    SceneObject& object = MakeObject("Store");
    Ref<FakeListener> listener = New<FakeListener>();
    object.Add<PhoneStore>().AddSubscriber(listener);
    // The component was added as PhoneStore; finding it by IPlatform shows that other code needs
    // no knowledge of the concrete store. The assertion ends the test before a null reference is
    // used.
    const Ref<IPlatform> store = object.Get<IPlatform>();
    ASSERT_TRUE(store);
    store->Login();
    EXPECT_EQ(store->TypePlatform(), TypeExternalPlatform::Android);
    EXPECT_EQ(listener->Count(Message::PlatformUserLoginned), 1);
}

class CallbackPoolTest : public GameTest
{
};

TEST_F(CallbackPoolTest, AnswersReachWhoeverAsked)
{
    CallbackPool& pool = CallbackPool::instance();
    Ref<Callback> once = pool.GetCallback(CallbackType::DISPOSABLE);
    Ref<Callback> always = pool.GetCallback(CallbackType::PERMANENT);
    std::string heard;
    // Both callbacks share one action, so the string records the order of all answers as well as
    // their content.
    once->action = always->action = [&](const Json& result, Callback&) { heard += result.Write() + " "; };
    // Puts the rest before the closing brace: id 3 with the first rest below would give
    // {"id":3,"object":[1]}.
    auto answer = [&](Callback& callback, const std::string& rest) {
        pool.CallbackHandler("{\"id\":" + std::to_string(callback.Id()) + rest + "}");
    };

    EXPECT_EQ(pool.DisposableCallbacks(), std::vector{once});
    // Releasing a permanent callback does not remove it: it still hears the next two answers and
    // is still listed at the end.
    pool.ReleasePermanentCallback(*always);
    answer(*always, R"(,"object":[1])");
    // An answer without an object still runs the action, with null as its result.
    answer(*always, "");
    answer(*once, R"(,"object":"x")");
    // A disposable callback hears one answer. The second is dropped, so "late" is missing from the
    // string.
    answer(*once, R"(,"object":"late")");
    EXPECT_EQ(heard, "[1] null \"x\" ");
    EXPECT_TRUE(pool.DisposableCallbacks().empty());
    EXPECT_EQ(pool.PermanentCallbacks(), std::vector{always});
    // The used object is handed out again, so whoever keeps a disposable callback after its answer
    // shares it with the next asker.
    EXPECT_EQ(pool.GetCallback(CallbackType::DISPOSABLE), once);

    pool.SetMailruEventId(Json::Object({{"callbackId", always->Id()}, {"mailruEventId", 77}}).Write());
    EXPECT_EQ(always->mailruEventId, 77);
    Expect("an event for an unknown callback");
    pool.SetMailruEventId(R"({"callbackId":99,"mailruEventId":1})");

    // Empty text, a value that is no object, an id never handed out and an id given as text all
    // end in the same message. Expect comes before each call because every bad input produces its
    // own.
    for (const char* bad : {"", "[]", R"({"id":99})", R"({"id":"0"})"})
    {
        Expect("the page answers an unknown callback");
        pool.CallbackHandler(bad);
    }
}
