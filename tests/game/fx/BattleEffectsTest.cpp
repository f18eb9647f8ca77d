/*
 * Checks what the player sees and hears in battle: shots, hits, buffs, breaking props, dust, track
 * marks, blur and the loudness of the mix. Most tests enter a duel with one enemy, cause
 * something, and then poll the scene for a playing particle effect and a playing clip by name.
 * Time moves on through Run and Await, so the lengths and order of the waits are part of each
 * test: an effect that has ended is no longer found.
 */
#include "engine/audio/Audio.h"
#include "engine/audio/MixerGroup.h"
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/Files.h"
#include "engine/base/text/Json.h"
#include "engine/input/Pointer.h"
#include "engine/meshes/Mesh.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/Surface.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Particles.h"
#include "engine/render/PostVolume.h"
#include "engine/resources/Resources.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/StaticContainer.h"
#include "game/core/values/Setting.h"
#include "game/fx/destruction/CrashableObjectDebris.h"
#include "game/fx/destruction/CrashableObjectTree.h"
#include "game/fx/distance/ImpostorRenderer.h"
#include "game/fx/effects/EffectPoolDispatcher.h"
#include "game/fx/effects/PoolableEffect.h"
#include "game/fx/ground/Skidmarks.h"
#include "game/fx/music/VoiceDispatcher.h"
#include "game/fx/props/AdditionalItems.h"
#include "game/fx/props/GateControl.h"
#include "game/fx/world/PostProcessingSettings.h"
#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/fx/IEffects.h"
#include "game/interfaces/fx/ISounds.h"
#include "game/interfaces/fx/ShellNames.h"
#include "game/interfaces/fx/VoiceEventKey.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "tests/game/fx/FxTest.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
class BattleEffectsTest : public BattleTest
{
protected:
    // Set in the constructor, which runs before SetUp, so the size is known before anything
    // starts.
    BattleEffectsTest() { screenSize = {1280, 720}; }

    /// The own car and one harmless enemy, near each other on open ground.
    void EnterDuel(int car = Dustfinch)
    {
        // The number of bots is set before the battle begins, and at(0) below relies on there
        // being one enemy. The wait at the end gives both cars time to settle where they were
        // parked.
        SetBots(1);
        EnterBattle(car);
        Truce();
        enemy = Enemies().at(0);
        Park(Me(), {-6, 0, -2}, 90);
        Park(*enemy, {10, 0, 0});
        Run(1.5);
    }
    // An active pooled object is not enough, its particles must be playing too. The name is
    // compared first, so Particles is asked only of an object that matches.
    static bool Shows(const std::string& effect)
    {
        return std::ranges::any_of(FindAll<PoolableEffect>(Inactive::Skip), [&](const auto& shown) {
            return shown->Here().Name == effect && shown->Here().template Get<Particles>()->IsPlaying();
        });
    }
    // Matches the beginning of the clip's name, so numbered variants of a sound count as well. An
    // empty text would match any playing clip. With no match the reference is empty, which callers
    // read as false.
    static Ref<SoundSource> Sounding(const std::string& clip)
    {
        for (const Ref<SoundSource>& source : FindAll<SoundSource>(Inactive::Skip))
            if (source->IsPlaying() && source->Clip->AssetName.starts_with(clip))
                return source;
        return {};
    }
    // Both must be found in the same check: a clip that ends before its effect appears does not
    // count.
    void AwaitBoth(const std::string& effect, const std::string& clip)
    {
        Await(
            effect + " with " + clip, [&] { return Shows(effect) && Sounding(clip); }, 8);
    }
    static void SetOptionTo(GameSettingsParameter option, Value value)
    {
        Tell(Service<IOptions>(), Message::UISettingChange, {SettingsTab::GraphicsAndControlling, option, value});
    }
    // Counts the whole mesh, with marks from earlier driving, so it tells something only when
    // compared with a count taken before.
    static size_t TrackTriangles()
    {
        return Battle().Skidmarks()->Here().Get<DrawnMesh>()->TheMesh()->Data().Triangles();
    }

    Unit enemy;
};

// The id of the buff that must also sound "Burning" while it lasts.
constexpr int fire = 3;

/// The effect and the sounds that a car's table names for a buff.
struct BuffLook
{
    std::string effect, sound, endSound;
};

// Joins three shipped files by id: the car's table names an effect and two sounds for each buff,
// and the lists of effects and sounds turn those ids into resource names. An id that its list
// lacks gives an empty name. If two entries share a buffId, the later one wins.
std::map<int, BuffLook> ShippedBuffLooks()
{
    auto read = [](const std::string& path) { return Json::Parse(ReadFile("content/" + path).value()).value(); };
    auto resource = [](const Json& list, const Json& id) {
        auto entry = std::ranges::find(list.Items(), id, [](const Json& item) { return item["id"]; });
        return entry == list.Items().end() ? "" : (*entry)["resource"].Text();
    };
    const Json effects = read("resources/_ProjectContext/Effects.object.json")["Effects"]["effects"];
    const Json sounds = read("bundles/sound_settings/Sounds.object.json")["Sounds"]["sounds"];
    const Json table = read("styles/fx/car.object.json")["BuffEffects"]["buffs"];
    std::map<int, BuffLook> looks;
    for (const auto& [name, look] : table.Members())
        looks[look["buffId"].Int()] = {resource(effects, look["effect"]["id"]), resource(sounds, look["sound"]),
            resource(sounds, look["endSound"])};
    return looks;
}
}

TEST_F(BattleEffectsTest, ShotsHitsSmokeAndTheExplosionAreSeenAndHeard)
{
    EnterDuel(Tinhorn);
    Pointer::Set(0, true);
    AwaitBoth("MuzzleCannon", "HeavyShot");
    Await(
        "a shot that lights its surroundings",
        [] { return FindObject("MuzzleCannon") && FindObject("MuzzleCannon")->Find("Lamp")->IsActive(); }, 8);
    Run(0.04);
    Picture("shot");
    AwaitBoth("HeavyHit", "HeavyMetal");
    Run(0.04);
    Picture("hit");
    EXPECT_EQ(enemy->Transform()->GetBelow<DrawnMesh>(Inactive::Skip)->ExtraMaterials.size(), 2u);   // it is outlined
    Pointer::Set(0, false);

    // Brackets the point where smoke begins. With 1000 hit points the first hit takes 590 and
    // leaves 410, without smoke; the second takes 20 and leaves 390, with smoke. So it must start
    // at about 40 percent.
    int full = HitPoints(Me());
    Hit(Me(), *enemy, full * 59 / 100);
    Run(1);
    EXPECT_FALSE(Shows("Smoke"));
    Hit(Me(), *enemy, full * 2 / 100);
    Run(1);
    EXPECT_TRUE(Shows("Smoke"));

    Kill(*enemy, Me());
    AwaitBoth("Explosion", "Explosion");
    Run(0.2);
    Picture("explosion");
    Run(1.6);
    Picture("wreck");
}

TEST_F(BattleEffectsTest, TheVoiceHandlerForKillsSpeaksOnlyOfTheOwnCar)
{
    EnterDuel();
    Run(3);   // the start's line has ended
    VoiceDispatcher& voice = *FindAll<VoiceDispatcher>(Inactive::Skip).at(0);
    // The first id is the car that was destroyed, the second the one that did it. The handler is
    // called directly, without a real kill: it must keep silent about the enemy's loss and speak
    // of the own one.
    voice.OnTankKilled(EventId::UnitKilled, EventInfo_II(enemy->OwnerID(), Me().OwnerID()));
    Run(0.2);
    EXPECT_FALSE(Sounding("Down"));
    Expect("MyTankDestroyed");
    voice.OnTankKilled(EventId::UnitKilled, EventInfo_II(Me().OwnerID(), enemy->OwnerID()));
    Await(
        "the line", [] { return bool(Sounding("Down")); }, 1);
}

TEST_F(BattleEffectsTest, EachShellHasItsOwnLookAndSoundOnEachSurface)
{
    EnterDuel();
    const std::string surfaces[] = {"Metal", "Sand", "Wood", "Stone", "Rubber"};
    // Kept outside the loops, so names are compared across all shells and surfaces: 10 shells on 5
    // surfaces need 50 different effects and 50 different clips.
    std::set<std::string> looks, sounds;
    using enum ShellNames;
    for (ShellNames shell :
        {MachineGun, Machine, Shotgun, BigGun, Rocket01, Rocket02, Railgun01, Railgun02, Lasgun, Plasmagun})
    {
        std::vector<Ref<SceneObject>> hits;
        // The exchange below hands out the current place and moves the next one 6 to the right, so
        // the five hits stand in a row.
        Vec3 place = Me().Position() + Vec3{-12, 0.5f, -6};
        for (const std::string& surface : surfaces)
            Service<IEffects>()
                .Play(shell, Surface::Named(surface), std::exchange(place, place + Vec3::Right * 6), Vec3::Up)
                .Then(&*Me().Transform(), [&](const Ref<SceneObject>& hit) { hits.push_back(hit); });
        // Play delivers its object later, through Then, so the list fills up while frames run.
        Await("the hits", [&] { return hits.size() == std::size(surfaces); });
        Run(0.06);
        for (const Ref<SceneObject>& hit : hits)
        {
            EXPECT_TRUE(hit->Get<Particles>()->IsPlaying() && hit->Get<SoundSource>()->IsPlaying()) << hit->Name;
            const SoundClip& clip = *hit->Get<SoundSource>()->Clip;
            // The insertion reports false if an earlier hit already had this name.
            EXPECT_TRUE(looks.insert(hit->Name).second) << hit->Name << " is shared";
            EXPECT_TRUE(sounds.insert(clip.AssetName).second) << clip.AssetName << " is shared";
            // The sound source sits on the effect's own object, so a clip longer than the
            // particles would be cut off when the effect ends.
            EXPECT_LE(clip.Length(), hit->Get<Particles>()->Duration()) << hit->Name << " cuts off its sound";
        }
        Run(0.1);
        Picture("hits" + NameOf(shell));
        Run(2);
    }
}

TEST_F(BattleEffectsTest, ACarBreaksCratesFellsTreesAndOpensGates)
{
    EnterDuel();
    auto driveThrough = [&](const Component& thing) { Place(Me(), thing.Here().Position() - Vec3::Forward * 3); };

    Ref<CrashableObjectDebris> crate = FindAll<CrashableObjectDebris>(Inactive::Skip).at(0);
    driveThrough(*crate);
    AwaitBoth("Splinters", "CrateBurst");
    Run(0.5);
    Picture("crate");
    // It stays false while the crate is broken. The last part of the test expects it whole again
    // and relies on the time that the tree and the gate take in between.
    EXPECT_FALSE(crate->ReadyForCrash());

    Ref<CrashableObjectTree> tree = FindAll<CrashableObjectTree>(Inactive::Skip).at(0);
    driveThrough(*tree);
    Await(
        "the tree's fall", [&] { return !tree->ReadyForCrash() && Sounding("TreeFall"); }, 4);
    Park(Me(), tree->Here().Position() - Vec3::Right * 7);
    Run(1.9);
    Picture("tree");
    // An upright trunk gives 0 and one lying flat gives 90, so it must be more than halfway down.
    EXPECT_GT(Angle(tree->Here().Up(), Vec3::Up), 45);

    Ref<GateControl> gate = FindAll<GateControl>(Inactive::Skip).at(0);
    // The point is 1.8 along the gate's own z axis, so it fits however the gate is turned on the
    // map. The car is only parked there: being near must be enough to open it.
    Park(Me(), gate->Here().ToWorld({0, 0, 1.8f}), 90);
    Await(
        "the gate", [&] { return gate->IsOpen(); }, 4);
    Picture("gate");
    Run(0.2);
    Picture("gateLater");   // the fan and the plants have moved
    Park(Me(), gate->Here().Parent()->Position() + Vec3::Forward * 4.4f, 90);
    Run(2);
    Picture("silhouette");
    EXPECT_TRUE(crate->ReadyForCrash());   // it has grown back
    Park(Me(), {0, 0, 68});
    Run(2);
    Picture("rim");
}

TEST_F(BattleEffectsTest, AHardLandingRaisesDustAndSwingsTheAerial)
{
    EnterDuel();
    Ref<AdditionalItem> aerial = Me().Transform()->GetBelow<AdditionalItem>(Inactive::Skip);
    Place(Me(), {-6, 0, -2});
    Run(0.5);
    // The turn is relative to the aerial's parent, so the tilt given to the car below does not
    // itself count as a swing.
    Rotation atRest = aerial->Here().LocalTurn();
    auto dusts = [] {   // puffs come from the scene's pool
        return std::ranges::any_of(EffectPoolDispatcher::GetEffectsParent()->AllBelow<Particles>(Inactive::Skip),
            [](const auto& puff) { return puff->IsPlaying(); });
    };
    // Proves that no dust is left over from placing the car, so the wait below can be met only by
    // the landing.
    EXPECT_FALSE(dusts());

    Ref<RigidBody> body = Me().Transform()->Get<RigidBody>();
    // The car is lifted by 4, tilted, and sent down at 12, so it strikes the ground hard and
    // unevenly.
    body->SetPosition(body->Position() + Vec3::Up * 4);
    body->Here().SetAngles({35, 0, 20});
    body->SetVelocity({0, -12, 0});
    Await("the dust", dusts, 3);
    Await(
        "the swing", [&] { return Angle(aerial->Here().LocalTurn(), atRest) > 2; }, 3);
    Run(0.2);
    Picture("landing");
}

TEST_F(BattleEffectsTest, ClipsTimersAndMapsPlayEffectsAtTheirPoints)
{
    StartInHangar();
    // The first action falls at 3 seconds. The clip's event follows 0.2 later, at about 3.2, and
    // the timed effect comes after its offset of 1.5, at about 4.5; one period later both repeat.
    // So nothing may show at 2.9, and the loop awaits the two in this order.
    SceneObject& prop = Build(R"({
        "ClipPlayer": { "clips": { "Work": { "length": 0.5,
            "events": [{ "at": 0.2, "call": "EffectsForCallingFromAnimation.Call", "value": 0 }] } } },
        "EffectsForCallingFromAnimation": { "_effects": [{ "Positioner": { "effect": { "id": 11 }, "points": ["."] } }] },
        "AnimationEffect": { "effect": { "effect": { "id": 12 }, "points": ["."] }, "repeat": true, "period": 3,
            "effectOffset": 1.5 } })");
    Run(2.9);
    EXPECT_FALSE(Shows("WoodHit") || Shows("StoneHit"));   // the first action comes after one period
    for (int action = 0; action < 2; ++action)
    {
        Await(
            "the clip's effect", [] { return Shows("WoodHit") && !Shows("StoneHit"); }, 2);
        Await(
            "the timed effect", [] { return Shows("StoneHit") && !Shows("WoodHit"); }, 2);
    }

    // Map 1 has an entry without a point, map 2 has two entries on the prop, and map 3 has none.
    // After all three calls the prop must hold one child, not two.
    PostProcessingSettings byMap{.settings = {{.mapId = 1}, {.mapId = 2, .point = prop}, {.mapId = 2, .point = prop}}};
    byMap.settings[1].effect.ID = 3;
    byMap.settings[2].effect.ID = 24;
    for (int map : {1, 2, 3})
        byMap.Set(map, Service<IEffects>());
    Await(
        "the map's effect", [&] { return Shows("Smoke"); }, 2);
    EXPECT_EQ(prop.Children().size(), 1u);
}

TEST_F(BattleEffectsTest, DryBasinIsDressedInsideAndOnItsRim)
{
    SetDeathmatch();
    EnterDuel();
    Picture("basin");
    Park(Me(), {0, 0, 50});
    Run(2);
    Picture("basinRim");
    // The same shape as the 1280 by 720 screen, so the view takes in what the pictures show.
    CameraView view(*Camera::Main(), 16.f / 9);
    // More than five draw calls must be instanced, and at least one impostor card must be in view
    // with its mesh already made.
    EXPECT_GT(std::ranges::count_if(view.Calls, [](const DrawCall& call) { return call.InstanceCount > 0; }), 5);
    EXPECT_TRUE(std::ranges::any_of(FindAll<ImpostorRenderer>(Inactive::Skip), [&](const auto& card) {
        return view.Sees(card->Here().Position(), 0) && card->Here().template Get<DrawnMesh>()->TheMesh();
    }));
}

TEST_F(BattleEffectsTest, EachBuffIsSeenAndHeardUntilItEnds)
{
    const std::map<int, BuffLook> looks = ShippedBuffLooks();
    std::set<int> permanent;   // they show only when they begin
    std::vector<int> buffs;
    // The table is edited before the battle starts, so that the battle runs with the shortened
    // buffs. A buff without a look is reported and skipped, so one run names all that are lacking.
    EditTable("options", [&](Json& options) {
        for (Json& buff : options.At("TavroData").At("buffs").Items())
        {
            const int id = buff["id"].Int();
            if (!looks.contains(id))
            {
                ADD_FAILURE() << "the buff " << id << " needs an entry of BuffEffects in styles/fx/car";
                continue;
            }
            buffs.push_back(id);
            if (Json* seconds = buff.At("settings").Find("duration"); seconds && seconds->Number() > 1)
                *seconds = 1.5;   // long buffs would only make the test long
            if (buff["impactType"].Text() == "Permanent")
                permanent.insert(id);
        }
    });
    EnterDuel();
    for (int id : buffs)
    {
        SCOPED_TRACE(id);
        const BuffLook& look = looks.at(id);
        Hit(Me(), *enemy, 20);
        Run(0.3);
        // Read anew for each buff, because permanent ones from earlier rounds may still be
        // counted. A buff has ended when the count is back at this number.
        const size_t before = Me().ActiveBuffs().size();
        ASSERT_TRUE(Service<IBuffDispatcher>().AddBuff(Me().BuffController(), enemy->OwnerID(), id, 0, false, false));
        AwaitBoth(look.effect, look.sound);
        Run(0.4);
        Picture("buff" + std::to_string(id));
        if (id == fire)
            EXPECT_TRUE(Sounding("Burning"));
        if (!permanent.contains(id))
            Await("the buff's end", [&] { return Me().ActiveBuffs().size() == before; });
        // Asked only if the table names an end sound, since an empty name would match any clip
        // that is playing.
        if (!look.endSound.empty())
            Await(
                "the sound of its end", [&] { return bool(Sounding(look.endSound)); }, 0.2);
        Run(1.7);
        // "Burning" is checked after each buff, so the extra sound must stop with its buff too.
        EXPECT_FALSE(Shows(look.effect) || Sounding(look.sound) || Sounding("Burning"));
    }
}

TEST_F(BattleEffectsTest, TracksDustAndBlurAreThereAtHighAndNotAtLow)
{
    EnterDuel();
    for (int quality : {0, 2})
    {
        SetOptionTo(GameSettingsParameter::Quality, quality);
        // Taken after the quality is set, so that only the marks of the drive below make a
        // difference.
        size_t before = TrackTriangles();
        Place(Me(), {-30, 0, -8}, 70);
        Run(2.5);
        Picture("driving" + std::to_string(quality));
        // One check covers both rounds: at quality 0 the mesh must not grow, at 2 it must.
        EXPECT_EQ(TrackTriangles() > before, quality > 0);
        EXPECT_EQ(Shows("Dust"), quality > 0);

        Park(Me(), {-6, 0, -2});
        // The blur is looked for while zoomed in. The opposite turn below undoes the zoom, so the
        // next round starts from the same view.
        Pointer::Turn(1);
        Run(1);
        Picture("zoom" + std::to_string(quality));
        EXPECT_EQ(PostVolume::Blended().Blur > 0, quality > 0);
        Pointer::Turn(-1);
        Run(1);
    }
}

TEST_F(BattleEffectsTest, PoolsAndSourcesDoNotGrowFromBattleToBattle)
{
    std::vector<std::array<size_t, 4>> counts;
    for (int battle = 0; battle < 3; ++battle)
    {
        EnterDuel();
        Pointer::Set(0, true);
        Run(2);
        Pointer::Set(0, false);
        Kill(*enemy, Me());
        Run(1);
        QuitBattle();
        ReturnToHangar();
        // Counted in the hangar and with inactive objects, because effects waiting in a pool are
        // inactive and would otherwise be missed.
        counts.push_back(
            {FindAll<PoolableEffect>(Inactive::Include).size(), FindAll<SoundSource>(Inactive::Include).size(),
                FindAll<Particles>(Inactive::Include).size(), FindAll<Component>(Inactive::Include).size()});
    }
    // The first battle may fill the pools, so the third is compared with the first and not with
    // the state before any battle. Something left behind by each battle would show up here twice.
    EXPECT_EQ(counts[2], counts[0]);
}

/// On what the player would hear, without music.
TEST_F(BattleEffectsTest, TheEngineRisesShotsStandOutAndFarThingsAreQuieter)
{
    static Waveform mix;   // it outlives the game
    EnterDuel();
    Service<IOptions>().Event(Message::SettingsChanged, {GameSettingsParameter::MusicVolume, 0.f});
    Audio::Current().Connect(Speakers::OpenRecorder(mix));
    struct Heard
    {
        int peak = 0;
        int crossings = 0;   // of zero: they grow with the pitch
    };
    auto listen = [&] {
        // Each sample is compared with the one two places before it. Starting 2 past the old end
        // keeps both inside the new second, and keeps the index from going below zero when nothing
        // has been recorded yet.
        size_t first = mix.Samples.size() + 2;
        Run(1);
        Heard heard;
        // The step of 2 stays on one channel of interleaved pairs. Each change of sign counts
        // once, so a steady tone of 100 Hz gives about 200 crossings in the second.
        for (size_t i = first; i < mix.Samples.size(); i += 2)
        {
            heard.peak = std::max(heard.peak, std::abs(mix.Samples[i]));
            heard.crossings += (mix.Samples[i] < 0) != (mix.Samples[i - 2] < 0);
        }
        return heard;
    };
    // The enemy is sent far away, so that the own engine is what the idle and the fast recordings
    // have in common.
    Park(*enemy, {60, 0, 60});
    Run(1);
    Heard idle = listen();
    Place(Me(), {-30, 0, -8}, 90);
    Run(3);
    Heard fast = listen();
    Park(*enemy, Me().Position() + Vec3{30, 0, 5});
    Pointer::Set(0, true);
    Heard firing = listen();

    EXPECT_GT(idle.peak, 300);
    // Idle and fast are both recorded for one second, so the numbers of crossings compare
    // directly: 1000 at idle needs more than 1300 at speed.
    EXPECT_GT(fast.crossings, idle.crossings * 1.3);
    EXPECT_GT(firing.peak, fast.peak * 2);
    // 32767 is the top of a 16-bit sample, so a peak below it means that the mix is not clipped
    // even while firing.
    EXPECT_LT(firing.peak, 32767);

    constexpr int cannonShot = 102;
    Park(*enemy, {60, 0, 60});   // out of its range: it still fires, without damage
    Pointer::Set(0, false);
    Park(Me(), {-6, 0, -2});
    Run(3);
    // Each peak must stay under 80 percent of the one before. If the shot at 5 peaks at 10000, the
    // one at 25 must be below 8000. This start value only bounds the first, at about 26213.
    int nearer = 32767;
    for (float distance : {5.f, 25.f, 60.f})
    {
        Service<ISounds>().Play(cannonShot, Me().Position() + Vec3::Up * distance).Start();
        int peak = listen().peak;
        EXPECT_LT(peak, nearer * 0.8) << distance;
        nearer = peak;
        // Lets the shot die away, so that its tail does not raise the next peak.
        Run(2);
    }

    // With the effects silent, the peaks below are mainly those of the spoken line.
    Service<IOptions>().Event(Message::SettingsChanged, {GameSettingsParameter::EffectsVolume, 0.f});
    auto speak = [&](float volume, VoiceEventKey key) {
        Service<IOptions>().Event(Message::SettingsChanged, {GameSettingsParameter::SpeechVolume, volume});
        // Gives the new volume time to take hold and the earlier line time to fade before the next
        // is asked for.
        Run(2);
        StaticContainer::Instance().Event(Message::VoiceRequest, {key});
        return listen().peak;
    };
    EXPECT_GT(speak(1, VoiceEventKey::Victory), 2000);
    EXPECT_LT(speak(0, VoiceEventKey::Defeat), 150);   // the rest of the engine and the wind
    // The limit above leaves room for other sounds, so the speech group is checked by itself: its
    // gain must turn even a full sample into less than one step.
    EXPECT_LT(Resources::Load<MixerGroup>("Audio/Mixer/Speech")->Gain() * 32767, 1);
}
