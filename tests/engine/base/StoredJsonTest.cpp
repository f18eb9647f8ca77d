/*
 * Checks how stored JSON survives damage. Write leaves a file and a copy of it. Read falls back on
 * the copy when the file is missing or damaged, and puts the file in order again. Damaged content
 * is kept beside it under another name, and the damage is added to Reported. A file that is there
 * but can't be read makes Read throw instead.
 */
#include "engine/base/StoredJson.h"

#include "engine/base/Files.h"
#include "tests/EngineTest.h"

#include <csignal>
#include <sys/resource.h>

using namespace engine;

namespace
{
class StoredJsonTest : public EngineTest
{
protected:
    void SetUp() override { Start(); }
    static void Put(const std::filesystem::path& place, const std::string& text) { std::ofstream(place) << text; }

    const std::filesystem::path file = folder / "stored" / "garage.json";
    const Json kept = Json::Object({{"key", "sesame"}, {"cars", 3}});
};
}

TEST_F(StoredJsonTest, ADamagedFileIsReadFromItsCopyAndKept)
{
    ASSERT_TRUE(StoredJson::Write(file, kept));
    const std::string good = ReadFile(file).value();
    std::string aside = file.string() + ".broken";
    // Valid JSON counts as damaged too if it is of another kind or an empty object. The third text
    // has its length given, because it begins with a zero byte.
    for (const std::string& damaged : {std::string(), good.substr(0, good.size() / 2), std::string("\0\xFF\x13{", 4),
             std::string("[\"another kind\"]"), std::string("{}")})
    {
        Put(file, damaged);
        Expect(file.string() + " was damaged");
        EXPECT_EQ(StoredJson::Read(file), kept);
        EXPECT_EQ(ReadFile(aside), damaged) << aside;
        EXPECT_EQ(StoredJson::Read(file), kept) << "it has been put in order";
        // The first damaged file is set aside as `.broken`. Later names end in a number: with one
        // report so far the next is `.broken-2`, so no earlier file is overwritten.
        aside = file.string() + ".broken-" + std::to_string(StoredJson::Reported().Count() + 1);
    }
    EXPECT_EQ(StoredJson::Reported().Items().back(), Json::Object({{"file", file.string()}, {"isRestored", true}}));
}

TEST_F(StoredJsonTest, AMissingFileIsReadFromItsCopyToo)
{
    ASSERT_TRUE(StoredJson::Write(file, kept));
    std::filesystem::remove(file);
    Expect(file.string() + " was missing");
    EXPECT_EQ(StoredJson::Read(file), kept);
    EXPECT_EQ(StoredJson::Read(file), kept) << "it has been put in order";
}

TEST_F(StoredJsonTest, AFileWithoutAGoodCopyBeginsAnew)
{
    EXPECT_FALSE(StoredJson::Read(file));
    EXPECT_EQ(StoredJson::Reported().Count(), 0) << "a missing file is no damage";

    ASSERT_TRUE(StoredJson::Write(file, kept));
    Put(file, "{");
    Put(StoredJson::CopyOf(file), "");
    Expect("begins anew");
    EXPECT_FALSE(StoredJson::Read(file));
    EXPECT_FALSE(std::filesystem::exists(file));
    EXPECT_FALSE(StoredJson::Reported().Items().at(0)["isRestored"].Bool());
}

TEST_F(StoredJsonTest, ReadingMendsAMissingOrDamagedCopy)
{
    std::filesystem::create_directories(file.parent_path());
    for (const std::string copy : {"", "{", "{}"})   // none at first
    {
        Put(file, kept.Write());
        std::filesystem::remove(StoredJson::CopyOf(file));
        if (!copy.empty())
            Put(StoredJson::CopyOf(file), copy);
        // This Read must mend the copy. The file is emptied next, so the second Read can take its
        // content only from there.
        StoredJson::Read(file);
        Put(file, "");
        Expect("was damaged");
        EXPECT_EQ(StoredJson::Read(file), kept);
    }
}

/// Such as one of another user. A folder can't be read even by root, who runs the tests on some machines.
TEST_F(StoredJsonTest, AFileThatCantBeReadIsNotDamaged)
{
    ASSERT_TRUE(StoredJson::Write(file, kept));
    // An unreadable copy stops Read as well, even though the file itself is good.
    for (const std::filesystem::path& unreadable : {file, StoredJson::CopyOf(file)})
    {
        const std::filesystem::path aside = folder / "aside";
        std::filesystem::rename(unreadable, aside);
        // A directory in its place can be opened but not read, which gives another error than a
        // missing file would.
        std::filesystem::create_directory(unreadable);
        try
        {
            StoredJson::Read(file);
            FAIL() << unreadable;
        }
        catch (const std::runtime_error& error)
        {
            EXPECT_EQ(std::string(error.what())
                          .find("Can't read " + unreadable.string() + ": Is a directory. It belongs to "),
                0u);
        }
        std::filesystem::remove(unreadable);
        std::filesystem::rename(aside, unreadable);
        EXPECT_EQ(StoredJson::Read(file), kept);
    }
}

TEST_F(StoredJsonTest, AFullDiskLeavesTheOldFileAndNoHalfOne)
{
    ASSERT_TRUE(StoredJson::Write(file, kept));
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    // Only the soft limit is lowered, since a process without privileges couldn't raise the hard
    // one again. 1000 bytes are too few for the text of 5000.
    const rlimit full{.rlim_cur = 1000, .rlim_max = limit.rlim_max};
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);   // so that writing fails as on a full disk
    setrlimit(RLIMIT_FSIZE, &full);
    // EXPECT goes on after a failure, so the limit and the signal handler are put back in that
    // case too; ASSERT would leave the test here.
    EXPECT_FALSE(StoredJson::Write(file, std::string(5000, 'x')));
    setrlimit(RLIMIT_FSIZE, &limit);
    std::signal(SIGXFSZ, handler);

    EXPECT_EQ(StoredJson::Read(file), kept);
    EXPECT_FALSE(std::filesystem::exists(file.string() + ".new"));
}
