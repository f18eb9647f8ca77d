/*
 * Checks that the audio services appear after the bundles signal fires, and that firing it twice
 * still leaves one of each. The fixture lists the bundles and resources it needs, then binds its
 * own signal object together with the installer. The test calls that signal by hand and waits
 * until the project container has both services.
 */
#include "game/wiring/AudioInstaller.h"

#include "game/interfaces/fx/IMusicDispatcher.h"
#include "game/interfaces/fx/ISounds.h"
#include "tests/fakes/FakeInput.h"
#include "tests/fakes/FakeLocalization.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakeMapEntity.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/fakes/FakeUI.h"
#include "tests/game/BundlesTest.h"

using namespace engine;
using namespace KV;

class AudioInstallerTest : public BundlesTest
{
protected:
    void SetUp() override
    {
        Use({"sound_settings", "sounds/music"});
        UseResource("Entities/Music.assets.json");
        UseResource("Audio/Mixer.assets.json");
        scenes->hangarMap = New<FakeMapEntity>(MapType::Hangar);
        BundlesTest::SetUp();
    }
    void Install(Binder& bind) override
    {
        // The test keeps this very object, so calling it reaches whoever has taken the contract
        // from the container.
        bind.Contract<Signals::BundlesLoadedSignal>().FromInstance(signal);
        bind.Contract<AudioInstaller>().To<AudioInstaller>().AtOnce();
    }

    Ref<FakeOptions> options = Fake<FakeOptions>();
    Ref<FakeSceneManager> scenes = Fake<FakeSceneManager>();
    Ref<FakeUI> ui = Fake<FakeUI>();
    Ref<FakeInput> input = Fake<FakeInput>();
    Ref<FakeLocalization> localization = Fake<FakeLocalization>();
    Ref<FakeMainData> mainData = Fake<FakeMainData>();
    Ref<Signals::BundlesLoadedSignal> signal = New<Signals::BundlesLoadedSignal>();
};

TEST_F(AudioInstallerTest, TheServicesComeOnceWithTheContent)
{
    Services& project = Services::Project();
    EXPECT_FALSE(project.Has<ISounds>());
    (*signal)();
    (*signal)();
    RunUntil([&] { return project.Has<ISounds>() && project.Has<IMusicDispatcher>(); });
    // Runs on after both exist, so that a copy made late by the second signal is counted too.
    Run(0.1);
    // Inactive objects are included, so a duplicate that is only switched off fails the test as
    // well.
    EXPECT_EQ(FindAll<ISounds>(Inactive::Include).size(), 1u);
    EXPECT_EQ(FindAll<IMusicDispatcher>(Inactive::Include).size(), 1u);
}
