#include "server/store/Database.h"
#include "tests/server/ServerPlayerTest.h"

namespace
{

class ServerFeedbackTest : public ServerPlayerTest
{
protected:
    ServerFeedbackTest() { Enter(); }

    bool IsTaken(const std::string& text)
    {
        return client.SendForm("/public/profile/feedback", "text=" + text).find("Thank you") != std::string::npos;
    }
};

}

TEST_F(ServerFeedbackTest, TenMessagesADayAreKept)
{
    EXPECT_FALSE(IsTaken(""));
    EXPECT_FALSE(IsTaken(std::string(4001, 'x')));
    for (int count = 1; count <= 11; ++count)
        EXPECT_EQ(IsTaken("More+dust"), count <= 10) << count;
    now += 86400;
    EXPECT_TRUE(IsTaken("More+dust"));
    EXPECT_EQ(server::Database(options.Database).Number("SELECT count(*) FROM feedback WHERE text = 'More dust'"), 11);
}

TEST_F(ServerFeedbackTest, WhatTheDatabaseLosesIsNotConfirmedAndTheServerGoesOn)
{
    server::Database(options.Database)
        .RunScript("CREATE TRIGGER fault BEFORE INSERT ON feedback WHEN new.text = 'lost' "
                   "BEGIN SELECT raise(ROLLBACK, 'the disk is full'); END");
    EXPECT_FALSE(IsTaken("lost"));
    EXPECT_NE(Log().find("the disk is full"), std::string::npos);
    EXPECT_TRUE(IsTaken("kept"));
}
