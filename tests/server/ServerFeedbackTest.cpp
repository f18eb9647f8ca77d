/*
 * Checks the form by which players write to the host: its limits, the cleaning of the text and
 * what happens when the database fails. The tests send the form as the player's client, judge the
 * answer by words on the page, and open the database themselves to see what was stored.
 */
#include "server/store/Database.h"
#include "tests/server/ServerPlayerTest.h"

namespace
{

class ServerFeedbackTest : public ServerPlayerTest
{
protected:
    ServerFeedbackTest() { Enter(); }

    /// Whether the page that answers has these words.
    bool Says(const std::string& words, const std::string& text)
    {
        // The text goes into the form as it is, so callers have to encode it: "+" for a space,
        // "%0A" for a new line.
        return client.SendForm("/public/profile/feedback", "text=" + text).find(words) != std::string::npos;
    }
    bool IsTaken(const std::string& text) { return Says("Thank you", text); }
};

}

TEST_F(ServerFeedbackTest, TenMessagesADayAreKept)
{
    EXPECT_TRUE(Says("needs text", ""));
    // One character above the limit. Neither this message nor the empty one uses up any of the ten
    // that follow.
    EXPECT_TRUE(Says("room for 4 000", std::string(4001, 'x')));
    for (int count = 1; count <= 10; ++count)
        EXPECT_TRUE(IsTaken("More+dust")) << count;
    EXPECT_TRUE(Says("enough for today", "More+dust"));
    now += 86400;
    EXPECT_TRUE(IsTaken("More+dust"));
    // Ten from the first day and one from the second; the refused eleventh was not stored.
    EXPECT_EQ(server::Database(options.Database).Number("SELECT count(*) FROM feedback WHERE text = 'More dust'"), 11);
}

TEST_F(ServerFeedbackTest, NothingActsInTheHostsTerminal)
{
    // Escape, bell, carriage return and delete vanish, as does the two-byte C2 9B, which some
    // terminals take for the start of a command. Only the line feed stays.
    EXPECT_TRUE(IsTaken("%1B]0;me%07Two%0D%0Alines%7F%C2%9B2J"));
    EXPECT_EQ(
        server::Database(options.Database).Number("SELECT text = ']0;meTwo' || char(10) || 'lines2J' FROM feedback"),
        1);
}

TEST_F(ServerFeedbackTest, WhatTheDatabaseLosesIsNotConfirmedAndTheServerGoesOn)
{
    // The rollback ends the whole transaction and not just the insert, so the server must cope
    // with having none open any more.
    server::Database(options.Database)
        .RunScript("CREATE TRIGGER fault BEFORE INSERT ON feedback WHEN new.text = 'lost' "
                   "BEGIN SELECT raise(ROLLBACK, 'the disk is full'); END");
    EXPECT_FALSE(IsTaken("lost"));
    EXPECT_NE(Log().find("the disk is full"), std::string::npos);
    EXPECT_TRUE(IsTaken("kept"));
}
