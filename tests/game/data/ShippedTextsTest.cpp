/*
 * Compares the numbers in the shipped English and Russian texts with the tables that the server
 * works with, so that a change of balance can't leave a text behind. Texts merges the files of a
 * language, Effect works out seconds and percent from a buff's settings, and Tells looks for such
 * a number in a text. The test walks through access levels, clan bonuses and consumables for both
 * languages.
 */
#include "engine/base/Format.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "tests/game/data/ServerOptions.h"

using namespace engine;
using KV::Setting;

namespace
{
// Merges the files whose names begin with the language into one object. The directory is read in
// no fixed order, so the result must not depend on a key that stands in two files.
Json Texts(const std::string& language)
{
    Json all = Json::Object();
    for (const auto& file : std::filesystem::directory_iterator("content/texts"))
    {
        const std::string name = file.path().filename();
        if (!name.starts_with(language) || !name.ends_with(".json"))
            continue;
        const Json texts = Json::Parse(ReadFile(file.path()).value()).value();
        for (const auto& [key, text] : texts.Members())
            all.Set(key, text);
    }
    return all;
}

// Accepts the number at the start, after a space or after a leading plus. For 5 and "%", both "+5%
// armour" and "gives 5% more" pass, but "15%" does not.
bool Tells(const std::string& text, int number, const char* unit)
{
    const std::string wanted = std::to_string(number) + unit;
    return text.starts_with(wanted) || text.find(" " + wanted) != std::string::npos || text.starts_with("+" + wanted);
}

/// What a buff does at one level, in the words of its texts.
struct Effect
{
    Effect(const Json& buff, int level, bool isVip)
    {
        double share = 0;
        // The conditional picks the variable to assign: Duration goes to seconds, another setting
        // to share. Entries of other levels or of the other VIP state are passed over.
        for (const Json& entry : buff["settings"].Items())
            if (entry["level"].Int() == level && entry["isVip"].Bool() == isVip)
                (entry["setting"].Int() == int(Setting::Duration) ? seconds : share) =
                    entry["value"]["current"].Number();
        // Needs the seconds found by the loop. A share of 0.05 over 4.5 seconds counts as 5
        // repairs and gives 25 percent; for other buffs the time plays no part and 0.05 gives 5.
        const double times = buff["buffType"].Text() == "HP" ? std::ceil(seconds) : 1;   // it repairs every second
        percent = int(std::lround(share * times * 100));
    }
    double seconds = 0;
    int percent = 0;
};
}

TEST(ShippedTextsTest, TellTheNumbersOfTheServersTables)
{
    const Json rules = Json::Parse(ReadFile("content/server/rules.json").value()).value();
    const Json options = ServerOptions();
    const Json& tables = options["TavroData"];
    std::map<int, Json> buffs;
    for (const Json& buff : tables["buffs"].Items())
        buffs[buff["id"].Int()] = buff;

    for (const char* language : {"English", "Russian"})
    {
        const Json texts = Texts(language);
        for (const Json& rank : {options["Chat"]["minAccessLevel"], options["ClanSettings"]["minLevelCreator"]})
            EXPECT_TRUE(Tells(texts["UI_Mail_Welcome_Text"].Text(), rank.Int(), "")) << "which opens chat or clans";

        auto checkLevels = [&](int id, const Json& levels, const Json& buff) {
            for (const Json& entry : levels.Items())
                for (bool isVip : {false, true})
                {
                    const int level = entry["level"].Int();
                    // Level 2 of item 11 has the key UI_ConsLD_11_2_P for VIP players and
                    // UI_ConsLD_11_2_S for others.
                    const std::string key = Format("UI_ConsLD_{0}_{1}_{2}", id, level, isVip ? "P" : "S");
                    EXPECT_TRUE(Tells(texts[key].Text(), Effect(buff, level, isVip).percent, "%")) << key;
                }
        };
        // A clan bonus is itself a buff, so one id serves for the text key, the levels and the
        // effect. A consumable below has its own id and levels and only refers to its buffs.
        for (const Json& bonus : rules["clanBonuses"].Items())
            checkLevels(bonus.Int(), buffs[bonus.Int()]["levels"], buffs[bonus.Int()]);
        for (const Json& item : tables["consumables"].Items())
        {
            if (KV::ConsumableSlotType(item["slotType"].Int()) != KV::ConsumableSlotType::Consumables)
                continue;
            const std::string& text = texts[item["description"].Text()].Text();
            for (const Json& id : item["buffs"].Items())
            {
                const Json& buff = buffs[id.Int()];
                const Effect effect(buff, 0, false);
                // The unit is a single space, so the check works in both languages whatever word
                // for seconds follows.
                EXPECT_TRUE(Tells(text, int(std::lround(effect.seconds)), " ")) << text;
                // A description without a percent sign is checked for its duration only.
                EXPECT_TRUE(text.find('%') == std::string::npos || Tells(text, effect.percent, "%")) << text;
                checkLevels(item["id"].Int(), item["levels"], buff);
            }
        }
    }
}
