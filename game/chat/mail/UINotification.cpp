/*
 * Builds a notification from the server's JSON and answers presses of its buttons. Create composes
 * the message and the buttons, the constructor derives the titles from the buttons, and SetSprite
 * later marks the notification as ready to be shown.
 */
#include "game/chat/mail/UINotification.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/widgets/drawing/TextLayout.h"
#include "game/core/json/Extract.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/ui/AmountInWords.h"
#include "game/interfaces/ui/KELGUI.h"

using namespace engine;

namespace KV
{
namespace
{
/// The text, in which a list of the notification's amounts takes the place of {0}, or else a clan, its fee and the
/// hours until that one counts those of {0} to {2}.
std::string MessageOf(const Json& notification)
{
    const std::string text = ExtractOrDefault(notification, "text", "");
    // A clan's name is escaped, so that markup characters in it appear as text.
    if (const Json* clan = notification.Find("clan"))
        return Format(
            KELGUI::Localize(text), EscapeMarkup(clan->Text()), notification["fee"].Int(), notification["hours"].Int());
    std::vector<std::string> amounts;
    for (const Json& amount : notification["amounts"].Items())
        amounts.push_back(AmountInWords(CurrencyValue(amount)));
    // Two amounts fill {0} as two lines. With none the text is returned as it came, without
    // Localize.
    return amounts.empty() ? text : KELGUI::Localize(text, Join(amounts, "\n"));
}
}

UINotification::UINotification(int id, std::string title, std::string message, const std::string& url,
    std::string imageUri, std::optional<ButtonList> buttons)
    : m_id(id),
      m_title(std::move(title)),
      m_message(std::move(message)),
      m_imageUri(std::move(imageUri)),
      m_actionButtons(buttons ? std::move(*buttons) : ButtonList{New<CloseButton>()})
{
    // Titles keep the order of the buttons, so the index of a title is also the index that
    // Button() expects.
    for (const Ref<ActionButton>& button : m_actionButtons)
        m_buttons.push_back(button->Title());
}

Ref<UINotification> UINotification::Create(int id, const Json& notification)
{
    std::optional<ButtonList> buttons;
    // An empty list still counts as a list and gives no buttons at all; only without a list does
    // the constructor add the close button.
    if (notification["buttons"].IsList())
        buttons.emplace();
    for (const Json& button : notification["buttons"].Items())
        if (button.IsObject())
            buttons->push_back(ActionButton::Create(button));
        else
            Log::Warning(Format("skipped a malformed button of notification {0}", id));
    return New<UINotification>(id, ExtractOrDefault(notification, "header", ""), MessageOf(notification), "",
        ExtractOrDefault(notification, "imageUri", ""), std::move(buttons));
}

void UINotification::SetSprite(Ref<engine::Sprite> sprite)
{
    m_sprite = std::move(sprite);
    // Set even for a null sprite, because the mailbox waits for this flag before it goes on to the
    // next notification.
    m_loaded = true;
}

ActionButtonType UINotification::Button(int index)
{
    const int count = int(m_actionButtons.size());
    // With two buttons only 0 and 1 are valid. Another index is logged and gives None, and no
    // action runs.
    if (index < 0 || index >= count)
    {
        Log::Error(Format("Cant click to not exists button: {0} from {1}", index, count));
        return ActionButtonType::None;
    }
    ActionButton& button = *m_actionButtons[size_t(index)];
    button.Apply();
    return button.Type();
}

std::string UINotification::ToString() const
{
    return Format("ID: {0}; Title: {1}; Message: {2}; ImageUri: {3}!", m_id, m_title, m_message, m_imageUri);
}
}
