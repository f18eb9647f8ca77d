/*
 * Checks small interface items one by one: a chat line, map entries, a button, a capture bar and a
 * counter on a bare screen, then class icons and a parameter window inside a battle. The items are
 * placed below KELManager's object, driven by direct calls, pointer input or bus messages, and
 * judged by the text, sprite, tint and position of their widgets. The two battle checks run in
 * sequence within one battle, so the second one meets whatever the first one changed.
 */
#include "engine/input/Pointer.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/StaticContainer.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/ui/IUI.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/items/ItemButton.h"
#include "game/ui/framework/items/ItemCaptureBase.h"
#include "game/ui/framework/items/ItemMatchMaker.h"
#include "game/ui/framework/items/TankListPanel.h"
#include "tests/game/road/BattleTest.h"
#include "tests/game/ui/UIPageTest.h"

using namespace engine;
using namespace KV;
using namespace KV::UI;

namespace
{
SceneObject& Root() { return KELManager::Instance()->Here(); }
SceneObject& CreateOnScreen(const std::string& path) { return *Services::Active().Create(path, {.parent = Root()}); }
// IItem is only an interface, so the item is cast to Component to reach its scene object.
SceneObject& ObjectOf(const Ref<IItem>& item) { return item.As<Component>()->Here(); }
Vec2 PositionOf(const SceneObject& object) { return object.Get<LayoutRect>()->AnchoredPosition(); }

class SimpleItemsTest : public UIPageTest
{
protected:
    // Arrival, press and release fall in separate frames, so the interface sees each state of the
    // pointer on its own. Release runs the last frame.
    void ClickAt(Vec2 pixel)
    {
        Pointer::MoveTo(pixel);
        Frame();
        Pointer::Set(0, true);
        Frame();
        Release();
    }

    // Half of the 1920 × 1080 screen that UIPageTest::SetUp sets.
    static constexpr Vec2 centre{960, 540};
};

TEST_F(SimpleItemsTest, AKillFeedLineShowsPlayerNamesAsTyped)
{
    Ref<IItem> line = ListedItem::Make(ItemType::ItemBattleChat, Root());
    line->Initialize({"<size=90>Fox", "UI_Cancel", "UI_Cancel", 0, 1});
    Text& label = *ObjectOf(line).Get<Text>();
    std::string shown;
    // Reading the content back as markup leaves the letters that are drawn. If the name's tag were
    // taken as markup, "size=90>" would be missing here.
    for (const StyledLetter& letter : ReadMarkup(label.Content(), {}))
        shown += ToUtf8({&letter.letter, 1});
    // The second value is localised to "Cancel", while the same text as the third value stays
    // "UI_Cancel". ends_with leaves open what is shown in place of the opening bracket.
    EXPECT_TRUE(shown.ends_with("size=90>Fox Cancel UI_Cancel")) << shown;
    EXPECT_EQ(label.Tint(), Palette::Find("coral"));
    line->Move(2);
    EXPECT_EQ(PositionOf(label.Here()), Vec2({0, 80}));
}

TEST_F(SimpleItemsTest, AClickOnAMapSendsItsId)
{
    Ref<FakeListener> service = New<FakeListener>();
    Services::Project().Get<IUI>()->AddSubscriber(service);
    auto addMap = [](int index, MapId map) {
        Ref<IItem> item = ListedItem::Make(ItemType::ItemLoadMap, Root());
        item->Initialize({index, map});
        return ObjectOf(item).Find("Icon")->Get<Image>()->Sprite()->AssetName;
    };
    EXPECT_EQ(addMap(0, MapId::scnb_flotsa_1), "scnb_flotsa_1");
    EXPECT_EQ(addMap(1, MapId::scnb_flotsa_2), "scnb_flotsa_2");
    EXPECT_EQ(addMap(2, MapId::random_map), "Empty") << "a map without an icon keeps the template's";

    // The point (960, 420) lies on the entry with index 1, so the message must carry
    // scnb_flotsa_2.
    ClickAt(centre - Vec2{0, 120});
    EXPECT_EQ(service->Last(Message::ButtonUI), Params({ButtonType::Map, int(MapId::scnb_flotsa_2)}));
    Save("simple-maps");
}

TEST_F(SimpleItemsTest, AButtonSendsToItsOwnSubscribers)
{
    // Click raises the message through the button's own Event, so only a listener added to this
    // button can prove that it arrives.
    struct Announcer final : ItemButton
    {
        void Click() override { Event(Message::AnyKeyPressed); }
    };
    SceneObject& object = MakeObject("Go", Root());
    // The size gives the click at the centre something to hit, and Width is expected to return it
    // below.
    object.Add<Image>().Rect().SetSize({100, 100});
    Announcer& button = object.Add<Announcer>();
    Ref<FakeListener> listener = New<FakeListener>();
    button.AddSubscriber(listener);
    ClickAt(centre);
    EXPECT_EQ(listener->Count(Message::AnyKeyPressed), 1);
    EXPECT_EQ(button.Width(), 100);
}

TEST_F(SimpleItemsTest, TheBarAndTheCounterShowTheirValues)
{
    SceneObject& bar = CreateOnScreen("UI/Items/ItemCaptureBase");
    bar.Get<ItemCaptureBase>()->Fill(0.25f);
    // 0.25 has an exact binary value, so comparing for equality works here.
    EXPECT_EQ(bar.Find("Progress")->Get<Image>()->FillAmount(), 0.25f);
    SceneObject& counter = CreateOnScreen("UI/Items/ItemMatchMaker");
    counter.Get<ItemMatchMaker>()->Set("7");
    EXPECT_EQ(counter.Get<Text>()->Content(), "7");
}

class SimpleItemsInBattleTest : public BattleTest
{
protected:
    void CheckClassIcons()
    {
        SceneObject& panel = CreateOnScreen("UI/Battle/TankListPanel");
        // Returns the image of the last child, which relies on AddNewItem appending the new icon
        // at the end.
        auto add = [&](const IUnitBehaviour& unit) {
            panel.Get<TankListPanel>()->AddNewItem(unit.OwnerID(), unit.Team(), *unit.UnitBattle());
            return panel.Children().back()->Get<Image>();
        };
        const Unit victim = Enemies().at(0);
        // The declarations run from left to right, so the icons are added in the order own, first
        // enemy, second enemy. The second enemy is then added once more.
        const Ref<Image> own = add(Me()), enemy = add(*victim), replaced = add(*Enemies().at(1));
        const Ref<Image> second = add(*Enemies().at(1));
        Frame();
        EXPECT_FALSE(replaced) << "a vehicle that is added again gets a new icon";

        // Team 0 has the left side. If the player is in team 0, the own icon is at x = -108 and
        // the enemies are at 108 and 162, 54 apart. For team 1 the signs swap.
        const float side = Me().Team() == 0 ? -1 : 1;
        EXPECT_EQ(PositionOf(own->Here()), Vec2({side * 108, -15}));
        EXPECT_EQ(PositionOf(enemy->Here()).x, side * -108);
        EXPECT_EQ(PositionOf(second->Here()).x, side * -162);
        EXPECT_EQ(own->Sprite()->AssetName, NameOf(Me().UnitBattle()->UnitClass()));
        EXPECT_EQ(own->Tint(), Palette::Find("mint"));

        // Only the victim's icon turns grey. The other enemy keeps its colour, which shows that
        // the panel finds icons by vehicle and not by team.
        Kill(*victim, Me());
        EXPECT_EQ(enemy->Tint(), Colour({0.5f, 0.5f, 0.5f, 1}));
        EXPECT_EQ(second->Tint(), Palette::Find("coral"));
    }

    void CheckParameterWindow()
    {
        SceneObject& window = CreateOnScreen("UI/Battle/WindowSettingsDebugger");
        // Reads the text anew at each call, so that titles from different moments can be compared.
        auto title = [&] { return window.Find("Vehicle")->Get<Text>()->Content(); };
        Frame();
        EXPECT_FALSE(window.IsActive());

        // The same message shows the window and, when it is sent again below, hides it.
        StaticContainer::Instance().Event(Message::ShowWindowSets);
        Run(2.1);
        EXPECT_EQ(title(), Me().Name() + " 1");
        const std::vector<Ref<SceneObject>> rows = window.Find("Rows")->Children();
        // The rows are indexed below without a check, so a wrong count leaves this function at
        // once.
        ASSERT_EQ(int(rows.size()), Me().Settings().Count());
        EXPECT_EQ(rows[1]->Find("Key")->Get<Text>()->Content(), NameOf(Me().Settings().GetName(1)));
        EXPECT_EQ(rows[1]->Find("Value")->Get<Text>()->Content(), Me().Settings().Item(1)->ToString());
        EXPECT_EQ(PositionOf(*rows[2]).y, -52);
        Picture("simple-items");

        StaticContainer::Instance().Event(Message::ShowWindowSets);
        EXPECT_FALSE(window.IsActive());
        const std::string lastTitle = title();
        Run(1.1);
        EXPECT_EQ(title(), lastTitle) << "a hidden window isn't refreshed";
    }
};

TEST_F(SimpleItemsInBattleTest, ShowTheVehiclesAndTheirParameters)
{
    // CheckClassIcons takes two enemies, so there must be enough bots to give the other side two
    // vehicles.
    SetBots(3);
    EnterBattle();
    Truce();
    // This kills an enemy but not the player's vehicle, whose settings the next check reads.
    CheckClassIcons();
    CheckParameterWindow();
}
}
