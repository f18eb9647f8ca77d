/*
 * Exercises what the engine keeps on disk: preferences that must outlive restarts, damaged files
 * and a killed process, and bundles that are opened from a folder or a packed archive and searched
 * for assets. In the preference tests Start and Stop bracket one run of the engine, and what is
 * changed on disk between two runs shows in the next. Both fixtures write their files in the
 * constructor, before the first Start.
 */
#include "engine/base/Files.h"
#include "engine/base/StoredJson.h"
#include "engine/base/objects/Creatable.h"
#include "engine/bundles/Bundle.h"
#include "engine/bundles/BundlePacker.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/templates/Template.h"
#include "tests/EngineTest.h"

#include <csignal>
#include <fstream>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;

namespace
{
class PrefsTest : public EngineTest
{
protected:
    // These are defaults: ServerId exists before anything is saved and still reads 0 after the
    // saved values are lost.
    PrefsTest() { Write("project.json", R"({ "preferences": { "ServerId": 0 } })"); }
    std::filesystem::path File() const { return folder / "data" / "preferences.json"; }
};

TEST_F(PrefsTest, ValuesKeepTheirKindAcrossRuns)
{
    Start();
    EXPECT_TRUE(Prefs::Has("ServerId"));
    Prefs::Set("number", 5);
    Prefs::Set("share", 2.f);
    Prefs::Set("text", "Привет");
    EXPECT_TRUE(Prefs::Save());
    // Set after the save and gone in the next run, so Stop doesn't save.
    Prefs::Set("unsaved", 1);
    Stop();

    Start();
    EXPECT_EQ(Prefs::Int("number"), 5);
    // An int isn't converted: asking for it as a float gives the fallback.
    EXPECT_EQ(Prefs::Float("number", 7), 7);
    EXPECT_EQ(Prefs::Float("share"), 2);
    EXPECT_EQ(Prefs::Text("text"), "Привет");
    EXPECT_FALSE(Prefs::Has("unsaved"));
    Expect("no room");
    EXPECT_FALSE(Prefs::Set("text", std::string(20 << 20, 'x')));
    EXPECT_EQ(Prefs::Text("text"), "Привет");
}

TEST_F(PrefsTest, ADamagedFileCostsNothingOrAtMostItsValues)
{
    Start();
    Prefs::Set("number", 5);
    Prefs::Save();
    // The round with the copy has to come first: it brings back the 5, while the next one deletes
    // the copy and ends with the fallback 7.
    for (bool hasCopy : {true, false})
    {
        Stop();
        std::ofstream(File()) << R"({ "number": )";
        if (!hasCopy)
            std::filesystem::remove(StoredJson::CopyOf(File()));
        Expect("was damaged");
        Start();
        EXPECT_EQ(Prefs::Int("number", 7), hasCopy ? 5 : 7);
        EXPECT_EQ(Prefs::Int("ServerId", 7), 0);
    }
}

TEST_F(PrefsTest, ValuesThatNoFileCanHoldCostNothingElse)
{
    Start();
    Prefs::Set("number", 5);
    // \xC3 opens a two-byte UTF-8 character whose second byte is missing; the next run reads
    // U+FFFD in its place.
    Prefs::Set("cut", "Zo\xC3");
    Expect("far");
    EXPECT_FALSE(Prefs::Set("far", INFINITY));
    EXPECT_TRUE(Prefs::Save());
    Stop();

    Start();
    EXPECT_EQ(Prefs::Int("number"), 5);
    EXPECT_EQ(Prefs::Text("cut"), "Zo\uFFFD");
}

TEST_F(PrefsTest, AKillWhileSavingLosesNothing)
{
    Start();
    Prefs::Set("text", std::string(200'000, 'a'));
    Prefs::Save();
    for (int round = 0; round < 10; ++round)
    {
        pid_t child = fork();
        // The child saves texts of one repeated letter until it is killed. The loop has no exit,
        // so the child can't run on into the rest of the test.
        if (child == 0)
            for (char c = 'a';; c = c == 'z' ? 'a' : char(c + 1))
            {
                Prefs::Set("text", std::string(200'000, c));
                Prefs::Save();
            }
        // From 2 ms in the first round to 8.3 ms in the last, so the kill hits different moments
        // of saving.
        usleep(2000 + round * 700);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);

        // The parent's memory knows nothing of the child's saves, so the file is opened anew. A
        // text of another length or with two different letters in it would be a half-written one.
        Prefs::Open(File(), Json());
        std::string text = Prefs::Text("text");
        EXPECT_EQ(text.size(), 200'000u);
        EXPECT_EQ(text.find_first_not_of(text[0]), std::string::npos);
    }
}

class CarNumbers final : public Asset
{
public:
    void Fields(FieldList& fields) override { fields("size", size)("doors", doors); }

    int size = 0;
    int doors = 0;
};
ENGINE_CLASS(CarNumbers)

class BundleTest : public EngineTest
{
protected:
    BundleTest()
    {
        Write("../bundle/FX/Dust/Common/Dust.object.json", R"({ "name": "Dust" })");
        Write("../bundle/Battle.object.json", R"({ "name": "Car" })");
        Write("../bundle/Yard.scene.json", R"({ "objects": [{ "name": "Ground" }] })");
    }
    std::string file = (folder / "bundle").string();
};

TEST_F(BundleTest, AssetsAreFoundInAnyLetterCaseAndDeliveredLater)
{
    Start();
    Ref<Bundle> bundle = Bundle::Open(file);
    ASSERT_TRUE(bundle);
    EXPECT_EQ(Bundle::Open(file), bundle);
    EXPECT_TRUE(bundle->Has("dust"));
    EXPECT_TRUE(bundle->Has("assets/_assetbundles/FX/Dust/Common/Dust.prefab"));
    EXPECT_FALSE(bundle->Has("Common"));

    AssetLoading battle = bundle->LoadAsync("BATTLE");
    AssetLoading missing = bundle->LoadAsync("None");
    EXPECT_FALSE(battle.IsDone());
    Frame();
    EXPECT_EQ(battle.Result<Template>()->Description()["name"].Text(), "Car");
    EXPECT_TRUE(missing.IsDone());
    EXPECT_FALSE(missing.Result<Template>());

    bundle->LoadScene("yard");
    Frame();
    EXPECT_EQ(Scenes::ActiveName(), "yard");
    EXPECT_TRUE(FindObject("Ground"));
}

TEST_F(BundleTest, AClosedOneCanBeOpenedAgainWhileSomebodyHoldsIt)
{
    Start();
    Ref<Bundle> closed = Bundle::Open(file);
    Ref<Asset> kept = closed->Load("Battle");
    // Closing ends loading through this bundle but leaves assets already handed out, and the next
    // Open gives a working bundle although closed is still held.
    closed->Close();
    EXPECT_FALSE(closed->Load("Battle"));
    Ref<Bundle> open = Bundle::Open(file);
    ASSERT_TRUE(open);
    EXPECT_TRUE(open->Load("Battle"));
    EXPECT_TRUE(kept);
}

TEST_F(BundleTest, EntriesOfATableAreAssetsToo)
{
    // Defaults merge field by field: Owl has its own size 2 and takes doors 3 from "*". Crowd asks
    // for 2^31 entries and is cut at 10,000.
    Write("../bundle/Cars+light.assets.json", R"({
        "*": { "CarNumbers": { "doors": 3 } }, "Fox": {}, "Owl": { "CarNumbers": { "size": 2 } } })");
    Write("../bundle/Crowd.assets.json", R"({ "N_{0-2147483647}": { "CarNumbers": {} } })");
    Expect("Crowd have 10000 entries: no more are read");
    Start();
    Ref<Bundle> bundle = Bundle::Open(file);
    EXPECT_TRUE(bundle->Has("Crowd/N_7"));
    EXPECT_TRUE(bundle->Has("Cars/Fox"));
    EXPECT_FALSE(bundle->Has("Cars+light"));
    Ref<CarNumbers> owl = bundle->Load("owl").As<CarNumbers>();
    EXPECT_EQ(owl->size, 2);
    EXPECT_EQ(owl->doors, 3);
}

TEST_F(BundleTest, OpeningAnInvalidFileReturnsNull)
{
    Write("../cut.zip", "PK\x03\x04 and nothing more");
    Start();
    EXPECT_FALSE(Bundle::Open((folder / "cut.zip").string()));
    BundleOpening opening = Bundle::OpenAsync((folder / "missing").string());
    while (!opening.IsDone())
        Frame();
    EXPECT_FALSE(opening.Result());
}
TEST_F(BundleTest, ArchivesThatThePackerCannotHaveWrittenAreRefused)
{
    Write("../cars/fox/FX/Dust.object.json", "{}");
    PackBundles(folder / "cars", folder / "packed");
    const std::string packed = ReadFile(folder / "packed/fox").value();
    Start();
    // The untouched archive opens, so the refusals below come from the one changed byte.
    EXPECT_TRUE(Bundle::Open((folder / "packed/fox").string()));

    // Offsets count from the signature of a directory entry: 41 is the top byte of the file
    // attributes, 27 the top byte of the unpacked size (0x40000000 is 1 GiB), and 49 the fourth
    // character of the name, which starts at 46.
    const std::tuple<const char*, size_t, char> changes[] = {
        {"a link", 41, '\xA1'}, {"unpacks to 1 GiB", 27, '\x40'}, {"FX//ust.object.json", 49, '/'}};
    for (const auto& [what, place, byte] : changes)
    {
        std::string changed = packed;
        changed[packed.find("PK\1\2") + place] = byte;   // in the archive's directory
        Write("../" + std::to_string(place), changed);
        EXPECT_FALSE(Bundle::Open((folder / std::to_string(place)).string())) << what;
    }
}
}
