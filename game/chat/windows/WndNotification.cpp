/*
 * Fills the notification window from its content and reports which button was pressed. OnSetup
 * must store the content before Init lays it out, since Init puts a test notification in place of
 * a missing one. The number of button titles decides both the layout and which clicks count. A
 * valid click sends the index with the content and then hides the window.
 */
#include "game/chat/windows/WndNotification.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Text.h"
#include "game/chat/mail/UINotification.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndNotification)

namespace
{
Ref<IUINotification> TestNotification()
{
    constexpr size_t sentences = 12;
    const std::vector<std::string> filler(sentences, "This text is long enough to make the message scroll.");
    return New<UINotification>(0, "TEST WINDOW", Join(filler, " "), "", "");
}
}

void WndNotification::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("main", m_main)("buttonAccept", m_buttonAccept)("buttonCancel", m_buttonCancel);
    fields("contentRect", m_contentRect)("loneButtonPosition", m_loneButtonPosition);
}

void WndNotification::OnSetup(KELParams& param) { m_content = param.Get<IUINotification>(); }

void WndNotification::Init()
{
    if (!m_content)
        m_content = TestNotification();
    KELView& main = m_main->View();
    ShowTitle();
    // A notification without a picture gets the empty sprite, so the template's own picture does
    // not show.
    main.SetWidget("Image", m_content->Sprite() ? m_content->Sprite() : NIMBOTools::EmptySprite());
    main.SetWidget("Message1", m_content->Message());
    // Measured after the message is set, because the height of the scrolled area follows the text.
    // Axis 1 is the vertical one.
    m_contentRect->SetSizeAlong(1, main.GetWidget("Message1")->Text()->PreferredHeight());
    ShowButtons();
}

/// "Title/Subtitle", or a text key that stands for it. A title without two parts is shown whole.
void WndNotification::ShowTitle()
{
    const std::string title = KELGUI::Localize(m_content->Title());
    std::vector<std::string> parts = Split(title, "/");
    // Empty parts do not count: "/News" leaves one part and is shown whole, slash included, while
    // "News//Today" still gives two. A third part is not shown.
    std::erase(parts, "");
    const bool hasSubtitle = parts.size() >= 2;
    m_main->View().SetWidget("Title_Name", hasSubtitle ? parts[0] : title);
    m_main->View().SetWidget("Title_Edit", hasSubtitle ? parts[1] : "");
}

/// In the template both buttons have hot keys; the last one that is shown keeps them.
/// A button without a title keeps the template's text.
void WndNotification::ShowButtons()
{
    const std::vector<std::string>& titles = m_content->Buttons();
    if (!titles.empty() && !titles[0].empty())
        m_buttonAccept->View().SetWidget("Text", titles[0]);
    // With two titles the accept button gives up its hot keys; with fewer it keeps them and moves
    // to the lone place.
    if (titles.size() >= 2)
    {
        m_buttonCancel->View().SetWidget("Text", titles[1]);
        return m_buttonAccept->GamePadHotKeys().clear();
    }
    m_buttonAccept->Rect().SetAnchoredPosition(m_loneButtonPosition);
    m_buttonCancel->GamePadHotKeys().clear();
    m_buttonCancel->Here().SetActive(false);
}

void WndNotification::OnChildClick(const KELViewEventArgs& e)
{
    // Index 0 is valid even without titles, as the accept button is shown then too. A higher index
    // needs a second title.
    if (e.Item() != KELItem::Button || (e.Index() > 0 && m_content->Buttons().size() < 2))
        return;
    KELGUI::Event(KELEvent::NotificationResult, {e.Index(), m_content});
    KELGUI::Hide({KELWindow::Notification});
}
}
