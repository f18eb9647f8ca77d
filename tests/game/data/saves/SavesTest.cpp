/*
 * Checks how single values are saved, as preferences and in a JSON file. A SaveParameter forms its
 * name from a chain of keys, such as _Unit_5_Weapon, and objects with the same name share one
 * value. Saves keeps a registry of parameters over the preferences, JSONSaves writes its own set
 * to a file, and JSONController handles the numbered files and their folder. The tests also damage
 * or block the file to see what is kept.
 */
#include "engine/base/App.h"
#include "engine/base/Files.h"
#include "engine/resources/Prefs.h"
#include "game/data/saves/JSONController.h"
#include "game/data/saves/JSONSaves.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
class SavesTest : public EngineTest
{
protected:
    void SetUp() override { Start(); }

    /// Returns the chain Unit_<vehicle>_Weapon.
    static Ref<SaveParameter> Weapon(int vehicle, std::string name)
    {
        Ref<SaveParameter> unit = New<SaveInt>(SaveKey::Unit, vehicle);
        unit->SetDepth(New<SaveString>(SaveKey::Weapon, std::move(name)));
        return unit;
    }
    // Joins all files of the data folder, so one search covers preferences and save files alike.
    // Preferences are written out first, or changes still in memory would escape the search.
    std::string Disk()
    {
        Prefs::Save();
        std::string all;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder / "data"))
            if (entry.is_regular_file())
                all += ReadFile(entry.path()).value();
        return all;
    }
};
}

TEST_F(SavesTest, ParametersOfOneNameShareOneValue)
{
    EXPECT_EQ(Saves::Get(SaveKey::Battles, 3), 3);
    Saves::Set(SaveKey::Battles, 7);
    EXPECT_EQ(Saves::Get(SaveKey::Battles, 3), 7);
    EXPECT_EQ(Prefs::Int("_Battles"), 7);
    Prefs::Set("_Battles", 8);   // a direct change of the preference is picked up
    // The new object's own 0 is not used, because the value belongs to the name.
    EXPECT_EQ(New<SaveInt>(SaveKey::Battles, 0)->Load(), Value(8));

    // Nothing is stored under this name yet, so Load returns its argument and not the empty text
    // given to the constructor.
    EXPECT_EQ(Weapon(5, "")->Load("none yet"), Value("none yet"));
    Weapon(5, "drum gun")->Save();
    Weapon(6, "twin rails")->Save();
    EXPECT_EQ(Prefs::Text("_Unit_5_Weapon"), "drum gun");
    EXPECT_EQ(Weapon(5, "")->Load("none yet"), Value("drum gun"));

    // The value goes to the last key of the list. The keys before it get the number 0, hence
    // _Unit_0_Crew.
    New<SaveInt>(4, std::vector{SaveKey::Unit, SaveKey::Crew})->Save();
    EXPECT_EQ(Prefs::Int("_Unit_0_Crew"), 4);

    EXPECT_THROW(Saves::Set(SaveKey::Battles, "many"), std::invalid_argument);
    // Credits has not been set in this test, so its type belongs to the key and is not learned
    // from an earlier value.
    EXPECT_THROW(Saves::Set(SaveKey::Credits, 1.5), std::invalid_argument);
    EXPECT_EQ(Prefs::Int("_Battles"), 8);
}

TEST_F(SavesTest, TheRegistrySavesAndLoadsAllItsParameters)
{
    Ref<SaveParameter> credits = New<SaveInt>(SaveKey::Credits, 5);
    Saves::Instance().AddParameter(credits);
    Saves::Instance().Save();
    EXPECT_EQ(Prefs::Int("_Credits"), 5);
    Prefs::Set("_Credits", 6);
    // Load writes into the registered objects, so credits itself now holds 6.
    Saves::Instance().Load();
    const std::string text = credits->ToString();
    EXPECT_TRUE(text.ends_with(" - _Credits: 6"));
    EXPECT_EQ(credits->ToString(), text);   // the id is drawn once
}

TEST_F(SavesTest, AFileHoldsThemAllButNoPassword)
{
    JSONSaves saves;
    saves.Load();   // the file does not exist yet
    saves.AddParameter(Weapon(5, "drum gun"));
    saves.AddParameter(New<SaveFloat>(SaveKey::Expa, 2.f));
    // Tries both ways to the disk, the file and the preferences. The search for "sesame" below
    // covers them together.
    for (SaveKey key : {SaveKey::Password, SaveKey::RememberPassword})
    {
        saves.AddParameter(New<SaveString>(key, "open sesame"));
        Saves::Set(key, "open sesame");
    }
    saves.Save();

    JSONSaves loaded;
    loaded.Load();
    // Stops here on failure, since the next line dereferences the result.
    ASSERT_TRUE(loaded.Contains("_Unit_5_Weapon"));
    EXPECT_EQ(loaded.TryGetValue("_Unit_5_Weapon")->Value(), Value("drum gun"));
    EXPECT_EQ(loaded.TryGetValue("_Expa")->Value(), Value(2.f));
    EXPECT_EQ(Disk().find("sesame"), std::string::npos);

    // An entry without a value is reported and skipped, and the rest of the file still loads.
    // Loading replaces the old contents, so _Expa is gone.
    Expect("has an invalid entry: {\"key\":\"Crew\"}");
    std::ofstream(JSONSaves::FullPath()) << R"([{"key":"Crew"}, {"key":"Login","text":"Fox"}])";
    loaded.Load();
    EXPECT_FALSE(loaded.Contains("_Expa"));
    EXPECT_TRUE(loaded.Contains("_Login"));

    Expect("was damaged");
    // The text breaks off in the middle. Load then returns to what Save wrote last, not to the
    // file put there by hand just before.
    std::ofstream(JSONSaves::FullPath()) << R"([{"key":"Login")";
    loaded.Load();
    EXPECT_FALSE(loaded.Contains("_Login"));
    EXPECT_TRUE(loaded.Contains("_Expa")) << "what was saved last is back";

    JSONController::Save(-1, "{}");
    EXPECT_TRUE(std::filesystem::exists(JSONController::Folder() / "-1.txt"));
    JSONController::DeleteJsonFolder();
    // Deleting a folder that is already gone must do no harm.
    JSONController::DeleteJsonFolder();
    EXPECT_FALSE(std::filesystem::exists(JSONController::Folder()));
}

TEST_F(SavesTest, AFailedWriteKeepsTheOldFile)
{
    JSONSaves saves;
    saves.AddParameter(New<SaveInt>(SaveKey::Credits, 5));
    saves.Save();

    // Save writes a new file beside the old one before replacing it. A folder with something in it
    // at that place makes the write fail while the old file is still whole.
    std::filesystem::create_directories(JSONSaves::FullPath() + ".new/full");   // in the way of the new file
    Expect("can't be written");
    saves.AddParameter(New<SaveInt>(SaveKey::Battles, 7));
    saves.Save();
    // Drops what is in memory, so the checks below see only what the file holds.
    saves.Load();
    EXPECT_TRUE(saves.Contains("_Credits"));
    EXPECT_FALSE(saves.Contains("_Battles"));
}
