#pragma once

#include "engine/widgets/Sprite.h"
#include "game/chat/mail/ActionButton.h"
#include "game/interfaces/chat/IUINotification.h"

namespace KV
{
/// A notification from the game server.
class UINotification final : public engine::Object, public virtual IUINotification
{
public:
    using ButtonList = std::vector<engine::Ref<ActionButton>>;

    /// Without a list of buttons it gets one untitled button that closes it. `url` is ignored: a button has
    /// its own address.
    UINotification(int id, std::string title, std::string message, const std::string& url, std::string imageUri,
        std::optional<ButtonList> buttons = std::nullopt);
    /// From { "header", "text", "imageUri", "buttons" }, and "amounts" to name in the text. A button that is no object
    /// is skipped.
    static engine::Ref<UINotification> Create(int id, const engine::Json& notification);

    int ID() const override { return m_id; }
    bool Loaded() const override { return m_loaded; }
    engine::Ref<engine::Sprite> Sprite() const override { return m_sprite; }
    void SetSprite(engine::Ref<engine::Sprite> sprite) override;
    std::string Title() const override { return m_title; }
    std::string Message() const override { return m_message; }
    std::string ImageUri() const override { return m_imageUri; }
    const std::vector<std::string>& Buttons() const override { return m_buttons; }
    ActionButtonType Button(int index) override;
    std::string ToString() const;

private:
    int m_id;
    std::string m_title;
    std::string m_message;
    std::string m_imageUri;
    ButtonList m_actionButtons;
    std::vector<std::string> m_buttons;
    engine::Ref<engine::Sprite> m_sprite;
    bool m_loaded = false;
};
}
