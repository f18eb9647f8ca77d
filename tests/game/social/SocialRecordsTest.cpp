#include "game/interfaces/data/GameData.h"
#include "game/interfaces/social/SocialAction.h"
#include "game/interfaces/social/SocialPrice.h"
#include "game/social/hub/CallbackPool.h"
#include "game/social/hub/SocialNetworkGroup.h"
#include "game/social/vk/VKData.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeProfile.h"
#include "tests/fakes/FakeSocialSettings.h"

using namespace engine;
using namespace KV;

TEST(SocialPriceTest, DollarsStandBeforeTheAmount)
{
    EXPECT_EQ(SocialPrice(5, SocialCurrency::Ok).PriceString, "5 UI_OKCurrency");
    EXPECT_EQ(SocialPrice(1, SocialCurrency::Dollar).PriceString, "UI_FBCurrency1");
}

TEST(VKDataTest, ALongNameIsCutToTwentyCharacters)
{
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
    GameData::options->socialGroups = Json::Object({{"fb", "1"}, {"vk", "2"}});
    SocialNetworkGroupInfo info{"2", "a", "b", "c"};
    EXPECT_EQ(info.ToString(), "SocialNetworkGroupInfo:{id:2;name:a;pictureName:b;url:c}");

    Ref<SocialNetworkGroup> group =
        Services::Active().Make<SocialNetworkGroup>(info, false, Ref<ISocialService>(hub->service));
    int joins = 0;
    group->Joined.Add(&*group, [&](std::string) { ++joins; });
    group->AddEventHandlers();
    hub->service->groupJoined("1");
    EXPECT_FALSE(group->IsMember());
    hub->service->groupJoined("2");
    hub->service->groupJoined("2");
    EXPECT_TRUE(group->IsMember());
    EXPECT_EQ(joins, 1);
    EXPECT_EQ(hub->reported, std::vector{SocialAction::joined});

    profile->socialActivity = {SocialAction::joined};
    group->AddEventHandlers();
    hub->service->groupJoined("2");
    EXPECT_EQ(hub->reported.size(), 1u);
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
    once->action = always->action = [&](const Json& result, Callback&) { heard += result.Write() + " "; };
    auto answer = [&](Callback& callback, const std::string& rest) {
        pool.CallbackHandler("{\"id\":" + std::to_string(callback.Id()) + rest + "}");
    };

    answer(*always, R"(,"object":[1])");
    answer(*always, "");
    answer(*once, R"(,"object":"x")");
    answer(*once, R"(,"object":"late")");
    EXPECT_EQ(heard, "[1] null \"x\" ");
    EXPECT_EQ(pool.GetCallback(CallbackType::DISPOSABLE), once);

    for (const char* bad : {"", "[]", R"({"id":99})", R"({"id":"0"})"})
    {
        Expect("the page answers a callback that nobody has");
        pool.CallbackHandler(bad);
    }
}
