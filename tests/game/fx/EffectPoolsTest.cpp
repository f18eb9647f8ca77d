/*
 * Tests how effect copies are handed out by pools and used again once they have played. The
 * dispatcher's static call depends on a dispatcher in the scene and gives nothing without one,
 * while one test drives a pool directly to see its size limit. The templates are tiny and written
 * before the engine starts, so that short runs outlast them.
 */
#include "engine/render/Particles.h"
#include "engine/resources/Resources.h"
#include "engine/scene/templates/Template.h"
#include "game/fx/effects/EffectPoolDispatcher.h"
#include "game/fx/effects/StartEndParticleSystemEffect.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
class EffectPoolsTest : public EngineTest
{
protected:
    void SetUp() override
    {
        // With 0.2 seconds of duration and 0.5 of particle life, a copy is over well within the
        // Run(1) of the tests.
        Write("resources/Puff.object.json", R"({ "Particles": { "burst": 3, "life": 0.5, "duration": 0.2 } })");
        Write("resources/Shield.object.json", R"({ "Particles": { "rate": 5, "loop": true, "plays": false },
            "StartEndParticleSystemEffect": { "_root": ".", "_start": "Start", "_main": "Main", "_end": "End" },
            "children": [{ "name": "Start", "Particles": {} }, { "name": "Main", "Particles": {} },
                { "name": "End", "active": false, "Particles": { "burst": 1, "life": 1 } }] })");
        Start();
        puff = Resources::Load<Template>("Puff");
    }
    Ref<SceneObject> Play(float x, const Ref<SceneObject>& parent = {})
    {
        return EffectPoolDispatcher::GetFromPool(puff, {x, 0, 0}, {}, parent);
    }

    Ref<Template> puff;
};
}

TEST_F(EffectPoolsTest, ACopyPlaysAgainOnceItIsOver)
{
    EXPECT_FALSE(Play(1));   // no scene with a dispatcher
    Ref<EffectPoolDispatcher> dispatcher = MakeObject("Pools").Add<EffectPoolDispatcher>();

    Ref<SceneObject> first = Play(1), second = Play(2);
    EXPECT_NE(first, second);
    EXPECT_EQ(second->Position(), Vec3(2, 0, 0));
    EXPECT_TRUE(second->Get<Particles>()->IsPlaying());
    Run(1);
    SceneObject& wheel = MakeObject("Wheel");
    EXPECT_EQ(Play(3, wheel), first);
    EXPECT_TRUE(first->IsBelow(wheel));

    Destroy(wheel);   // and the copy with it
    Run(1);
    EXPECT_EQ(Play(4), second);
    // The first copy is destroyed and the second is in use, so this call must make a new one.
    EXPECT_TRUE(Play(5));

    Expect("There are more than one EffectPoolDispatcher on the scene");
    // The surplus dispatcher reports itself and is removed, and its going must not stop the first
    // one from serving.
    Destroy(MakeObject("Second").Add<EffectPoolDispatcher>().Here());
    Frame();
    EXPECT_TRUE(Play(6));
    Destroy(dispatcher->Here());
    Frame();
    EXPECT_FALSE(Play(7));
}

TEST_F(EffectPoolsTest, CopiesBeyondThePoolsSizePlayOnlyOnce)
{
    SceneObject& parent = MakeObject("Pools").Add<EffectPoolDispatcher>().Here();
    EffectPoolDispatcher::EffectPool pool(puff, /*startPoolSize*/ 1, /*maxPoolSize*/ 2, {puff, parent}, parent);
    pool.Init();
    // Three copies are wanted at once from a pool of two. In the second round two are used again
    // and one is made, which gives four children: the surplus copy of the first round is neither
    // reused nor gone.
    for (size_t copies : {3u, 4u})
    {
        for (int i = 0; i < 3; ++i)
            EXPECT_TRUE(pool.GetEffect({}, {})->Get<Particles>()->IsPlaying());
        EXPECT_EQ(parent.Children().size(), copies);
        Run(1);
    }
}

TEST_F(EffectPoolsTest, AnEffectMayEndInAWayOfItsOwn)
{
    Ref<SceneObject> shield = Services::Active().Create("Shield");
    Ref<StartEndParticleSystemEffect> phases = shield->Get<StartEndParticleSystemEffect>();
    auto shown = [&](const char* phase) { return shield->Find(phase)->IsActive(); };

    phases->Play();
    EXPECT_TRUE(shown("Main") && !shown("End"));
    phases->End();
    EXPECT_TRUE(!shown("Main") && shown("End"));
    // The end particles live 1 second, so after 2 only a restart could have them playing.
    Run(2);
    phases->End();   // no second time
    EXPECT_FALSE(shield->Find("End")->Get<Particles>()->IsPlaying());
}
