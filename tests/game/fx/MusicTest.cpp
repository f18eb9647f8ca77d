/*
 * Checks which track plays as the game goes from loading to hangar to battle and back. A
 * dispatcher made from the game's own bundle is sent messages, with fakes for the scene manager,
 * the UI, the maps and the unit. The tests set the current map on the fake scene manager before
 * they send the message that goes with it, then read the clip's name from the dispatcher's sound
 * source.
 */
#include "game/fx/music/MusicDispatcher.h"

#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/scene/templates/Template.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/battle/statistics/PlayerStat.h"
#include "tests/fakes/FakeMapEntity.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/fakes/FakeUI.h"
#include "tests/fakes/FakeUnitBehaviour.h"
#include "tests/game/BundlesTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// With the game's own music.
class MusicTest : public BundlesTest
{
protected:
    void SetUp() override
    {
        Use({"sound_settings", "sounds/music"});
        UseResource("Audio/Mixer.assets.json");
        UseResource("Entities/Music.assets.json");
        BundlesTest::SetUp();
        scenes->hangarMap = hangar;
        auto loading = AssetBundleManager::LoadAssetAsync<Template>("sound_settings", "MusicDispatcher").Start();
        // The bundle loads over several frames, and the template can't be read from it until the
        // load is done.
        RunUntil([&] { return loading.IsDone(); });
        music = Services::Project().Create(*loading.Value())->Get<MusicDispatcher>();
        source = music->Here().Get<SoundSource>();
        Frame();
    }
    // The qualified name reaches the free function, which this member would otherwise hide.
    void Tell(Message message, Params parameters = {}) { KV::Tell(*music, message, parameters); }
    void EndBattle(BattleResult result)
    {
        Tell(Message::PrepareToEndBattle, {result, false, OrderedMap<int, Ref<PlayerStat>>()});
    }
    /// What plays when every fade is over.
    std::string Heard()
    {
        // After the time for the fades, waits until the source plays or the dispatcher has no
        // track. Without the second way out, a test that expects silence would wait in vain; it
        // gets an empty name.
        Run(2.5);
        RunUntil([&] { return !music->CurrentTrack() || source->IsPlaying(); });
        return source->IsPlaying() ? source->Clip->AssetName : "";
    }

    Ref<FakeSceneManager> scenes = Fake<FakeSceneManager>();
    Ref<FakeUI> ui = Fake<FakeUI>();
    Ref<FakeMapEntity> hangar = New<FakeMapEntity>(MapType::Hangar, 29);
    Ref<FakeMapEntity> yard = New<FakeMapEntity>(MapType::Battle, 701);
    Ref<MusicDispatcher> music;
    Ref<SoundSource> source;
};
}

TEST_F(MusicTest, EveryPlaceHasItsOwn)
{
    Tell(Message::PreLoading, {true, 1.f});
    EXPECT_EQ(Heard(), "Loading");
    scenes->currentMap = hangar;
    Tell(Message::AnyKeyPressed);
    EXPECT_EQ(Heard(), "Hangar");
    EXPECT_EQ(source->Volume, 1);

    Tell(Message::LoadMapProcess, {yard, 0.05f});
    EXPECT_EQ(Heard(), "Loading");
    scenes->currentMap = yard;
    Tell(Message::LoadMapComplete, {yard, false});
    Tell(Message::UnitBattleCreated, {New<FakeUnitBehaviour>()});
    EXPECT_EQ(Heard(), "Battle");
    EXPECT_TRUE(source->Loop);

    EndBattle(BattleResult::Victory);
    // The victory piece doesn't loop, so it is caught by name as soon as it comes, where Heard
    // would first let 2.5 seconds go by.
    RunUntil([&] { return source->Clip->AssetName == "Victory"; });
    EXPECT_FALSE(source->Loop);
    scenes->currentMap = hangar;
    Tell(Message::LoadMapComplete, {hangar, true});
    EXPECT_EQ(Heard(), "Hangar");
}

TEST_F(MusicTest, WithoutAFittingPieceItFallsSilent)
{
    Tell(Message::PreLoading, {true, 1.f});
    Heard();
    EndBattle(BattleResult::None);
    // Half a second after the battle's end the old track must still sound, so it fades out and
    // isn't cut off.
    Run(0.5);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_EQ(Heard(), "");
}

TEST_F(MusicTest, APlacementWithoutTracksLeavesTheMusicAsItIs)
{
    Tell(Message::PreLoading, {true, 1.f});
    // With no tracks to choose from, the end of the battle logs the expected message and the
    // loading track plays on.
    music->SetSoundTrackByPlacement({});
    Expect("soundtracks of BattleResult not found!");
    EndBattle(BattleResult::Victory);
    EXPECT_EQ(Heard(), "Loading");
}
