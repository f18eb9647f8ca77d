/*
 * Measures scrolling in two lists of the clan window, the members and the gifts, with fakes for
 * the services around it. LargestClan makes the data, which goes into the fake profile before the
 * window opens. ScrollTheClan then opens the window, changes to the wanted tab, puts the pointer
 * over the list and leaves the scrolling to MeasureScrolling.
 */
#include "bench/game/ScrollLoop.h"
#include "engine/input/Pointer.h"
#include "engine/program/Program.h"
#include "engine/render/Screen.h"
#include "engine/scene/inject/Binder.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/clans/windows/WndClans.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/log/LoggersInstaller.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/ClanSettings.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "tests/fakes/FakeBank.h"
#include "tests/fakes/FakeGameData.h"
#include "tests/fakes/FakeInput.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/fakes/FakeProfile.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/fakes/social/FakeFriendsManager.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace KV;

namespace
{
// Whatever the clan window asks for has to be bound here: fakes by their interfaces, the
// localization and the interface from the game's templates.
void InstallClanWindow(Binder& bind)
{
    MakeObject("Loggers", bind.TheServices().Root()).Add<DI::LoggersInstaller>().Install(bind);
    for (const Ref<Object>& fake :
        std::initializer_list<Ref<Object>>{New<FakeBank>(), New<FakeFriendsManager>(), New<FakeGameData>(),
            New<FakeInput>(), New<FakeMainData>(), New<FakeOptions>(), New<FakeProfile>(), New<FakeSceneManager>()})
        bind.Interfaces(fake);
    bind.Contract<ILocalization>().FromTemplate("_ProjectContext/Localization").AtOnce();
    bind.Contract<IUI>().FromTemplate("Entities/UI/UIRoot").AtOnce();
}

/// The shipped levels hold 30 members, and the server sends at most 100 gifts.
Ref<Clan> LargestClan()
{
    Json members = Json::List(), gifts = Json::List();
    // Ranks run through 1 to 4 and each rating differs, so the members aren't all alike to the
    // list: id 5 has rank 2 and rating 5.
    for (int id = 0; id < 30; ++id)
        members.Add(Json::Object({{"id", id}, {"nickName", "Sandpiper"}, {"rank", 1 + id % 4}, {"battleRating", id}}));
    for (int gift = 1; gift <= 100; ++gift)
        gifts.Add(
            Json::Object({{"nickName", "Sandpiper"}, {"time", gift}, {"price", Json::Object({{"value", gift}})}}));
    return Clan::Create(
        JsonPrefs(Json::Object({{"name", "Rust"}, {"members", members}, {"contributionsLast", gifts}})));
}
}

/// A list of the shipped clan window under the mouse wheel, without drawing. At most 1 ms a frame.
static void ScrollTheClan(benchmark::State& state, ClansTab tab, const std::string& panel)
{
    Program program{{.Name = "bench", .Install = InstallClanWindow}, {"--headless", "--scene", "empty"}};
    // 200 frames of 0.02 s are 4 s of game time, for loading, opening and changing tabs to finish
    // before the next step.
    auto wait = [&] {
        for (int frame = 0; frame < 200; ++frame)
            program.Frame(0.02);
    };
    Screen::SetSize({1920, 1080});
    GameData::options->clanSettings = New<ClanSettings>();
    // The cast holds because InstallClanWindow has bound a FakeProfile as the IProfile. The clan
    // must be in place before the window is shown.
    Services::Project().Get<IProfile>().As<FakeProfile>()->clan = LargestClan();
    wait();
    KELGUI::Show(KELWindow::Clans, ValueList());
    wait();
    WndClans& window = *KELGUI::GetWindowController(KELWindow::Clans).As<WndClans>();
    window.ChangeTab(tab);
    // A place over the list at the screen size set above; if the window's layout moves, this has
    // to follow.
    Pointer::MoveTo({1400, 400});
    wait();

    // The panel's name is part of the path, as in "Page/Members/Table/List/View", so renaming an
    // object in the template breaks the lookup.
    ScrollView& list = *window.Here().Find("Page/" + panel + "/Table/List/View")->Get<ScrollView>();
    MeasureScrolling(state, program, list);
    state.counters["rows"] = double(list.Content().LaidOutChildren().size());
}
// The tab and the panel name belong together: the tab brings up the panel whose list is then
// looked up.
BENCHMARK_CAPTURE(ScrollTheClan, Members, ClansTab::Common, "Members")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ScrollTheClan, Gifts, ClansTab::Coffers, "Coffers")->Unit(benchmark::kMicrosecond);
