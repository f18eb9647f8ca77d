/*
 * Reads stickers and their kits from data fields and loads their sprites by icon name on request.
 */
#include "game/chat/rooms/SmileKit.h"

#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
void Smile::Fields(FieldList& fields) { fields("name", m_name)("id", m_id)("icon", m_icon); }

Ref<Sprite> Smile::Sprite() const { return NIMBOTools::LoadSprite(m_icon); }

void SmileKit::Fields(FieldList& fields)
{
    fields("name", m_name)("id", m_id)("items", m_items)("price", m_price)("icon", m_icon)("status", m_status);
}

Ref<Sprite> SmileKit::Sprite() const { return NIMBOTools::LoadSprite(m_icon); }

std::vector<Ref<IUISmile>> SmileKit::Items() const
{
    // Each sticker is copied into a new object, so a caller that changes one doesn't change the
    // kit's own m_items.
    std::vector<Ref<IUISmile>> items;
    for (const Smile& smile : m_items)
        items.push_back(New<Smile>(smile));
    return items;
}

void SmileKit::Clear()
{
    for (Smile& smile : m_items)
        smile.Clear();
}
}
