/*
 * Checks that a battle which never began lowers the share of complete battles and adds its error
 * line, but stays out of the other figures.
 */
#include "game/devtools/trials/TrialReport.h"

using namespace KV::Trials;

TEST(TrialReportTest, ABattleThatNeverBeganOnlyCountsAsAFailure)
{
    BattleFigures whole;
    whole.hasEnded = true;
    whole.duration = 200;
    whole.kills = 10;
    whole.playerKills = 3;
    BattleFigures neverBegan;
    neverBegan.errors = {"waited in vain for the battle's start"};

    const TrialReport report({whole, neverBegan}, TrialReport::Kind::Career);
    std::map<std::string, std::string> values;
    for (const TrialReport::Row& row : report.Rows())
        values[row.figure] = row.value;
    // One of two battles is complete. The mean of kills stays 10, where dividing by both would
    // give 5.
    EXPECT_EQ(values["battles that start and end"], "50 %");
    EXPECT_EQ(values["unexpected error lines"], "1 ");
    EXPECT_EQ(values["battles in which he kills none"], "0 %");
    EXPECT_EQ(values["kills in a battle, mean"], "10 ");
}
