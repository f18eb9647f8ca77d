#pragma once

#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Image;
class TextField;
}

namespace KV
{
/// The input of the team chat: a panel of quick phrases and a line to type into. While the panel is open, it has the
/// keys and the mouse.
class WndBattleChat final : public VNController
{
public:
    static bool ChatOpened();

    void SendMessages();
    /// Clears a text that begins with an emoji.
    void BlockAndroidSmile();

    void Fields(engine::FieldList& fields) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildMouseDown(const KELViewEventArgs& e) override;
    void OnViewClose() override;

private:
    enum class Button
    {
        Send = 11,
        Toggle = 100,
    };

    void ShowHideButtons();
    void OpenButtons();
    engine::Routine GiveControlsBack();
    void ToggleTextLine();
    void OutgoingMessage(const std::string& message);

    engine::Ref<VNController> m_inputCount;   // the text line; enabled while the player types
    engine::Ref<VNController> m_buttonSend;   // disabled during the cool-down
    engine::Ref<engine::TextField> m_textMess;
    engine::Ref<engine::Image> m_darkSendButton;   // its fill is what remains of the cool-down

    engine::Ref<KELController> m_buttonsParent;   // the panel, while it is open
};
}
