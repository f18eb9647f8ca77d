/*
 * Checks the sounds that belong to a unit or to its surroundings: engine layers, continuous
 * sounds, muffling behind obstacles, voice lines and the seams of loops. Components are built from
 * short templates, driven by messages or direct calls, and read back through volume, pitch,
 * cut-off or the clip that is playing. The sound service is replaced by one that hands out a fresh
 * source on request and remembers it, so a test can count requests and look at the source that was
 * lent.
 */
#include "engine/audio/Audio.h"
#include "engine/audio/LowPass.h"
#include "engine/audio/MixerGroup.h"
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundListener.h"
#include "engine/audio/SoundSource.h"
#include "engine/audio/Waveform.h"
#include "engine/resources/Resources.h"
#include "game/core/bus/Message.h"
#include "game/fx/music/VoiceManager.h"
#include "game/fx/sounds/EngineSound.h"
#include "game/fx/sounds/SoundSettingsContinuous.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/fx/ISounds.h"
#include "game/interfaces/fx/SoundRequestType.h"
#include "tests/fakes/FakeLocalization.h"
#include "tests/fakes/social/FakeSocialSettings.h"
#include "tests/game/fx/FxTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// Every id is the same loop.
class LendingSounds final : public FakeService<ISounds>
{
public:
    std::vector<Ref<SoundSource>> lent;

    std::vector<Ref<Resource>> Resources() const override { return {}; }
    void Play(Ref<SoundClip>, SoundMixer, Vec3) override {}
    // The source is already playing and the result already finished when this returns, so callers
    // do not wait. One entry is added per request, which makes the size of `lent` the number of
    // requests.
    Pending<Ref<SoundSource>> Play(int, Vec3, bool, Ref<SoundSource>) override
    {
        Ref<SoundSource> source = lent.emplace_back(MakeObject().Add<SoundSource>());
        // The full name is needed because the method Resources of this class hides the engine's
        // class.
        source->Clip = engine::Resources::Load<SoundClip>("Audio/Engines/LightIdle");
        source->Play();
        return Pending<Ref<SoundSource>>::Of(source);
    }
};

class UnitSoundTest : public FxTest
{
protected:
    Ref<FakeSocialSettings> social = Fake<FakeSocialSettings>();
    Ref<LendingSounds> sounds = Fake<LendingSounds>();
    Ref<FakeLocalization> localization = Fake<FakeLocalization>();
};
}

TEST_F(UnitSoundTest, EngineLayersTakeOverAsTheSpeedRises)
{
    SceneObject& car = Build(R"({ "EngineSound": { "rpm": 0, "items": [
        { "clip": "Audio/Engines/LightIdle", "rpm": [0, 0.1, 0.2] }, { "clip": "Audio/Engines/LightMid", "rpm": [0.15, 0.3, 0.5] }] } })");
    Frame();
    std::vector<Ref<SoundSource>> layers = car.GetAll<SoundSource>();
    // The message carries 1 minus the speed, so drive(0.17) sends 0.83 and drive(1) sends 0.
    auto drive = [&](float speed) {
        Tell(*car.Get<EngineSound>(), Message::SoundRequest, {EffectTarget::Engine, 1 - speed});
        Frame();
    };
    drive(0.17f);
    // At 0.17 the second layer is 0.02 into its rise from 0.15 to 0.3, and 0.02 / 0.15 = 0.133.
    // Pitch moves by up to 0.05 around the middle value: the first layer is 0.07 of 0.1 above its
    // middle, giving 1 + 0.7 * 0.05 = 1.035; the second is 0.13 of 0.15 below, giving 0.957.
    EXPECT_NEAR(layers[0]->Volume, 1, 0.001);
    EXPECT_NEAR(layers[0]->Pitch, 1.035, 0.001);
    EXPECT_NEAR(layers[1]->Volume, 0.133, 0.001);
    EXPECT_NEAR(layers[1]->Pitch, 0.957, 0.001);
    drive(0.21f);
    EXPECT_NEAR(layers[0]->Volume, 0.867, 0.001);
    drive(1);
    EXPECT_EQ(layers[0]->Volume, 0);
    drive(0);
    EXPECT_NEAR(car.Get<EngineSound>()->RPM(), 0.24, 0.001);   // it sinks smoothly

    Ref<SoundListener> listener = camera->Here().Add<SoundListener>();
    // An rpm of 0.24 lies inside the second layer's range, so it is the distance of 66 that brings
    // the gain to 0.
    listener->Here().SetPosition({66, 0, 0});
    EXPECT_EQ(layers[1]->Heard(listener).Gain, 0);
    Tell(*car.Get<EngineSound>(), Message::UnitBattleDestroyed, {1, 1});
    EXPECT_FALSE(layers[0]->IsPlaying() || layers[1]->IsPlaying());
}

TEST_F(UnitSoundTest, AContinuousSoundFadesOnOneSource)
{
    Ref<SoundSettingsContinuous> table =
        Build(R"({ "SoundSettingsContinuous": { "sounds": [{ "type": "Movement", "loop": true,
        "states": [{ "clips": [1], "value": [0, 1, 1], "acceleration": "Positive" }] }] } })")
            .Get<SoundSettingsContinuous>();
    // "Positive" lets the sound play while the value rises or stays within 0 to 1. A full fade
    // takes about half a second, hence a volume near 0.5 after 0.26 s. Going from 0.5 to 0.4 and
    // 0.3 fades it out, 0.6 brings it back, and 1.5 silences it although it rises, being out of
    // range.
    const std::tuple<float, double, float> steps[] = {// value, seconds, volume
        {0.2f, 0.26, 0.5f}, {0.5f, 0.5, 1}, {0.5f, 0.5, 1}, {0.4f, 0.26, 0.5f}, {0.3f, 0.5, 0}, {0.6f, 0.6, 1},
        {1.5f, 0.6, 0}};
    for (auto [value, seconds, volume] : steps)
    {
        table->Play(value, SoundContinuousType::Movement);
        Run(seconds);
        // The one source must be used again even after it has faded out and stopped. The ASSERT
        // also protects the access by index below.
        ASSERT_EQ(sounds->lent.size(), 1u);
        EXPECT_NEAR(sounds->lent[0]->Volume, volume, 0.05) << value;
        EXPECT_EQ(sounds->lent[0]->IsPlaying(), volume > 0) << value;
    }
}

TEST_F(UnitSoundTest, ASourceThatPlaysForSomebodyElseByNowIsNotFaded)
{
    Ref<SoundSettingsContinuous> table = Build(R"({ "SoundSettingsContinuous": { "sounds": [{ "type": "Movement",
        "states": [{ "clips": [1], "value": [0, 1, 1] }] }] } })")
                                             .Get<SoundSettingsContinuous>();
    table->Play(1, SoundContinuousType::Movement);
    Run(0.6);
    SoundSource& source = *sounds->lent.at(0);
    source.Here().SetParent({});   // as the sound service does when the clip has ended
    // Looping keeps the clip from ending by itself, so a stop could come only from the table.
    // Having lost its parent, the source no longer belongs to the table, whose next Play must
    // leave its volume alone.
    source.Loop = true;
    source.Play();
    table->Play(0, SoundContinuousType::Movement);
    Run(0.6);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_EQ(source.Volume, 1);
}

TEST_F(UnitSoundTest, ABrowserBuildIgnoresRequestsForContinuousSounds)
{
    SceneObject& car = Build(R"({ "SoundSettingsContinuous": { "sounds": [{ "type": "Fire", "loop": true,
        "states": [{ "clips": [1], "value": [0, 1, 1] }] }] } })");
    // The browser has to come first: `lent` is not emptied between the rounds, so a source from
    // the other case would spoil the check.
    for (bool isBrowser : {true, false})
    {
        social->isWebPlatform = isBrowser;
        Tell(*car.Get<SoundSettingsContinuous>(), Message::SoundRequest,
            {SoundRequestType::Continuous, SoundContinuousType::Fire, 1.f});
        Run(0.2);
        EXPECT_EQ(sounds->lent.empty(), isBrowser);
    }
}

TEST_F(UnitSoundTest, SceneryMufflesShortSoundsAtOnceAndLongOnesSmoothly)
{
    static Waveform mix;   // outlives the program
    Audio::Current().Connect(Speakers::OpenRecorder(mix));
    camera->Here().Add<SoundListener>();
    // The box at x = 5 stands between the listener and the sources at x = 10. The one at x = -10
    // has nothing in its way.
    Build(R"({ "position": [5, 0, 0], "BoxShape": {} })");
    auto sound = [&](const std::string& place, const std::string& clip) {
        return Build(R"({ "extends": "styles/fx/impact", "position": )" + place +
            R"(, "AudioRandomLoop": { "clips": ["Audio/)" + clip + R"("] } })")
            .Get<LowPass>();
    };
    Ref<LowPass> hidden = sound("[10, 0, 0]", "Impacts/Rocket"), free = sound("[-10, 0, 0]", "Impacts/Rocket");
    Ref<LowPass> lasting = sound("[10, 0, 0]", "Ambience/Gust1");
    Run(0.2);
    EXPECT_EQ(hidden->CutOff, 4186);
    EXPECT_EQ(free->CutOff, LowPass::Open);
    // After 0.2 s the long sound is still on its way down, while the short one has already
    // arrived. By 0.7 s both have the same cut-off.
    EXPECT_NEAR(lasting->CutOff, 15700, 1000);
    Run(0.5);
    EXPECT_EQ(lasting->CutOff, 4186);
}

TEST_F(UnitSoundTest, VoiceLinesKeepTheirIntervalTriesAndPriority)
{
    SceneObject& voice = Build(R"({ "SoundSource": {}, "VoiceManager": { "source": ".", "mixer": ["Audio/Mixer/Speech"],
        "locales": [{ "language": "Russian", "clips": {
        "GoodShot": { "variants": [{ "clip": "Audio/Impacts/Rail" }], "intervalLimitSeconds": 5, "priority": 1 },
        "MissedShot": { "variants": [{ "clip": "Audio/Impacts/Rubber" }], "triesLimit": 3 },
        "Victory": { "variants": [{ "clip": "Audio/Impacts/Rocket" }], "priority": 9 } } }] } })");
    localization->currentLanguage = SystemLanguage::Russian;
    SoundSource& source = *voice.Get<SoundSource>();
    // Returns the clip playing after the call, whichever call started it, or an empty name for
    // silence.
    auto say = [&](VoiceEventKey key) {
        voice.Get<VoiceManager>()->Play(key);
        return source.IsPlaying() ? source.Clip->AssetName : "";
    };
    // Victory, with priority 9, interrupts the shot line of priority 1, and MissedShot cannot
    // interrupt Victory but counts as its first try. At 2 s GoodShot is still within its 5 s
    // interval, and the next two MissedShot calls are tries two and three, of which the third
    // plays. At 5.1 s the interval is over and GoodShot is heard again.
    EXPECT_EQ(say(VoiceEventKey::GoodShot), "Rail");
    EXPECT_EQ(say(VoiceEventKey::Victory), "Rocket");
    EXPECT_EQ(say(VoiceEventKey::MissedShot), "Rocket");
    Run(2);
    EXPECT_EQ(say(VoiceEventKey::GoodShot), "");
    EXPECT_EQ(say(VoiceEventKey::MissedShot), "");
    EXPECT_EQ(say(VoiceEventKey::MissedShot), "Rubber");
    Run(3.1);
    EXPECT_EQ(say(VoiceEventKey::GoodShot), "Rail");
    EXPECT_EQ(source.Group->VolumeName, "SpeechVolume");
    Expect("Clip not found: Defeat!");
    say(VoiceEventKey::Defeat);
}

TEST_F(UnitSoundTest, ShippedLoopsDoNotClickAtTheirSeam)
{
    std::vector<Ref<SoundClip>> loops = Resources::LoadAll<SoundClip>("Audio/Engines");
    for (const char* path : {"effect/Clips/Burning", "effect/Clips/Rolling", "engine/Clips/EngineLoop"})
        loops.push_back(Resources::Load<SoundClip>("/bundles/sounds/" + std::string(path)));
    // Three loops are added by hand, so at least six must come from the folder. Without this check
    // an empty folder would pass unnoticed.
    ASSERT_GE(loops.size(), 9u);
    for (const Ref<SoundClip>& loop : loops)
        EXPECT_LT(SeamRank(loop->Make()()), 0.99f) << loop->AssetName;
}
