#pragma once

#include "game/ui/framework/core/KeyRules.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class TextField;
}

namespace KV
{
/// The input of the team chat: a panel of quick phrases and a line to type into. While the panel is open, it has the
/// keys and the mouse. It acts on clicks and not on presses: the press on a phrase must not go on as a shot.
class WndBattleChat final : public VNController, public virtual ITakesControls
{
public:
    Controls WantedControls() const override { return IsPanelOpen() ? Controls::Windows : Controls::Car; }

    /// Hands the line over to the battle's chat, which sends it in its turn. So the field is free for the next one.
    void SendMessages();
    /// Clears a text that begins with an emoji.
    void BlockAndroidSmile();

    void Fields(engine::FieldList& fields) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button
    {
        Send = 11,
        Toggle = 100,
    };

    bool IsPanelOpen() const;
    void ShowHideButtons();
    void OpenButtons();
    void CloseButtons();
    void BeginLine();

    engine::Ref<VNController> m_inputCount;   // the text line; enabled while the player types
    engine::Ref<engine::TextField> m_textMess;
    engine::Ref<KELController> m_buttonsParent;   // the panel that was opened last
};
}
