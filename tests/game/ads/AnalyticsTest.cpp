/*
 * Checks which analytics events reach the EventSink, and when. Each test runs once for
 * FireBaseController and once for FireBaseEmpty, so both must meet the same expectations. The sink
 * is bound under the name "analytics", and the tests subscribe to it before making the service, so
 * that nothing sent early is missed.
 */
#include "game/ads/analytics/EventSink.h"
#include "game/ads/analytics/FireBaseController.h"
#include "game/interfaces/ads/EventUniversalAnalitic.h"
#include "tests/GameTest.h"

using namespace engine;
using namespace KV;

template<class Service> class AnalyticsServiceTest : public GameTest
{
protected:
    void Install(Binder& bind) override { bind.Contract<EventSink>("analytics").template To<EventSink>(); }
};

using AnalyticsServices = testing::Types<FireBaseController, FireBaseEmpty>;
TYPED_TEST_SUITE(AnalyticsServiceTest, AnalyticsServices);

// Of the two clan page events only the one after Frame() arrives, while the level passes even
// before it. VipPurchase is not passed on at all, which leaves three entries.
TYPED_TEST(AnalyticsServiceTest, PassesOnLevelsAtOnceAndOnlyTheClanPageOnceStarted)
{
    std::vector<std::string> sent;
    Ref<EventSink> sink = Services::Project().Get<EventSink>("analytics");
    sink->EventSent.Add(&*sink, [&](const std::string& name, const EventSink::Values& values) {
        sent.push_back(name + " " + EventSink::Listed(values));
    });
    Ref<TypeParam> service = this->template Make<TypeParam>();
    service->SendEvent(EventUniversalAnalitic::OpenWebPageClanInfo);
    service->TrackLevelAchieved(1234, 7);
    this->Frame();
    service->SendEvent(EventUniversalAnalitic::VipPurchase);
    service->SendEvent(EventUniversalAnalitic::OpenWebPageClanInfo);
    service->AnalyticsLogin();
    // The trailing spaces come from joining the name to an empty list of values.
    EXPECT_EQ(sent, (std::vector<std::string>{"LevelUpUser level=7", "OpenWebPageClanInfo ", "Login "}));
}

TYPED_TEST(AnalyticsServiceTest, StaysOffWithoutItsDependencies)
{
    Ref<EventSink> sink = Services::Project().Get<EventSink>("analytics");
    // Set before the service is made, so that it finds the failure when it starts.
    sink->dependencies = DependencyStatus::UnavailableOther;
    // Any event at all fails the test, under the name of that event.
    sink->EventSent.Add(&*sink, [](const std::string& name, const EventSink::Values&) { ADD_FAILURE() << name; });
    this->Expect("Could not resolve all Firebase dependencies: UnavailableOther");
    Ref<TypeParam> service = this->template Make<TypeParam>();
    this->Frame();
    service->SendEvent(EventUniversalAnalitic::OpenWebPageClanInfo);
}
