/*
 * Declares a list item in which a pointer click and the operation named "Click" both end in the
 * same method.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/widgets/IPointerTarget.h"
#include "game/ui/framework/items/ItemUI.h"

namespace engine
{
class Image;
}

namespace KV
{
class IUI;
}

namespace KV::UI
{
/// A map in a list. A click sends Message::ButtonUI with its id.
class ItemLoadMap final : public ListedItem, public virtual engine::IPointerTarget
{
public:
    void Initialize(const engine::ValueList& parameters) override;
    void Move(int index) override;
    void Click();
    void PointerClicked() override { Click(); }
    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::Image> m_icon;
    // The MapId is kept as an int, the form in which Click puts it into the message.
    int m_mapId = -1;
    engine::Injected<IUI> m_ui;
};
}
