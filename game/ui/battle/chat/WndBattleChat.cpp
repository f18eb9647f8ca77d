#include "game/ui/battle/chat/WndBattleChat.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/controls/TextField.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/fx/VoiceEventKey.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/text/ChatLine.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleChat)

void WndBattleChat::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("InputCount", m_inputCount)("textMess", m_textMess);
    fields.Operation("SendMessages", this, &WndBattleChat::SendMessages);
    fields.Operation("BlockAndroidSmile", this, &WndBattleChat::BlockAndroidSmile);
}

bool WndBattleChat::IsPanelOpen() const { return m_buttonsParent && !m_buttonsParent->View().IsClosing(); }

void WndBattleChat::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event != KELEvent::Input || !View().IsOpened() || KELGUI::WindowExists(KELWindow::Settings))
        return;
    const auto key = param.Get<ButtonKey>();
    if ((key == ButtonKey::Esc && IsPanelOpen()) || (key == ButtonKey::BattleChat && !m_inputCount->View().IsEnabled()))
        ShowHideButtons();
    else if (key == ButtonKey::BattleChat && !Keyboard::WantsText())
        m_textMess->Focus();   // which a click beside the line has ended
}

void WndBattleChat::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Chat)
        return BeginLine();
    if (e.Item() == KELItem::Button && e.IndexAs<Button>() == Button::Send)
        return SendMessages();
    if (e.Item() == KELItem::Button && e.IndexAs<Button>() != Button::Toggle)
    {
        constexpr int highlightItem = 1;   // the chosen phrase lights up while the panel closes
        e.Sender().SetAnimationValue(KELAnimationEvent::Close, highlightItem, {1, 1, 1, 1});
    }
    ShowHideButtons();
}

void WndBattleChat::ShowHideButtons()
{
    if (IsPanelOpen())
        CloseButtons();
    else
        OpenButtons();
}

/// What was typed and not sent is given up.
void WndBattleChat::CloseButtons()
{
    if (m_textMess->HasFocus())
        Selection::Select(nullptr);   // or the field would add what was typed in this frame
    m_textMess->SetContent("");
    m_inputCount->View().Disable();
    m_buttonsParent->View().Close();
}

void WndBattleChat::OpenButtons()
{
    NIMBOTools::PlaySound(Sound());
    m_buttonsParent = AddChild(KELItem::BattleChatButtons);
    m_buttonsParent->Here().MoveToIndex(0);
    Here().MoveToIndex(-1);
    KELGUI::SetWindowSiblingIndex(KELWindow::BattleCenter, Here().SiblingIndex() - 1);
    const bool hasKeyboard = !m_input->IsMobile() && !NIMBOManager::IsGamepad();
    if (hasKeyboard)   // whoever opens the chat goes on typing
        BeginLine();
}

void WndBattleChat::BeginLine()
{
    m_inputCount->View().Enable();
    m_textMess->Focus();
}

/// Enter in an empty line closes the chat. A driver needs his keys again after each line. Everybody else may write on:
/// Enter and a click on the button both end the typing, so the line takes the keyboard again.
void WndBattleChat::SendMessages()
{
    const std::string line = m_textMess->Content();
    const bool isEmpty = Trimmed(line).empty();
    m_textMess->SetContent("");
    if (!isEmpty)
    {
        m_input->Event(Message::DataRequest, {DataType::UI, DataKey::SendBattleChatMessage, line});
        m_input->Event(Message::ChatMessage, {ButtonKey::BattleChat, VoiceEventKey::ChatCommandBattle});
    }
    DelayedFunction(0, [this, isEmpty] {
        const bool isDriving = NIMBOManager::Instance()->BattleMode() == BattleLayoutMode::Normal;
        if (!IsPanelOpen())
            return;
        if (isEmpty || isDriving)
            CloseButtons();
        else if (!NIMBOManager::IsGamepad())
            m_textMess->Focus();
    });
}

void WndBattleChat::BlockAndroidSmile()
{
    constexpr size_t longestLine = 200;   // characters; the server refuses more
    m_textMess->SetContent(AllowedChatLine(m_textMess->Content(), longestLine));
}
}
