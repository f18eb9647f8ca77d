/*
 * Measures scrolling in the chat window with the services around it replaced by fakes. InstallChat
 * binds those fakes next to the real localization, interface and chat controller. ReceiveLines
 * plays the server and hands messages to the controller, until as many have arrived as the
 * benchmark's argument says. MeasureScrolling then does the scrolling itself.
 */
#include "bench/game/ScrollLoop.h"
#include "engine/input/Pointer.h"
#include "engine/program/Program.h"
#include "engine/render/Screen.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/chat/windows/ChatPanel.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/core/log/LoggersInstaller.h"
#include "game/interfaces/chat/IChatControllerCommon.h"
#include "game/interfaces/clans/ClanSettings.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "tests/fakes/FakeBank.h"
#include "tests/fakes/FakeDataHandler.h"
#include "tests/fakes/FakeGameData.h"
#include "tests/fakes/FakeInput.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/fakes/FakeProfile.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/fakes/FakeStore.h"
#include "tests/fakes/social/FakeFriendsManager.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace KV;

namespace
{
// Also the step between the first ids in ScrollTheChat: an argument of 500 gives ten answers,
// starting at ids 1, 51 and so on up to 451.
constexpr int linesPerAnswer = 50;

void InstallChat(Binder& bind)
{
    Files::Mount("tests/content", "/");   // the empty scene
    MakeObject("Loggers", bind.TheServices().Root()).Add<DI::LoggersInstaller>().Install(bind);
    for (const Ref<Object>& fake : std::initializer_list<Ref<Object>>{New<FakeBank>(), New<FakeDataHandler>(),
             New<FakeFriendsManager>(), New<FakeGameData>(), New<FakeInput>(), New<FakeMainData>(), New<FakeOptions>(),
             New<FakeProfile>(), New<FakeSceneManager>(), New<FakeStore>()})
        bind.Interfaces(fake);
    // These three come from the game's own templates, as the window's real text and widgets are
    // what is to be measured.
    bind.Contract<ILocalization>().FromTemplate("_ProjectContext/Localization").AtOnce();
    bind.Contract<IUI>().FromTemplate("Entities/UI/UIRoot").AtOnce();
    bind.Contract<IChatControllerCommon>().FromTemplate("HangarContext/ChatControllerCommon").AtOnce();
}

/// One answer of the server: texts of all lengths, and every tenth line a sticker.
void ReceiveLines(int firstId)
{
    Json lines = Json::List();
    for (int id = firstId; id < firstId + linesPerAnswer; ++id)
    {
        // From 1 to 30 words, so rows differ in height: id 1 has 2 words, id 29 has 30 and id 30
        // has 1.
        const std::vector<std::string> words(size_t(1 + id % 30), "salty");
        lines.Add(Json::Object({{"messageId", id}, {"message", id % 10 == 0 ? "sticker_wow" : Join(words, " ")},
            {"id", 100 + id % 7}, {"nickName", "Sandpiper"}, {"clanName", "Rust"}, {"clanImage", "clan_2"}}));
    }
    // The lists are nested by room: the outer "messages" holds the rooms, and "country" holds its
    // own "messages".
    const Json rooms = Json::Object({{"country", Json::Object({{"messages", lines}})}});
    Tell(*Services::Project().Get<IChatControllerCommon>(), Message::DataResponse,
        {DataType::Server, DataKey::GetChatMessages, true, Json::Object({{"messages", rooms}})});
}
}

/// The shipped chat window under the mouse wheel, without drawing. At most 1 ms a frame. The window opens with 50
/// lines; 500 are all that the server keeps.
static void ScrollTheChat(benchmark::State& state)
{
    Program program{{.Name = "bench", .Install = InstallChat}, {"--headless", "--scene", "empty"}};
    // The pointer is placed by screen coordinates further down, so the size has to be fixed for it
    // to meet the list.
    Screen::SetSize({1920, 1080});
    // Set before the window opens, so that the settings are there when it is built.
    GameData::options->clanSettings = New<ClanSettings>();
    program.Frame(0.02);
    KELGUI::Show(KELWindow::Chat, ValueList());
    program.Frame(0.02);
    for (int id = 1; id <= state.range(0); id += linesPerAnswer)
        ReceiveLines(id);
    // The wheel acts on what lies under the pointer, so it must rest on the list before the
    // measuring.
    Pointer::MoveTo({600, 500});
    // 0.6 s of game time for the new lines to settle before the measuring.
    for (int i = 0; i < 30; ++i)
        program.Frame(0.02);

    SceneObject& panel = FindFirst<ChatPanel>(Inactive::Skip)->Here();
    ScrollView& list = *panel.Get<ScrollView>();
    MeasureScrolling(state, program, list);
    // The rows that exist as active objects, to be compared with the number of lines sent.
    state.counters["rows"] = double(panel.AllBelow<ItemChat>(Inactive::Skip).size());
}
BENCHMARK(ScrollTheChat)->Arg(50)->Arg(500)->Unit(benchmark::kMicrosecond);
