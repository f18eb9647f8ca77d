#include "engine/input/Pointer.h"
#include "engine/widgets/Selectable.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/GarageRoadTest.h"

#include <iostream>

using namespace engine;
using namespace KV;

/// Clicks through the hangar's windows, always on the control in reach that was clicked least. A missing text, sprite
/// or widget is an error line, as in every RoadTest.
class EveryButtonTest : public GarageRoadTest, public testing::WithParamInterface<const char*>
{
protected:
    /// Starts the game and clicks so often. Whenever the hangar shows, `enter` opens the part that is being tried.
    void Explore(int clicks, const std::function<void()>& enter)
    {
        Restart();
        for (int click = 0; click < clicks; ++click)
        {
            if (IsOpen(KELWindow::Hangar) && !IsOpen(KELWindow::MessageBox))
                enter();
            ASSERT_NO_FATAL_FAILURE(ClickNext());
            if (click % 7 == 0)   // brings the rest of a list into reach
            {
                PointAt(Root());
                Pointer::Turn(click % 2 == 0 ? -5 : 3);
                Run(0.5, 0.1);
            }
        }
    }

private:
    static SceneObject& Root() { return KELGUI::Manager()->Here(); }

    /// Returns the control's path, its index and its first text without digits.
    static std::string KeyOf(const KELView& view)
    {
        std::string path, caption;
        for (Ref<SceneObject> object = view.Here(); &*object != &Root(); object = object->Parent())
            path = "/" + object->Name + path;
        if (const Ref<Text> text = view.Here().GetBelow<Text>(Inactive::Skip))
            caption = text->Content();
        std::erase_if(caption, [](unsigned char letter) { return std::isdigit(letter) || std::isspace(letter); });
        return path + "#" + std::to_string(view.Index()) + " " + caption;
    }

    Ref<KELView> NextControl()
    {
        std::multimap<std::pair<int, bool>, Ref<KELView>> controls;   // of equals the top panel's come last
        for (const Ref<KELView>& view : Root().AllBelow<KELView>(Inactive::Skip))
        {
            const std::string key = KeyOf(*view);
            const bool isControl = view->Item() != KELItem::None || view->Here().Get<Selectable>() ||
                view->GetSet(KELAnimationEvent::MouseIn);
            if (isControl && view->IsEnabled() && !key.starts_with("/PanelBot/Battle"))
                controls.emplace(std::pair(m_clicks[key], key.starts_with("/PanelTop")), view);
        }
        for (const auto& [order, view] : controls)
        {
            if (view)
                PointAt(view->Here());
            Frame();
            if (view && view->IsHovered())
                return view;
        }
        return {};
    }

    void ClickNext()
    {
        const Ref<KELView> control = NextControl();
        if (!control)   // an open drop-down list covers the controls
        {
            Click(Root());
            Settle();
            ASSERT_TRUE(NextControl()) << "nothing can be clicked";
            return;
        }
        const std::string key = KeyOf(*control);
        SCOPED_TRACE(key);
        if (m_clicks[key]++ == 0)
            std::cout << key << std::endl;
        Click(*control);
        Run(1, 0.1);
        if (IsOpen(KELWindow::Loader))   // another server was chosen
            EnterHangar();
        ASSERT_TRUE(IsOpen(KELWindow::MessageBox) || RunUntilClosed(KELWindow::Locker, 10));
        for (const Ref<Text>& text : Root().AllBelow<Text>(Inactive::Skip))
            EXPECT_FALSE(text->IsLive() && text->Content().find("UI_") != std::string::npos) << text->Content();
    }

    std::map<std::string, int> m_clicks;
};

/// Takes minutes: run it with --gtest_also_run_disabled_tests after a change of the hangar's windows.
TEST_P(EveryButtonTest, DISABLED_NoClickLeadsToARawKeyOrADeadEnd)
{
    locale = GetParam();
    SetStartValue("Gold", 50'000);
    SetStartValue("Silver", 5'000'000);
    SetStartValue("ExperiencePoints", 500'000);
    StartServer();
    for (const std::string entry : {"Settings", "Support"})
        Explore(entry == "Settings" ? 300 : 10, [&] {
            if (!View(KELWindow::PanelTop, "Balances/OtherPlace/Menu").IsEnabled())
                Use(KELWindow::PanelTop, "Balances/OtherPlace/Other");
            Use(KELWindow::PanelTop, "Balances/OtherPlace/Menu/" + entry);
        });
    for (const std::string tile : {"Cars", "Map", "Shop", "Tasks", "Rating"})
        Explore(250, [&] { Use(KELWindow::Hangar, tile + "Place/" + tile); });
    Explore(400, [&] { Use(KELWindow::PanelBot, "Upgrades/Button"); });
    Explore(400, [] {});
}

INSTANTIATE_TEST_SUITE_P(Languages, EveryButtonTest, testing::Values("en_GB.UTF-8", "ru_RU.UTF-8"));
