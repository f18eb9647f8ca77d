/*
 * Checks when a source plays and stops, how a listener hears it, and how the volumes of mixer
 * groups add up. SoundSourceTest starts the program and puts a source with a clip of one second
 * into it. Tests of hearing ask Heard directly for gain, pitch, direction and cut-off, so they
 * need no device; the test of a lost device connects Speakers of its own to Audio. MixerGroupTest
 * works on groups from a resource file instead.
 */
#include "engine/audio/SoundSource.h"
#include "engine/audio/Audio.h"
#include "engine/audio/LowPass.h"
#include "engine/audio/MixerGroup.h"
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundListener.h"
#include "engine/base/Clock.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Services.h"
#include "tests/EngineTest.h"
#include "tests/WaitFor.h"

using namespace engine;

namespace
{
class SoundSourceTest : public EngineTest
{
protected:
    void SetUp() override
    {
        // Frame also starts the program, so the object below is made while it runs.
        Frame();
        source = MakeObject("Horn").Add<SoundSource>();
        // The wave is empty, so only the stated length of one second can tell when the clip ends.
        source->Clip = New<SoundClip>(1.f, [] { return Waveform(); });
    }

    Ref<SoundSource> source;
};

TEST_F(SoundSourceTest, WithoutADeviceItEndsAfterTheLengthOfItsClip)
{
    struct Case
    {
        float pitch, timeScale;
        bool loop;
        double end;   // 0: never
    };
    // Pitch 2 halves the second to 0.5, while a time scale of 0 changes nothing: sounds run on
    // real time.
    for (Case c : {Case{1, 1, false, 1}, Case{2, 1, false, 0.5}, Case{1, 0, false, 1}, Case{1, 1, true, 0}})
    {
        source->Pitch = c.pitch;
        source->Loop = c.loop;
        Time().Scale = c.timeScale;
        source->Play();
        double played = 0;
        // The limit of 3 s ends the case of the loop, whose end of 0 is compared as 3 below. The
        // margin of 0.03 s is one and a half frames.
        for (; source->IsPlaying() && played < 3; played += 0.02)
            Frame();
        EXPECT_NEAR(played, c.end > 0 ? c.end : 3, 0.03) << c.pitch << " " << c.timeScale << " " << c.loop;
    }
}

TEST_F(SoundSourceTest, PlayingAgainStartsOverAndSwitchingOffStops)
{
    source->Play();
    Run(0.8);
    // Together the runs last 1.6 s, longer than the clip, so it still plays only if this call
    // began it anew.
    source->Play();
    Run(0.8);
    EXPECT_TRUE(source->IsPlaying());
    source->Here().SetActive(false);
    EXPECT_FALSE(source->IsPlaying());

    source->Here().SetActive(true);
    source->Clip = nullptr;
    source->Play();
    EXPECT_FALSE(source->IsPlaying());
}

/// Also a machine without sound has this device. It is chosen before the tests start, since OpenAL reads the variable
/// only when it is first used, which may be in another test.
const int choosesSilentDevice = setenv("ALSOFT_DRIVERS", "null", false);

/// As after a restart of the sound server.
class GoneSpeakers final : public Speakers
{
    // Connected until the first Update, then gone for good.
    bool IsConnected() const override { return m_frames == 0; }
    bool IsReady(const SoundClip&) override { return true; }
    int Play(const SoundClip&, bool, const Hearing&) override { return 5; }
    void Change(int, bool, const Hearing&) override {}
    bool HasEnded(int) const override { return false; }
    void Stop(int) override {}
    void Update(float) override { ++m_frames; }

    int m_frames = 0;
};

TEST_F(SoundSourceTest, ALoopIsHeardAgainAfterItsDeviceWasGone)
{
    static Waveform mix;   // outlives the program
    Audio& audio = Audio::Current();
    audio.Connect(std::make_unique<GoneSpeakers>());
    source->Clip = New<SoundClip>(0.1f, [] { return Waveform{.Samples = std::vector<int16_t>(4410, 9000)}; });
    source->Loop = true;
    source->Play();
    // The first frame lets the device count an Update and report itself gone; after the second,
    // Audio must have dropped it.
    Frame();
    Frame();
    ASSERT_FALSE(audio.TheSpeakers());
    audio.Connect(Speakers::OpenRecorder(mix));
    Frame(0.1);
    // Play was not called again, so the loop itself must have moved to the new device.
    EXPECT_GT(std::ranges::max(mix.Samples), 1000);

    const Speakers* recorder = audio.TheSpeakers();
    // Audio replaces the recorder by itself after a while. The old pointer is only compared and
    // not followed, as its object may be gone by then. The wait would also end on null, hence the
    // check after it.
    EXPECT_TRUE(WaitFor([&] { return audio.TheSpeakers() != recorder; }, [&] { Frame(); }));
    EXPECT_TRUE(audio.TheSpeakers());
}

TEST_F(SoundSourceTest, VolumeFollowsDistanceAsFarAsItIsPlaced)
{
    SceneObject& ear = MakeObject("Ear");
    ear.SetPosition({0, 0, 100});
    ear.SetAngles({0, 90, 0});   // looks along x
    Ref<SoundListener> listener = ear.Add<SoundListener>();
    source->MaxDistance = 40;

    struct Case
    {
        float blend;
        Curve rollOff;
        float distance, gain;
    };
    // Places on the curve are parts of MaxDistance: full volume up to half of it, then down to
    // silence.
    Curve late({{0, 1}, {0.5f, 1}, {1, 0}});
    // Without a curve the gain falls evenly: 10 of 40 leaves 0.75, and 50 lies beyond the range.
    // Blend mixes this with full volume: at 20 the placed gain is 0.5, and half of that plus half
    // of 1 is 0.75.
    for (const Case& c : {Case{0, {}, 50, 1}, Case{1, {}, 10, 0.75f}, Case{1, {}, 50, 0}, Case{0.5f, {}, 20, 0.75f},
             Case{1, late, 20, 1}, Case{1, late, 40, 0}})
    {
        source->Blend = c.blend;
        source->RollOff = c.rollOff;
        source->Here().SetPosition(ear.Position() + Vec3{c.distance, 0, 0});
        Hearing hearing = source->Heard(listener);
        EXPECT_NEAR(hearing.Gain, c.gain, 1e-5f) << c.blend << " " << c.distance;
        // The source lies along x, where the ear looks, so to the ear it is straight ahead. The
        // direction shortens with the blend.
        EXPECT_TRUE(SameAs(hearing.Direction, Vec3::Forward * c.blend));
    }
    EXPECT_EQ(source->Heard({}).Gain, 0);   // nobody is there to hear it
}

TEST_F(SoundSourceTest, WhatComesNearerSoundsHigher)
{
    Ref<SoundListener> listener = MakeObject("Ear").Add<SoundListener>();
    source->Blend = 1;
    source->DopplerLevel = 1;
    // Speed comes from the change of place since the last call, taken over 0.1 s, so the order of
    // the calls below matters.
    auto pitchAt = [&](float distance) {
        source->Here().SetPosition({distance, 0, 0});
        return source->Heard(listener, 0.1f).Pitch;
    };
    EXPECT_EQ(pitchAt(50), 1);
    // 3.43 m in 0.1 s is a tenth of the speed of sound, 343 m/s. Coming nearer gives 1 / (1 - 0.1)
    // = 1.111, and going back 1 / (1 + 0.1) = 0.909.
    EXPECT_NEAR(pitchAt(46.57f), 1.111f, 0.001f);   // 34.3 m/s
    EXPECT_NEAR(pitchAt(50), 0.909f, 0.001f);
    // 45 m in 0.1 s would be faster than sound, so it counts as a jump and leaves the pitch alone.
    EXPECT_EQ(pitchAt(5), 1);   // it was put there
}

TEST_F(SoundSourceTest, TheListenerThatWasSwitchedOnLastCounts)
{
    EXPECT_FALSE(SoundListener::Current());
    Ref<SoundListener> first = MakeObject("First").Add<SoundListener>();
    Ref<SoundListener> second = MakeObject("Second").Add<SoundListener>();
    EXPECT_EQ(SoundListener::Current(), second);
    second->Here().SetActive(false);
    EXPECT_EQ(SoundListener::Current(), first);
    second->Here().SetActive(true);
    EXPECT_EQ(SoundListener::Current(), second);
}

TEST_F(SoundSourceTest, ATemplateSetsTheCutOff)
{
    Write("resources/Muffled.object.json", R"({ "SoundSource": {}, "LowPass": { "cutOff": 800 } })");
    // Without a listener the gain is 0, but the cut-off is filled in all the same.
    EXPECT_EQ(Services::Active().Create("Muffled")->Get<SoundSource>()->Heard({}).CutOff, 800);
}

TEST_F(SoundSourceTest, ALowPassOfItsObjectMufflesIt)
{
    LowPass& filter = source->Here().Add<LowPass>();
    EXPECT_EQ(source->Heard({}).CutOff, LowPass::Open);
    filter.CutOff = 4186;
    EXPECT_EQ(source->Heard({}).CutOff, 4186);
    filter.SwitchOn(false);
    EXPECT_EQ(source->Heard({}).CutOff, LowPass::Open);
}

class MixerGroupTest : public EngineTest
{
protected:
    MixerGroupTest()
    {
        // Written in the constructor, so the file is there before Start. Effects and Hits share
        // one volume name, and Shots has a fixed volume and no name.
        Write("resources/Mixer.assets.json", R"({
            "Master": { "MixerGroup": { "volumeName": "MasterVolume" } },
            "Effects": { "MixerGroup": { "parent": "Mixer/Master", "volumeName": "EffectsVolume" } },
            "Shots": { "MixerGroup": { "parent": "Mixer/Effects", "volume": -3 } },
            "Hits": { "MixerGroup": { "parent": "Mixer/Master", "volumeName": "EffectsVolume" } } })");
    }
};

TEST_F(MixerGroupTest, DecibelsAddUpThroughTheParents)
{
    Start();
    auto group = [](const std::string& name) { return Resources::Load<MixerGroup>("Mixer/" + name); };
    // A volume is set by name, through whichever group: this one reaches Effects too, and the next
    // one reaches Master from Shots.
    group("Hits")->SetVolume("EffectsVolume", -10);
    group("Shots")->SetVolume("MasterVolume", -7);

    EXPECT_EQ(group("Master")->Decibels(), -7);
    EXPECT_EQ(group("Hits")->Decibels(), -17);
    // Its own -3, -10 of Effects and -7 of Master. As a gain, -20 decibels are 10^(-20 / 20) =
    // 0.1.
    EXPECT_EQ(group("Shots")->Decibels(), -20);
    EXPECT_NEAR(group("Shots")->Gain(), 0.1f, 1e-6f);
    group("Master")->SetVolume("EffectsVolume", 0);
    EXPECT_EQ(group("Shots")->Decibels(), -10);
}
}
