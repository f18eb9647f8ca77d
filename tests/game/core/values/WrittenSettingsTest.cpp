/*
 * Checks how settings written by hand in the game's tables become the uniform rows that clients
 * read, each with a setting number, a level, a VIP flag and a bounded value. Names are matched
 * without regard to case, and an unknown one stops the conversion with an error.
 */
#include "game/core/values/WrittenSettings.h"

using namespace engine;
using namespace KV;

TEST(WrittenSettingsTest, ClientsReadWhatTheTablesSay)
{
    // A single number gets minimum 0, and a pair gets its mean as current value, so [16, 20] gives
    // 18. Percentages become fractions. A list holds one entry per level, and as soon as one of
    // them has a premium part, each level gets a VIP row, which repeats the ordinary value where
    // no premium is given.
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "cooldown": 2.5, "Damage": [16, 20] })",
            R"([{ "setting": 18, "level": 0, "isVip": false, "value": { "min": 0.0, "current": 2.5, "max": 2.5 } },
                { "setting": 2, "level": 0, "isVip": false, "value": { "min": 16.0, "current": 18.0, "max": 20.0 } }])"},
        {R"({ "movingSpeed": "-50%", "hp": "25%" })",
            R"([{ "setting": 6, "level": 0, "isVip": false, "value": { "min": -0.5, "current": -0.5, "max": -0.5 } },
                { "setting": 0, "level": 0, "isVip": false, "value": { "min": 0.0, "current": 0.25, "max": 0.0 } }])"},
        {R"([{ "count": 1 }, { "count": 2, "premium": { "count": 3 } }])",
            R"([{ "setting": 16, "level": 0, "isVip": false, "value": { "min": 0.0, "current": 1.0, "max": 1.0 } },
                { "setting": 16, "level": 0, "isVip": true, "value": { "min": 0.0, "current": 1.0, "max": 1.0 } },
                { "setting": 16, "level": 1, "isVip": false, "value": { "min": 0.0, "current": 2.0, "max": 2.0 } },
                { "setting": 16, "level": 1, "isVip": true, "value": { "min": 0.0, "current": 3.0, "max": 3.0 } }])"},
    };
    for (auto [written, read] : cases)
        EXPECT_EQ(SettingsForClients(*Json::Parse(written)), *Json::Parse(read)) << written;
}

TEST(WrittenSettingsTest, AMisspeltNameIsNamedWithItsEntry)
{
    Json tables = *Json::Parse(R"({ "consumables": [{ "id": 11, "settings": { "coldown": 30 } }] })");
    try
    {
        WriteSettingsForClients(tables);
        // Reached only when nothing was thrown.
        FAIL() << "it was accepted";
    }
    catch (const std::exception& error)
    {
        EXPECT_STREQ(error.what(), "consumables 11: there is no setting \"coldown\"");
    }
}
