#include "engine/scene/inject/Services.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Text.h"
#include "game/ui/framework/items/ItemBattleChat.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;

namespace
{
class SimpleItemsTest : public UITest
{
};

TEST_F(SimpleItemsTest, NamesOfPlayersAreShownAsTheyAre)
{
    Write("resources/UI/Items/ItemBattleChat.object.json", R"({ "rect": { "size": [400, 30] },
        "ItemBattleChat": { "label": ".", "colors": ["#FFFFFF", "amber"] }, "Text": {} })");
    localization->texts["destroyed"] = "has wrecked";
    Ref<IItem> line = UI::ListedItem::Make(UI::ItemType::ItemBattleChat, manager->Here());
    line->Initialize({"<size=90>Fox", "destroyed", "destroyed", 0, 1});
    Text& label = *line.As<Component>()->Here().Get<Text>();
    std::string shown;
    for (const StyledLetter& letter : ReadMarkup(label.Content(), {}))
        shown += ToUtf8({&letter.letter, 1});
    EXPECT_TRUE(shown.ends_with("size=90>Fox has wrecked destroyed")) << shown;
    EXPECT_EQ(label.Tint().b, 0x3D / 255.f);
    line->Move(2);
    EXPECT_EQ(label.Rect().AnchoredPosition(), Vec2({0, 60}));
}
}
