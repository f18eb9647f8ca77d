#include "engine/base/Files.h"
#include "engine/base/StoredJson.h"
#include "tests/server/ServerTest.h"

using engine::ReadFile;

namespace
{

/// A server that has ended, and whose files are damaged before it starts again.
class ServerDamageTest : public ServerTest, public testing::WithParamInterface<std::string>
{
protected:
    // The server is stopped last, so that it cannot write good data over the damage that a test
    // does next.
    void SetUp() override
    {
        Start();
        m_client = NewClient();
        m_name = m_client->Enter()["NickName"].Text();
        gameServer->Stop();
    }

    /// Empties the file, cuts it in half or fills it with garbage. Returns what it then holds.
    static std::string Damage(const std::filesystem::path& file)
    {
        std::string text = ReadFile(file).value();
        if (GetParam() == "Half")
            text.resize(text.size() / 2);
        else
            text = GetParam() == "Garbage" ? std::string(text.size(), '\x13') : "";
        // The unnamed stream is closed at the end of this statement, so the text is in the file
        // before the server is started again.
        std::ofstream(file, std::ios::binary) << text;
        return text;
    }

    /// Whether the player comes back to his account, with the key and the device id that he has had.
    bool KnowsThePlayer()
    {
        // The address is asked for after each start, since it belongs to the new server.
        m_client->Connect(gameServer->Url());
        return m_client->Enter()["NickName"].Text() == m_name;
    }

private:
    std::optional<TestClient> m_client;
    std::string m_name;
};

// Test names may hold just letters and digits, so the kinds of damage are plain words.
INSTANTIATE_TEST_SUITE_P(
    All, ServerDamageTest, testing::Values("Empty", "Half", "Garbage"), [](const auto& info) { return info.param; });

}

TEST_P(ServerDamageTest, APlayersOwnServerGoesOnWithTheLastCopies)
{
    const std::string damagedKey = Damage(options.Settings), damagedPlayers = Damage(options.Database);
    Start();
    EXPECT_TRUE(KnowsThePlayer());
    EXPECT_EQ(ReadFile(options.Settings.string() + ".broken"), damagedKey);
    EXPECT_EQ(ReadFile(options.Database.string() + ".broken"), damagedPlayers);
    EXPECT_NE(Log().find(options.Database.string() + " was damaged"), std::string::npos);
}

TEST_P(ServerDamageTest, AServerForOthersLeavesItsDatabaseToTheOperator)
{
    options.Address = "0.0.0.0";
    const std::string damaged = Damage(options.Database);
    try
    {
        Start();
        FAIL() << "players would lose what they have earned since the last copy";
    }
    catch (const std::runtime_error& error)
    {
        EXPECT_NE(std::string(error.what()).find(options.Database.string() + " is damaged"), std::string::npos);
    }
    // The refused start must leave the file as it was, without replacing it by the copy.
    EXPECT_EQ(ReadFile(options.Database), damaged);
    // Without overwrite_existing this would fail, because the damaged file is still in its place.
    std::filesystem::copy_file(engine::StoredJson::CopyOf(options.Database), options.Database,
        std::filesystem::copy_options::overwrite_existing);
    Start();
}

TEST_P(ServerDamageTest, WithoutACopyItBeginsAnewAndSaysThatInvitationsAreVoid)
{
    for (const auto& file : {options.Settings, options.Database})
    {
        std::filesystem::remove(engine::StoredJson::CopyOf(file));
        Damage(file);
    }
    Start();
    EXPECT_FALSE(KnowsThePlayer());
    EXPECT_TRUE(NewClient().Enter().IsObject());
    EXPECT_NE(Log().find("needs the new invitation"), std::string::npos);
}

using ServerMissingFileTest = ServerTest;

TEST_F(ServerMissingFileTest, APlayersOwnServerTakesTheCopyOfAMissingDatabase)
{
    Start();
    TestClient client = NewClient();
    const std::string name = client.Enter()["NickName"].Text();
    gameServer->Stop();
    std::filesystem::remove(options.Database);
    Start();
    client.Connect(gameServer->Url());
    EXPECT_EQ(client.Enter()["NickName"].Text(), name);
}

TEST_F(ServerMissingFileTest, AServerForOthersSaysThatItBeginsWithoutPlayersAndKeepsTheCopy)
{
    options.Address = "0.0.0.0";
    Start();
    // There is no database on a first start either, so that alone must not cause the warning.
    EXPECT_EQ(Log().find("missing"), std::string::npos) << "its first start";
    gameServer->Stop();
    // Read before the restart, after which these players are expected under the name with
    // ".copy.old".
    const std::string players = ReadFile(engine::StoredJson::CopyOf(options.Database)).value();
    std::filesystem::remove(options.Database);
    Start();
    EXPECT_NE(Log().find(options.Database.string() + " was missing"), std::string::npos);
    gameServer->Stop();
    EXPECT_EQ(ReadFile(options.Database.string() + ".copy.old"), players);
}
