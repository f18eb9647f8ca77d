/*
 * Stores a notice whose texts are fixed at construction while its picture can be set later.
 */
#pragma once

#include "engine/widgets/Sprite.h"
#include "game/interfaces/chat/IUINotificationMini.h"

namespace KV
{
class UINotificationMini final : public engine::Object, public virtual IUINotificationMini
{
public:
    UINotificationMini(std::string text1, std::string text2) : m_text1(std::move(text1)), m_text2(std::move(text2)) {}

    std::string Text1() const override { return m_text1; }
    std::string Text2() const override { return m_text2; }
    engine::Ref<engine::Sprite> Sprite() const override { return m_sprite; }
    /* Not part of the interface, so only code that holds this concrete class can set the picture. */
    void SetSprite(engine::Ref<engine::Sprite> sprite) { m_sprite = std::move(sprite); }

private:
    std::string m_text1;
    std::string m_text2;
    /* Empty until SetSprite is called. */
    engine::Ref<engine::Sprite> m_sprite;
};
}
