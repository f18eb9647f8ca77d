/*
 * Stores a notice whose text and target are fixed at construction, while its picture can arrive
 * afterwards through SetSprite.
 */
#pragma once

#include "engine/widgets/Sprite.h"
#include "game/interfaces/chat/IUINotificationPointer.h"
#include "game/interfaces/chat/NPointerType.h"

namespace KV
{
class UINotificationPointer final : public engine::Object, public virtual IUINotificationPointer
{
public:
    UINotificationPointer(std::string text, NPointerType type) : m_text(std::move(text)), m_type(type) {}

    std::string Text() const override { return m_text; }
    engine::Ref<engine::Sprite> Sprite() const override { return m_sprite; }
    /* Missing from the interface on purpose of access: holders of an IUINotificationPointer can
       read the picture but not replace it. */
    void SetSprite(engine::Ref<engine::Sprite> sprite) { m_sprite = std::move(sprite); }
    NPointerType Type() const override { return m_type; }

private:
    std::string m_text;
    NPointerType m_type;
    engine::Ref<engine::Sprite> m_sprite;
};
}
