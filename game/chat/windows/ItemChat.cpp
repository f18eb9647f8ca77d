/*
 * Fills one row of a chat list from its item and tells the list how high the row is. ShowMessage
 * stores the item, then sets the player's part, the colours and the time, and ends with either a
 * sticker or a text, which decides the height. ShowFriendship and Flash change a row later and
 * read the stored item, so they need a filled row. The colours and the side of the bubble depend
 * on the ChatUserType of the player.
 */
#include "game/chat/windows/ItemChat.h"

#include "engine/base/Calendar.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/chat/ChatUserType.h"
#include "game/interfaces/chat/IUIPlayerInfo.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/text/ChatLine.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemChat)

namespace
{
constexpr Colour Rgb(int red, int green, int blue)
{
    // Channels from 0 to 255 become 0 to 1, and the colour is opaque: 51 gives 0.2.
    return {float(red) / 255, float(green) / 255, float(blue) / 255, 1};
}

struct RowColours
{
    Colour plate;   // behind the name
    Colour bubble;
};

/// By ChatUserType.
constexpr RowColours rowColours[] = {
    {{0, 0, 0, 0}, Rgb(21, 91, 98)},
    {Rgb(14, 38, 45), Rgb(17, 54, 67)},
    {Rgb(69, 33, 34), Rgb(96, 41, 45)},
    {Rgb(62, 67, 17), Rgb(52, 47, 17)},
};

/// The name and the rank move up when the clan's name stands below them.
struct NameLayout
{
    float height, nameY, rankY;
};
// With a clan the name's box is half as high, 50 instead of 100, and name and rank both stand 20
// higher.
constexpr NameLayout aboveClan{50, 24, 22}, withoutClan{100, 4, 2};

/// A name from the server may be of a picture that this client lacks.
Ref<Sprite> SpriteOrEmpty(const std::string& name)
{
    Ref<Sprite> sprite = NIMBOTools::FindSprite(name);
    return sprite ? sprite : NIMBOTools::EmptySprite();
}

/// Sets a name, in smaller letters if it would be cut otherwise.
void ShowWholeName(KELWidget& widget, const std::string& name)
{
    // The text must be set before it is measured, since the preferred width depends on it.
    widget.SetPlain(name);
    Text& text = *widget.Text();
    // The size shrinks in proportion: 30 in a room of 200 with a preferred width of 250 becomes
    // 24. Rounding down keeps the name from growing past the room again.
    if (const float room = widget.Size().x; text.PreferredWidth() > room)
        text.SetSize(std::floor(text.Size() * room / text.PreferredWidth()));
}
}

void ItemChat::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("sticker", m_sticker);
}

// The null check comes first because a date row has no sticker controller.
bool ItemChat::ShowsSticker() const { return m_sticker && m_sticker->Here().IsActive(); }

int ItemChat::ShowDate(const Ref<IUIChatItem>& content, int interval)
{
    m_content = content;
    View().SetPlainWidget("DateText", content->Message());
    return interval;
}

int ItemChat::ShowMessage(const Ref<IUIChatItem>& content, int interval, int stickerSize)
{
    // The item is stored first, since the helpers below take everything from m_content.
    m_content = content;
    ShowPlayer();
    ShowColours();
    View().SetPlainWidget("Time", DateText(content->Time(), "HH:mm"));
    // A sticker of 280 gives a row of 290, whatever the interval is.
    const int height = content->Sticker() ? ShowSticker(stickerSize) : ShowText(interval);
    Rect().SetSizeAlong(1, float(height));
    return height;
}

void ItemChat::ShowPlayer()
{
    const IUIPlayerInfo& player = *m_content->Player();
    // The player's own rows leave out the clan's name, even if he has a clan, and so use the
    // layout without it.
    const bool isClanShown = player.Type() != ChatUserType::Me && player.HasClan();
    const NameLayout& layout = isClanShown ? aboveClan : withoutClan;
    KELView& view = View();

    view.SetWidget("Online", NIMBOTools::LoadSprite(player.IsOnline() ? "icon_online" : "icon_offline"), true);
    ShowWholeName(*view.GetWidget("Name"), m_content->Name());
    ShowWholeName(*view.GetWidget("ClanName"), player.ClanName());
    view.EnableWidget("ClanName", isClanShown);
    KELWidget& name = *view.GetWidget("Name");
    name.SetSize({name.Size().x, layout.height});
    name.SetPosY(layout.nameY);

    view.SetWidget("Rank", SpriteOrEmpty("Chevron_Small_" + std::to_string(player.Chevron())));
    // The rank is moved for any clan member, the player himself included; his layout then gives
    // the lower position.
    if (player.HasClan())
    {
        view.GetWidget("Rank")->SetPosY(layout.rankY);
        view.SetWidget("Portrait", SpriteOrEmpty(player.ClanImage()));
    }
    // Comes last, so that a picture of the item's own replaces the clan's.
    if (Ref<Sprite> portrait = m_content->Sprite())
        view.SetWidget("Portrait", portrait);
}

/// The bubble narrows to the sticker: at the right for the player's own, else at the left.
int ItemChat::ShowSticker(int stickerSize)
{
    constexpr int gap = 10;
    // Anchors are fractions of the parent's width. Only one side of the bubble is moved, and the
    // other stays as the template has it.
    constexpr float ownBubbleStart = 0.7f, othersBubbleEnd = 0.6f;
    m_sticker->View().SetWidget("Image", m_content->Sticker());
    m_sticker->Here().SetActive(true);
    View().EnableWidget("Text", false);
    LayoutRect& bubble = View().GetWidget("Background2")->Rect();
    if (m_content->Player()->Type() == ChatUserType::Me)
        bubble.SetAnchorMin({ownBubbleStart, 0});
    else
        bubble.SetAnchorMax({othersBubbleEnd, 1});
    return stickerSize + gap;
}

/// Every text is measured, since a short one of wide letters also takes more than two lines.
int ItemChat::ShowText(int interval)
{
    constexpr int lineHeight = 60;
    const std::string message = ShownChatLine(m_content->Message());
    KELWidget& text = *View().GetWidget("Text");
    // Line breaks become spaces, so the number of lines depends on the wrapping alone.
    text.SetPlain(Replaced(message, "\n", " "));
    // The interval is the least height. If it is 130, two lines (120) still give 130, while three
    // give 180.
    return std::max(interval, lineHeight * int(text.Text()->Lines().size()));
}

void ItemChat::ShowColours()
{
    const ChatUserType type = m_content->Player()->Type();
    // The type's value is the index, so a new ChatUserType needs a row in the table, at the same
    // position.
    const auto& [plate, bubble] = rowColours[size_t(type)];
    KELView& view = View();
    view.SetWidget("Background1", plate);
    // The animation for Deselect holds a colour of its own. It gets this row's plate as well, or
    // deselecting could bring back a different one.
    view.SetAnimationValue(KELAnimationEvent::Deselect, 0, {plate.r, plate.g, plate.b, plate.a});
    for (const char* name : {"Background2", "Arrow1", "Arrow2"})
        view.SetWidget(name, bubble);
    const bool isOwn = type == ChatUserType::Me;
    view.EnableWidget("Arrow2", isOwn);
    view.EnableWidget("Arrow1", !isOwn);
    view.EnableWidget("Background1", !isOwn);
}

// Replaces the plain online icon that ShowPlayer has set, so it has to follow ShowMessage. A
// friend who is online gets "Player_Friend_Online" at 1.5 times the size.
void ItemChat::ShowFriendship(bool isFriend)
{
    constexpr float friendMarkScale = 1.5f;
    const std::string presence = m_content->Player()->IsOnline() ? "Online" : "Offline";
    const float scale = isFriend ? friendMarkScale : 1;
    KELWidget& mark = *View().GetWidget("Online");
    mark.Set(NIMBOTools::LoadSprite((isFriend ? "Player_Friend_" : "Player_") + presence));
    mark.SetScale({scale, scale});
}

void ItemChat::Flash(Colour colour)
{
    constexpr double secondsEachWay = 0.2;
    const Colour usual = rowColours[size_t(m_content->Player()->Type())].bubble;
    // Two loops back and forth take 0.2 seconds to the tint and 0.2 back. The start is the type's
    // usual colour, not the present one, so a flash during another doesn't leave a mixed colour
    // behind.
    for (const char* name : {"Background2", "Arrow1"})
        Tween::To<Colour>([usual] { return usual; },
            [widget = View().GetWidget(name)](Colour now) { widget->SetColor(now); }, colour, secondsEachWay)
            .Loops(2, Loop::BackAndForth)
            .Bound(*this);
}
}
