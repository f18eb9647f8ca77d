/*
 * Reads game values from JSON fields and writes them back, once through an object template and
 * once as a round trip of a balance.
 */
#include "engine/resources/Fields.h"
#include "engine/scene/inject/Services.h"
#include "game/core/values/Currency.h"
#include "game/core/values/SettingsContainer.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

using StoredValuesTest = EngineTest;

TEST_F(StoredValuesTest, ATemplateCarriesAParameterSet)
{
    Write("resources/Target.object.json",
        R"({ "SettingsContainer": { "settings": { "HP": 800, "Damage": [16, 18, 20] } } })");
    Start();
    Ref<SettingsContainer> container = Services::Project().Create("Target")->Get<SettingsContainer>();
    // A single number n is read as minimum 0 and current and maximum n.
    EXPECT_EQ(container->GetSetting(Setting::HP)->Vector3(), (Vec3{0, 800, 800}));
    EXPECT_EQ(WriteField(*container->GetSettings())["Damage"].Items().at(1).Number(), 18);
}

TEST_F(StoredValuesTest, ABalanceIsReadAsItWasWritten)
{
    Currency written;
    written.SetGold(250);
    written.Item(CurrencyType::Exp).SetAmount(*Decimal::Parse("7.5"));
    const Json stored = WriteField(written);

    Currency read;
    // The silver must be gone after reading: the count of 2 below covers just the gold and the
    // experience, so reading replaces the old content.
    read.SetSilver(1);
    FieldContext context("test");
    ReadField(FieldSource(stored, context, "balance"), read);
    ASSERT_EQ(read.Count(), 2);
    EXPECT_EQ(read.Gold(), 250);
    EXPECT_EQ(read.Item(1).ToString(), "Exp: 7.5");
}
