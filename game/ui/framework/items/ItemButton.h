#pragma once

#include "engine/widgets/IPointerTarget.h"
#include "game/core/bus/SenderBase.h"
#include "game/ui/framework/items/ItemUI.h"

namespace KV::UI
{
/// A button that is a sender of the message bus.
class ItemButton : public SenderOf<ItemUI>, public virtual engine::IPointerTarget
{
public:
    std::string Description() const override { return "[ItemButton]" + Here().Name; }
    virtual void Click() {}   // for subclasses
    void PointerClicked() override { Click(); }
    void Fields(engine::FieldList& fields) override;
};
}
