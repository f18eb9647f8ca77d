/*
 * Starts the engine with the real project installer and the shipped content, then checks what
 * players would notice if the two didn't match. It makes all project services, looks for the text
 * and pictures of each battle map, and compares day counts in two languages. Each test calls Start
 * first, because the project container is filled by the installer passed there.
 */
#include "game/wiring/ProjectInstaller.h"

#include "game/core/bus/Message.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
struct ProjectInstallerTest : EngineTest
{
    ProjectInstallerTest() { content = "content"; }
};

/// Uses the shipped content. A template that is missing or lacks its class logs an error, which fails the test.
TEST_F(ProjectInstallerTest, EveryServiceIsThere)
{
    Start({.Name = "dustline", .Install = InstallProject});
    Services::Project().MakeAll();
    EXPECT_TRUE(Services::Project().Get<IProfile>());
    Run(1);
}

TEST_F(ProjectInstallerTest, EveryMapOfABattleHasAnEntryInTheTextsAndItsPictures)
{
    Start({.Name = "dustline", .Install = InstallProject});
    int battles = 0;
    for (const Ref<IMapEntity>& map : Services::Project().Get<ISceneManager>()->Maps())
        if (map->IsBattle())
        {
            ++battles;
            EXPECT_TRUE(KELGUI::CanLocalize(map->Name())) << map->Name();
            EXPECT_TRUE(map->Minimap() && map->Sprite() && map->LoadingScreen()) << map->Name();
        }
    // Without this, a list with no battle map in it would pass, as the loop would check nothing.
    EXPECT_GT(battles, 0);
}

TEST_F(ProjectInstallerTest, DaysAreCountedByTheRulesOfEachLanguage)
{
    Start({.Name = "dustline", .Install = InstallProject});
    // The row is the language number and the column is the place in the list of days. 21 shows the
    // difference: it takes the singular in Russian but the plural in English.
    const char* expected[][4] = {{"1 день", "2 дня", "21 день", "25 дней"}, {"1 day", "2 days", "21 days", "25 days"}};
    for (int language : {0, 1})
    {
        // The service hears of the new language by the same message as for a changed setting, so
        // no restart is needed between the rows.
        Tell(*Services::Project().Get<ILocalization>(), Message::SettingsChanged,
            {GameSettingsParameter::Language, language});
        int place = 0;
        for (int days : {1, 2, 21, 25})
            EXPECT_EQ(KELTools::GetLocatizedDays(days, true, true), expected[language][place++]);
    }
}
}
