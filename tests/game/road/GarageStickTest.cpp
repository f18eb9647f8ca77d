#include "engine/base/Format.h"
#include "engine/input/Gamepads.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Atlas.h"
#include "engine/widgets/Selectable.h"
#include "engine/widgets/Text.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/data/ConsumableSlotType.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/ModuleType.h"
#include "game/interfaces/data/Status.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/GarageRoadTest.h"

using namespace engine;
using namespace KV;

/// The garage with a gamepad alone: the left stick moves the frame, A clicks and Start leads back.
class GarageStickTest : public GarageRoadTest
{
protected:
    void PressPad(PadButton button)
    {
        Gamepads::Set(button, true);
        Run(0.05);
        Gamepads::Set(button, false);
        Run(1.2);
    }

    void Flick(size_t direction)
    {
        const PadAxis axis = direction % 2 == 0 ? PadAxis::LeftY : PadAxis::LeftX;
        Gamepads::Set(axis, direction % 4 < 2 ? -1.f : 1.f);
        Run(0.04);
        Gamepads::Set(axis, 0);
        Run(0.04);
    }

    /// Tries each direction from each control in turn, until the frame is on the one that holds the object.
    void Choose(const SceneObject& object)
    {
        constexpr int mostFlicks = 600;
        std::map<std::string, size_t> visits;
        for (int flicks = 0; flicks < mostFlicks; ++flicks)
        {
            const Ref<Selectable> framed = Selection::Current();
            if (framed && (&framed->Here() == &object || object.IsBelow(framed->Here())) &&
                !IsInnerControl(object, *framed))
                return PressPad(PadButton::A);
            Flick(visits[framed ? PlaceOf(framed->Here()) : ""]++);
        }
        throw std::runtime_error(
            "the frame doesn't reach " + PlaceOf(object) + ", only " + testing::PrintToString(visits));
    }

    void Choose(KELWindow window, const std::string& path) { Choose(View(window, path).Here()); }

    void ChooseText(KELWindow window, const std::string& text) { ChooseText(View(window).Here(), text); }

    void ChooseText(SceneObject& root, const std::string& text)
    {
        for (const Ref<Text>& shown : root.AllBelow<Text>(Inactive::Skip))
            if (shown->IsLive() && shown->Content() == text)
                return Choose(shown->Here());
        throw std::runtime_error(root.Name + " doesn't show " + text);
    }

private:
    static bool IsInnerControl(const SceneObject& object, const Selectable& framed)
    {
        return object.Get<Selectable>() && &object != &framed.Here();
    }

    static std::string PlaceOf(const SceneObject& object)
    {
        return Format("{0}{1}/{2}{3}", object.Parent()->Name, object.Parent()->SiblingIndex(), object.Name,
            object.SiblingIndex());
    }
};

TEST_F(GarageStickTest, BuysInTreeAndShop)
{
    BeginWithSale();
    PressPad(PadButton::Y);
    Choose(KELWindow::FullScreenSale, "Close");
    Choose(KELWindow::Hangar, "CarsPlace/Cars");
    Run(1);
    Choose(KELWindow::TavroTree, "Tree/Scroll/Cards/Twinfork");
    Choose(KELWindow::TavroTree, "Bottom/Action");
    EXPECT_EQ(Car(6).Status(), Status::Bought);
    PressPad(PadButton::Start);
    PressPad(PadButton::Start);

    Choose(KELWindow::PanelBot, "Upgrades/Button");
    ChooseText(KELWindow::Shop, "Wheels");
    ChooseText(KELWindow::PanelBot, "1 500");
    Choose(KELWindow::Shop, "Info/Buy");
    EXPECT_EQ(CountOf(1, 41), 1);
    ChooseText(KELWindow::Shop, "Consumables");
    const bool refilled = View(KELWindow::Shop, "Refill").IsSelected();
    Choose(KELWindow::Shop, "Refill");
    Picture("stick-shop");
    EXPECT_NE(Car(1).GetAutoBuy(ConsumableSlotType::Consumables)->At(2), refilled);
}

TEST_F(GarageStickTest, BuysInBankAndOnTheMap)
{
    constexpr int workshop = 1, patchKit = 11;
    Begin();
    PressPad(PadButton::Y);
    Choose(KELWindow::PanelTop, "Balances/Gold");
    ChooseText(KELWindow::Donation, "0.99 chits");   // beyond the screen's edge
    ChooseText(KELWindow::MessageBox, "Confirm");
    ChooseText(KELWindow::Donation, "Offers");
    ChooseText(KELWindow::Donation, "5.99 chits");
    Choose(KELWindow::Kit, "Buy");
    ChooseText(KELWindow::MessageBox, "Confirm");
    EXPECT_EQ(Balance().Gold(), 1000 + 100 + 700);
    PressPad(PadButton::Start);

    Choose(KELWindow::Hangar, "MapPlace/Map");
    Choose(ProductionButton(7).Here());
    Picture("stick-map");
    ChooseText(KELWindow::MessageBox, "Cancel");
    Choose(ProductionButton(workshop).Here());
    ChooseText(KELWindow::GlobalMessageBox, "Exchange");
    Later(30 * Minute);
    Choose(ProductionButton(workshop).Here());
    ChooseText(KELWindow::GlobalMessageBox, "Dustfinch");
    Picture("stick-list");
    Flick(0);   // down, to the second car
    PressPad(PadButton::A);
    ChooseText(KELWindow::GlobalMessageBox, "Install");
    EXPECT_EQ(CountOf(2, patchKit), 10);
}

TEST_F(GarageStickTest, WatchesAVideoAndUsesTheWindowsWithoutAWayIn)
{
    Begin();
    PressPad(PadButton::Y);
    OfferVideos();
    ChooseText(KELWindow::AdvertisingModule, "Watch");

    Run(8);
    EXPECT_TRUE(ShowsText(KELWindow::AdvertisingModule, "Take"));
    PressPad(PadButton::Start);
    ASSERT_FALSE(IsOpen(KELWindow::AdvertisingModule));

    auto show = [&](KELWindow window) {
        KELGUI::Show({window});
        Settle();
    };
    show(KELWindow::Ammunition);
    const int shells = CountOf(1, 1);
    Choose(KELWindow::Ammunition, "Main/Shells1/Count/Minus");
    Choose(KELWindow::Ammunition, "Main/Shells1/Apply");
    EXPECT_EQ(CountOf(1, 1), shells - 1);
    KELGUI::Hide({KELWindow::Ammunition});

    show(KELWindow::Module);
    show(KELWindow::Upgrades);
    ChooseText(KELWindow::Upgrades, KELGUI::Localize("UI_ModuleName_Armor"));
    Choose(KELWindow::Module, "Buy");
    EXPECT_EQ(Car(1).WaitingModuleType(), ModuleType::Armor);

    show(KELWindow::PickParty);
    Choose(KELWindow::PickParty, "Party2");
    Choose(KELWindow::PickParty, "Confirm");
    EXPECT_FALSE(IsOpen(KELWindow::PickParty));
}
