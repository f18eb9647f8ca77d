/*
 * Runs the Sounds service with the game's own sound bundles and mixer, while options and interface
 * are fakes. The fixture loads the service's template asynchronously and creates it, and the tests
 * then reach it by messages or through Play. Interface sounds share one source, whereas world
 * sounds borrow sources that are taken back after their clip ends. Loading a clip may take several
 * frames, so the tests run the engine until the sound is there.
 */
#include "game/fx/sounds/Sounds.h"

#include "engine/audio/MixerGroup.h"
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/scene/templates/Template.h"
#include "game/core/bus/Message.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/fakes/FakeUI.h"
#include "tests/game/BundlesTest.h"

using namespace engine;
using namespace KV;

namespace
{
// Ids looked up in the loaded sound settings. The id 77 used below must not exist there.
constexpr int click = 1, coin = 5, lightShot = 101, engineLoop = 120;

/// With the game's own sounds.
class SoundsTest : public BundlesTest
{
protected:
    void SetUp() override
    {
        Use({"sound_settings", "sounds/ui", "sounds/shots", "sounds/engine"});
        UseResource("Audio/Mixer.assets.json");
        BundlesTest::SetUp();
        auto loading = AssetBundleManager::LoadAssetAsync<Template>("sound_settings", "Sounds").Start();
        RunUntil([&] { return loading.IsDone(); });
        sounds = Services::Project().Create(*loading.Value())->Get<Sounds>();
        Frame();
    }
    // Without a source of the caller's, the service lends one. Frames are run until the request is
    // done; the result is empty for an unknown id.
    Ref<SoundSource> Play(int id, Vec3 place, bool loop = false, Ref<SoundSource> source = {})
    {
        auto playing = sounds->Play(id, place, loop, source).Start();
        RunUntil([&] { return playing.IsDone(); });
        return *playing.Value();
    }
    void Ask(Params parameters) { Tell(*sounds, Message::SoundRequestUI, parameters); }
    float Decibels(const char* group) { return Resources::Load<MixerGroup>(group)->Decibels(); }

    Ref<FakeOptions> options = Fake<FakeOptions>();
    Ref<FakeUI> ui = Fake<FakeUI>();
    Ref<Sounds> sounds;
};
}

TEST_F(SoundsTest, TheInterfaceHasOneSoundAtATime)
{
    Ref<SoundSource> source = sounds->Here().Find("UI")->Get<SoundSource>();
    Ask({click});
    RunUntil([&] { return source->IsPlaying(); });
    EXPECT_EQ(source->Clip->AssetName, "Click");
    Ask({coin});
    RunUntil([&] { return source->Clip->AssetName == "Coin"; });
    // The second parameter stops the sound instead of starting it, and does so without waiting for
    // a frame.
    Ask({click, true});
    EXPECT_FALSE(source->IsPlaying());

    // The id -1 passes silently, while an unknown one is reported.
    Ask({-1});
    Expect("Sound: 77 - not found");
    Ask({77});
}

TEST_F(SoundsTest, SourcesOfTheWorldAreLentAgain)
{
    Ref<SoundSource> first = Play(lightShot, {1, 2, 3});
    EXPECT_TRUE(first->IsPlaying());
    EXPECT_EQ(first->Here().Position(), Vec3(1, 2, 3));
    EXPECT_EQ(first->Blend, 1);
    Ref<SoundSource> second = Play(lightShot, {});
    EXPECT_NE(second, first);

    // A second or so after its clip ends, the source is switched off and free, so the next request
    // gets the same one.
    Run(first->Clip->Length() + 1.1);
    EXPECT_FALSE(first->Here().IsActive());
    Ref<SoundSource> loop = Play(engineLoop, {}, true);
    EXPECT_EQ(loop, first);
    Destroy(second->Here());   // as with its scene
    // The long wait shows that a looping source is not taken back. As it stays busy and the second
    // one is destroyed, the next shot needs another source.
    Run(20);
    EXPECT_TRUE(loop->IsPlaying());
    EXPECT_TRUE(Play(lightShot, {})->IsPlaying());
    EXPECT_FALSE(Play(77, {}));
}

TEST_F(SoundsTest, ASourceOfTheCallersStaysHis)
{
    SoundSource& own = MakeObject("Car").Add<SoundSource>();
    EXPECT_EQ(Play(lightShot, {}, false, own), Ref<SoundSource>(own));
    // A lent source would be switched off after its clip; the caller's own must stay active.
    Run(10);
    EXPECT_TRUE(own.Here().IsActive());
}

TEST_F(SoundsTest, VolumesFollowTheOptions)
{
    auto set = [&](GameSettingsParameter option, float volume) {
        Tell(*sounds, Message::SettingsChanged, {option, volume});
    };
    set(GameSettingsParameter::MasterVolume, 1);
    // Levels are compared with the master group at full volume, so the test does not depend on
    // what that level is.
    const float headroom = Decibels("Audio/Mixer/Master");
    // The expected level is 10 times the natural logarithm of the volume: ln 0.5 = -0.693 gives
    // -6.93. Volume 0, which has no logarithm, ends at -40, and 2 is treated as 1.
    for (auto [volume, decibels] : {std::pair(1.f, 0.f), {0.5f, -6.93f}, {0.f, -40.f}, {2.f, 0.f}})
    {
        set(GameSettingsParameter::MusicVolume, volume);
        EXPECT_NEAR(Decibels("Audio/Mixer/Music") - headroom, decibels, 0.01) << volume;
    }
    set(GameSettingsParameter::EffectsVolume, 0.5f);
    EXPECT_NEAR(Decibels("Audio/Mixer/Effects") - headroom, -6.93, 0.01);
}
