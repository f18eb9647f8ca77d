/*
 * Gives simple items their rectangle and creates listed ones from templates. Init fills
 * m_rectTransform when the item is created, and the size and parent methods rely on it without a
 * null test.
 */
#include "game/ui/framework/items/ItemUI.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/LayoutRect.h"

using namespace engine;

namespace KV::UI
{
ENGINE_CLASS(ItemUI)

void ItemUI::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("rectTransform", m_rectTransform);
}

void ItemUI::Init()
{
    // A rectangle assigned through Fields takes precedence over the object's own.
    if (!m_rectTransform)
        m_rectTransform = LayoutRect::Of(Here());
}

float ItemUI::Width() const { return m_rectTransform->Width(); }

float ItemUI::Height() const { return m_rectTransform->Height(); }

void ListedItem::SetParent(SceneObject& parent, bool worldPositionStays)
{
    m_rectTransform->Here().SetParent(parent, worldPositionStays ? Keep::World : Keep::Local);
}

Ref<IItem> ListedItem::Make(ItemType type, SceneObject& parent)
{
    // The enum value's name is the template's name, as in "UI/Items/ItemSetting", so renaming a
    // value changes the path.
    Ref<SceneObject> made = Services::Active().Create("UI/Items/" + NameOf(type), {.parent = parent});
    // The result is null if nothing was created or the object has no IItem.
    return made ? made->Get<IItem>() : nullptr;
}
}
