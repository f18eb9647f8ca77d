#pragma once

#include "engine/scene/SceneObject.h"
#include "game/interfaces/ui/IItem.h"
#include "game/ui/framework/items/ItemType.h"

namespace engine
{
class LayoutRect;
}

namespace KV::UI
{
/// The base of simple items, which have no view and no controller.
class ItemUI : public engine::Component
{
public:
    float Width() const;
    float Height() const;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override { Init(); }
    virtual void Init();

protected:
    engine::Ref<engine::LayoutRect> m_rectTransform;   // by default the object's own rectangle
};

/// The base of the simple items that implement IItem.
class ListedItem : public ItemUI, public virtual IItem
{
public:
    void DesrtoySelf() override { engine::Destroy(Here()); }
    void SetParent(engine::SceneObject& parent, bool worldPositionStays) override;
    void UpdateText(const std::string& text) override {}

    /// Creates an item from its template below the parent.
    static engine::Ref<IItem> Make(ItemType type, engine::SceneObject& parent);
};
}
