/*
 * Renders battle scenes and checks that effects, props and ground marks leave a trace in the
 * picture. A test enters a duel, brings a thing into view and hands ChangedPixels a way to remove
 * it, which draws, removes, draws again and counts the pixels that differ. ChangedPixels runs no
 * frame in between, so the removal is the one difference between the two. The helpers that switch
 * objects or components off put them back, while a removal written as a lambda in a test stays in
 * force for the steps after it.
 */
#include "engine/input/Pointer.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawer.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Flare.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "engine/render/PostVolume.h"
#include "engine/render/Texture.h"
#include "engine/render/ground/GroundLine.h"
#include "engine/render/ground/Trail.h"
#include "game/battle/bases/TeamBaseStateCapturing.h"
#include "game/core/bus/Message.h"
#include "game/fx/destruction/CrashableObjectDebris.h"
#include "game/fx/destruction/CrashableObjectTree.h"
#include "game/fx/distance/BillboardRender.h"
#include "game/fx/distance/GPUInstancing.h"
#include "game/fx/distance/ImpostorRenderer.h"
#include "game/fx/effects/Resource.h"
#include "game/fx/ground/OldTracks.h"
#include "game/fx/ground/PseudoDecal.h"
#include "game/fx/ground/Skidmarks.h"
#include "game/fx/materials/Outline.h"
#include "game/fx/particles/ParticleBreaker.h"
#include "game/fx/particles/Spritesheetplayer.h"
#include "game/fx/props/AdditionalItems.h"
#include "game/fx/props/FanControl.h"
#include "game/fx/props/Foliage.h"
#include "game/fx/props/GateControl.h"
#include "game/fx/world/WindSettings.h"
#include "game/interfaces/fx/IEffects.h"
#include "game/interfaces/fx/ShadowPlane.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// Draws one moment of a battle twice, with a thing and without it, from the battle camera's distance. The pictures
/// must differ. These tests run only when PICTURES is set, and save both there.
class EffectPicturesTest : public BattleTest
{
protected:
    static constexpr int Low = 0, High = 2;
    static constexpr int NoticeablePixels = 6;   // the smallest things change twice as many

    EffectPicturesTest() { screenSize = {640, 360}; }
    void SetUp() override
    {
        // The skip leaves SetUp before the base class sets anything up, and the test body doesn't
        // run either.
        if (!Screenshots::AreWanted())
            GTEST_SKIP() << "needs PICTURES and a display";
        BattleTest::SetUp();
    }

    void EnterDuel(int car = Dustfinch)
    {
        SetBots(1);
        StartInHangar();
        Picture("pair-hangar");   // opens the renderer, without which a map leaves out its old tracks
        EnterBattle(car);
        Truce();
        SetQuality(High);
        Park(Me(), {-6, 0, -2}, 90);
        // Sixty units off, to the side of a car turned by 90 degrees. A test that needs the enemy
        // in front parks it nearer itself.
        Park(*Enemies().at(0), {0, 0, 60});
        Run(2);
        // Removes nothing, so the two pictures must be equal to the pixel. If the scene changed by
        // itself between two draws, the counts below would prove nothing.
        ASSERT_EQ(ChangedPixels("none", [] {}), 0);
    }
    static void SetQuality(int level)
    {
        Tell(Service<IOptions>(), Message::UISettingChange,
            {SettingsTab::GraphicsAndControlling, GameSettingsParameter::Quality, level});
    }

    void ExpectVisible(const std::string& name, const std::function<void()>& remove)
    {
        EXPECT_GE(ChangedPixels(name, remove), NoticeablePixels) << name;
    }
    void ExpectVisible(const std::string& name, SceneObject& object)
    {
        ExpectVisible(name, [&] { object.SetActive(false); });
        // Reached even when the check above fails, since EXPECT lets the test go on, so later
        // checks still find the object in the scene.
        object.SetActive(true);
    }
    /// Moves the camera to the first T for the two pictures.
    template<class T> void ExpectFirstVisible(const std::string& name)
    {
        SceneObject& object = FindAll<T>(Inactive::Skip).at(0)->Here();
        // Only the first match is judged. If the map has none, at(0) throws and the test fails
        // rather than passing with nothing compared.
        LookAt(object.Position());
        ExpectVisible(name, object);
    }
    /// Switches off every T, and leaves the rest of their objects on.
    template<class T> void ExpectComponentsVisible(const std::string& name)
    {
        std::vector<Ref<T>> all = FindAll<T>(Inactive::Skip);
        // Those that aren't live are left out, so that switching on at the end touches just what
        // the comparison switched off.
        std::erase_if(all, [](const Ref<T>& one) { return !one->IsLive(); });
        auto switchOn = [&](bool on) {
            for (const Ref<T>& one : all)
                one->SwitchOn(on);
        };
        ExpectVisible(name, [&] { switchOn(false); });
        switchOn(true);
    }
    /// Until the next frame.
    static void LookAt(Vec3 place, float distance = 28)
    {
        SceneObject& camera = Camera::Main()->Here();
        // Backs away from the place along the camera's own direction, which puts the place in the
        // middle of the picture without turning the camera. Call it after the last Run, right
        // before the comparison.
        camera.SetPosition(place - camera.Forward() * distance);
    }
    int ChangedPixels(const std::string& name, const std::function<void()>& remove)
    {
        // A channel has to differ by more than this: 100 against 108 doesn't count, 100 against
        // 109 does. The bytes are widened to int before they are subtracted, so a darker value
        // doesn't wrap around.
        constexpr int tolerance = 8;
        std::vector<uint8_t> with = Draw(name + "-with");
        remove();
        std::vector<uint8_t> without = Draw(name + "-without");
        int changed = 0;
        // A pixel takes four bytes. The fourth is ignored, and a pixel counts once however many of
        // its other three changed.
        for (size_t i = 0; i < with.size(); i += 4)
            changed += std::ranges::any_of(
                std::array{i, i + 1, i + 2}, [&](size_t at) { return std::abs(with[at] - without[at]) > tolerance; });
        return changed;
    }

private:
    std::vector<uint8_t> Draw(const std::string& name)
    {
        std::string png = Drawer::Current()->Picture(screenSize);
        // Relies on the skip in SetUp, as no path can be built from the null pointer that getenv
        // gives for an unset variable.
        const std::filesystem::path folder = std::getenv("PICTURES");
        std::ofstream(folder / ("pair-" + name + ".png"), std::ios::binary) << png;
        // Compares what was written to the folder, decoded again, so a count can be checked
        // against the saved files.
        return Texture::Decode(png)->Pixels();
    }
};
}

TEST_F(EffectPicturesTest, EveryShippedEffectIsDrawn)
{
    EnterDuel();
    SetQuality(Low);
    const Vec3 place = Me().Position() + Vec3{0, 3, -6};   // high enough for what sits behind a tilted effect's middle
    // A flash is brightest at once, while dust fades in and may be too faint at that age.
    constexpr double flashAge = 0.04, dustAge = 0.3, loopAge = 0.7;
    const int count = int(Service<IEffects>().Resources().size());
    ASSERT_GT(count, 0);
    for (int id = 0; id < count; ++id)
    {
        Ref<SceneObject> effect;
        auto isVisibleAt = [&](double age) {
            // Emptied for the second try, which would otherwise find the first try's effect and
            // not wait for its own.
            effect = {};
            Service<IEffects>()
                .Play(id, place, Rotation::FromAngles({-60, 90, 0}))
                .Then(&*Me().Transform(), [&](const Ref<SceneObject>& made) { effect = made; });
            Await("effect " + std::to_string(id), [&] { return bool(effect); });
            // A looping effect is given 0.7 seconds whatever age was asked for, so for loops the
            // second try is a repeat at the same age.
            Run(effect->Get<Particles>()->Loops() ? loopAge : age);
            return ChangedPixels(effect->Name, [&] { effect->SetActive(false); }) >= NoticeablePixels;
        };
        // The second copy is played only if the first changed fewer than six pixels. The message
        // names the copy that was made last.
        EXPECT_TRUE(isVisibleAt(flashAge) || isVisibleAt(dustAge)) << effect->Name;
    }
}

TEST_F(EffectPicturesTest, WhatCarsAddIsDrawn)
{
    EnterDuel(Tinhorn);
    Place(Me(), {-30, 0, -8}, 70);
    Run(2.5);
    ExpectVisible("tracks", Battle().Skidmarks()->Here());
    ExpectVisible("aerial", Me().Transform()->GetBelow<AdditionalItem>(Inactive::Skip)->Here());

    Park(Me(), {-6, 0, -2}, 90);
    Park(*Enemies().at(0), {10, 0, 0});
    Run(1.5);
    Pointer::Set(0, true);
    Await("the locked enemy", [] { return bool(Me().AimPoint().CurrentTarget()); });
    Run(0.1);
    Await("a tracer between the cars", [] {
        // Gathers the stripes of all active trails and looks for one that starts within 5 units of
        // the origin. The cars stand at x -6 and x 10, so such a stripe is on its way between
        // them.
        BillboardList stripes;
        for (const Ref<Trail>& trail : FindAll<Trail>(Inactive::Skip))
            trail->AddSprites(stripes);
        return std::ranges::any_of(stripes, [](const Billboard& stripe) { return Length(stripe.From) < 5; });
    });
    Pointer::Set(0, false);
    // No frame may run between the wait above and this picture, or the tracer could have flown on.
    ExpectComponentsVisible<Trail>("tracer");
    ExpectComponentsVisible<Outline>("outline");

    Pointer::Turn(1);
    Run(1);
    // Clears one setting of each volume and leaves the volume on, so that its other settings are
    // the same in both pictures. Nothing puts the setting back afterwards.
    ExpectVisible("zoomBlur", [] {
        for (const Ref<PostVolume>& volume : FindAll<PostVolume>(Inactive::Skip))
            volume->Dof.reset();
    });
    Pointer::Turn(-1);
    SetQuality(Low);
    Run(1);
    ExpectVisible("shadowPlane", Me().Transform()->GetBelow<ShadowPlane>(Inactive::Skip)->Here());
}

TEST_F(EffectPicturesTest, SaltYardsDressingIsDrawn)
{
    EnterDuel();
    ExpectComponentsVisible<PostVolume>("tone");
    // Each object is compared alone and under its own name, so one kind of plant can't hide that
    // another isn't drawn.
    for (const Ref<GPUInstancing>& plants : FindAll<GPUInstancing>(Inactive::Skip))
        ExpectVisible("instanced" + plants->Here().Name, plants->Here());
    ExpectVisible("oldTracks", FindAll<OldTracks>(Inactive::Skip).at(0)->Here());
    ExpectFirstVisible<Foliage>("agave");
    ExpectComponentsVisible<WindSettings>("wind");
    ExpectFirstVisible<BillboardRender>("billboard");
    ExpectFirstVisible<Spritesheetplayer>("flame");
    ExpectComponentsVisible<Flare>("lanterns");
    // Smoke that has only just begun may have no particles to show, hence the further 0.6 seconds
    // before the picture.
    Await("the chimney's smoke",
        [] { return FindAll<ParticleBreaker>(Inactive::Skip).at(0)->Here().Get<Particles>()->IsPlaying(); });
    Run(0.6);
    ExpectFirstVisible<ParticleBreaker>("chimney");

    ExpectFirstVisible<PseudoDecal>("zone");
    // No frame runs after the zone's check, so the ring and the beacon are judged from the camera
    // place chosen for the zone, just as the lanterns were from the flame's.
    ExpectComponentsVisible<GroundLine>("ring");
    ExpectComponentsVisible<Flare>("beacon");
    Ref<TeamBaseStateCapturing> base = FindAll<TeamBaseStateCapturing>(Inactive::Skip).at(0);
    // The two checks below set a value to 0 and expect a difference, so the progress must be well
    // above 0 first.
    base->SetProgress(0.7f, true);
    LookAt(base->Here().Position());
    auto reset = [&](const char* part, const char* property) {
        base->Here().Find(part)->Get<DrawnMesh>()->OwnMaterial().SetFloat(property, 0);
    };
    ExpectVisible("armProgress", [&] { reset("Arm", "_Progress"); });
    // The arm is still at 0 here, in both pictures, so only the gauge makes the difference.
    ExpectVisible("gauge", [&] { reset("Gauge", "_Percent"); });
}

TEST_F(EffectPicturesTest, SceneryThatBreaksOrMovesIsDrawn)
{
    constexpr float closeUp = 14;   // metres
    EnterDuel();
    KELGUI::Hide({KELWindow::BattleIndicators});   // the own marker would cover the fan
    auto driveThrough = [&](CrashableObjectBase& thing, double seconds) {
        // Starts the car 3 units before the thing and waits until the thing is no longer ready for
        // a crash. The car is then parked 7 units aside, and the camera moves in last because the
        // frames of Run would undo it.
        Place(Me(), thing.Here().Position() - Vec3::Forward * 3);
        Await("the crash", [&] { return !thing.ReadyForCrash(); });
        Park(Me(), thing.Here().Position() - Vec3::Right * 7);
        Run(seconds);
        LookAt(thing.Here().Position(), closeUp);
    };
    CrashableObjectDebris& crate = *FindAll<CrashableObjectDebris>(Inactive::Skip).at(0);
    // Only this child is hidden for the comparison, so the planks must show by themselves,
    // whatever became of the whole crate.
    SceneObject& planks = *crate.Here().Find("Broken");
    driveThrough(crate, 0.4);
    ExpectVisible("debris", planks);

    CrashableObjectTree& tree = *FindAll<CrashableObjectTree>(Inactive::Skip).at(0);
    // Has to be read before the crash. The tree isn't hidden for the second picture but set
    // upright again, so a tree that never fell would change no pixels and fail the check.
    const Rotation upright = tree.Here().LocalTurn();
    driveThrough(tree, 1.9);
    ExpectVisible("fallingTree", [&] { tree.Here().SetLocalTurn(upright); });

    GateControl& gate = *FindAll<GateControl>(Inactive::Skip).at(0);
    SceneObject& shed = *gate.Here().Parent();
    SceneObject &left = *gate.Here().Find("Left"), &right = *gate.Here().Find("Right");
    // Taken while the car is still away from the gate, as these places serve as the closed state
    // in the second picture.
    const Vec3 leftClosed = left.Position(), rightClosed = right.Position();
    Park(Me(), gate.Here().ToWorld({0, 0, 1.8f}), 90);
    Await("the gate", [&] { return gate.IsOpen(); });
    LookAt(gate.Here().Position(), closeUp);
    ExpectVisible("openGate", [&] {
        left.SetPosition(leftClosed);
        right.SetPosition(rightClosed);
    });

    SceneObject& blades = *shed.GetBelow<FanControl>(Inactive::Skip)->Here().Find("Blades");
    // Turning the blades back, rather than hiding them, is what proves that they move: a fan that
    // stands still would look the same in both pictures.
    const Rotation before = blades.LocalTurn();
    Run(0.15);
    LookAt(blades.Position(), closeUp);
    ExpectVisible("turningFan", [&] { blades.SetLocalTurn(before); });

    Park(Me(), shed.Position() + Vec3::Forward * 4.4f, 90);
    Run(2);
    LookAt(Me().Position(), closeUp);
    ExpectComponentsVisible<Outline>("silhouette");
}

TEST_F(EffectPicturesTest, DryBasinsImpostorsAreDrawn)
{
    // Has to come before EnterDuel, which goes straight into the battle.
    SetDeathmatch();
    EnterDuel();
    ExpectFirstVisible<ImpostorRenderer>("impostor");
}
