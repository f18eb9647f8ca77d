/*
 * Walks through pages, clan dialogs and an open drop-down list with the pad alone, and has
 * ExpectFrames check the focus frame on each control it can reach there. SetUp builds a world with
 * a clan and leaves the game in the hangar under the control of the pad. The tests then open a
 * page with Open, press their way onward with Use and check each stop with ExpectFramesOn, which
 * also takes a picture.
 */
#include "engine/widgets/Text.h"
#include "game/clans/windows/WndClans.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/FocusFrames.h"
#include "tests/game/road/SampleWorldTest.h"
#include "tests/game/road/WithGamepad.h"

using namespace engine;
using namespace KV;

/// Whoever plays with a gamepad sees at a glance what A would press.
class FocusFrameTest : public WithGamepad<SampleWorldTest>
{
protected:
    // The order matters: the clan and its contribution need a server with a world and a player.
    // Restart then loads the game with both in place, and the pad is pressed last, so that the
    // game under test is the one that shows frames.
    void SetUp() override
    {
        StartServer();
        FillWorld();
        Begin();
        TestClient me = Me();
        me.SendForm("/public/clan", "name=Dusters&slogan=&image=clan_1");
        // The prices are a JSON text within the request, and the amount in them is a string, not a
        // number.
        Request(me, DataKey::ClanActionContribute, {{"prices", R"([{ "currency": "Silver", "value": "50000" }])"}});
        Restart();
        PressPad(PadButton::Up);
    }

    void Open(VNPage page)
    {
        NIMBOManager::Layout(page);
        Run(1.5);
    }

    // Presses A as a player would, so the control must be one that the focus can reach. A click
    // would hand the controls to the mouse and end the frames.
    void Use(const SceneObject& control)
    {
        MoveFocusTo(control);
        PressPad(PadButton::A, 1);
    }

    // The place is part of the picture's name, so callers pass a plain name without slashes.
    void ExpectFramesOn(const std::string& place)
    {
        SCOPED_TRACE(place);
        Picture("frames-" + place);
        ExpectFrames(KELGUI::Manager()->Here(), [this] { Run(0.2); });
    }
};

TEST_F(FocusFrameTest, SurroundsEveryControlOfAPage)
{
    using enum KELWindow;
    ExpectFramesOn("Hangar");
    const std::vector<std::pair<KELWindow, std::string>> ways[] = {{{PanelBot, "Upgrades/Button"}},
        {{Hangar, "CarsPlace/Cars"}}, {{Hangar, "MapPlace/Map"}}, {{Hangar, "TasksPlace/Tasks"}},
        {{Hangar, "SocialPlace/Social"}}, {{Hangar, "RatingPlace/Rating"}, {Rating, "Page/More"}},
        {{PanelTop, "Balances/Silver"}}, {{PanelTop, "Balances/ChatPlace/Chat"}},
        {{PanelTop, "StatPlace/Stat"}, {Stat, "Page/Ranks"}},
        {{PanelTop, "Balances/OtherPlace/Other"}, {PanelTop, "Balances/OtherPlace/Menu/Settings"}}};
    // Each way starts from the hangar, and the frames are checked after every press. The way to
    // Ranks thus checks Stat first and then the page behind it.
    for (const auto& presses : ways)
    {
        Open(VNPage::Hangar);
        for (const auto& [window, control] : presses)
        {
            Use(View(window, control).Here());
            // The last part of the path names the picture: "Balances/OtherPlace/Menu/Settings"
            // becomes "Settings".
            ExpectFramesOn(std::filesystem::path(control).filename());
        }
    }
}

TEST_F(FocusFrameTest, SurroundsEveryControlOfAClansDialogs)
{
    using enum ClansTab;
    const std::pair<ClansTab, std::vector<std::string>> ways[] = {{Fees, {"Fees/Common"}}, {Fees, {"Fees/Personal"}},
        {Coffers, {"Coffers/Contribute"}}, {Coffers, {"Upkeep/Payment/Standard"}}, {Research, {"Details/Upgrade"}},
        {Research, {"Bonus/Card", "Details/Background2/Action"}}};
    for (const auto& [tab, presses] : ways)
    {
        // Goes by way of the hangar, so that a dialog from the way before isn't in the path of
        // this one.
        Open(VNPage::Hangar);
        Open(VNPage::Clan);
        Use(KELGUI::GetController(KELItem::TabClans, int(tab))->Here());
        ExpectFramesOn(NameOf(tab));
        for (const std::string& button : presses)
            Use(View(KELWindow::Clans, "Page/" + NameOf(tab) + "/" + button).Here());
        ExpectFramesOn(std::filesystem::path(presses.back()).filename());
    }
}

TEST_F(FocusFrameTest, SurroundsTheOptionsOfAnOpenList)
{
    constexpr int workshop = 1;
    constexpr KELWindow box = KELWindow::GlobalMessageBox;
    const auto act = [&] {
        Open(VNPage::Map);
        Use(ProductionButton(workshop).Here());
    };
    // The first visit starts a production with Accept. The list is opened only on the second
    // visit, half an hour later.
    act();
    Use(View(box, "Center/Buttons/Accept").Here());
    Later(30 * Minute);
    Open(VNPage::Hangar);
    act();
    Use(View(box, "Center/Plate/Setup/Dropdown").Here());
    // Searched from the root, not within the box, because the list lies outside the window.
    // Closing only deactivates it, so this reference serves for the rest of the test.
    const Ref<SceneObject> options = KELGUI::Manager()->Here().Find("List");
    ASSERT_TRUE(options) << "an open list lies over all windows";
    Picture("frames-options");
    ExpectFrames(*options, [this] { Run(0.2); });
    PressPad(PadButton::B, 1);
    EXPECT_FALSE(options->IsActive());
    ASSERT_TRUE(KELGUI::WindowExists(box)) << "the way back closes only the list";
    Use(View(box, "Center/Plate/Setup/Dropdown").Here());

    // For a mouse it has no frames. The first click takes the controls from the gamepad.
    Selection::Select(nullptr);
    // A has just opened the list again, so the first click has to leave it closed and the second
    // has to open it.
    for (const bool opens : {false, true})
    {
        Click(View(box, "Center/Plate/Setup/Dropdown"));
        Run(0.3);
        ASSERT_EQ(options->IsActive(), opens);
    }
    Picture("frames-options-mouse");
    // Full opacity shows that no option stays faded when there is no frame to mark it.
    for (const Ref<Text>& text : options->AllBelow<Text>(Inactive::Skip))
        EXPECT_EQ(text->Shown().a, 1) << text->Content();
}
