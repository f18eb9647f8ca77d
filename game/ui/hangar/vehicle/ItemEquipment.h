#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIConsumable;

/// A slot of the vehicle in the hangar. Its view's index is the slot's id.
class ItemEquipment final : public VNController
{
public:
    static constexpr int hiddenConsumable = 10302;   // its slot looks empty

    engine::Ref<IUIConsumable> Item() const { return m_item; }

    void OnSetup(KELParams& param) override;
    void Clear();

private:
    engine::Ref<IUIConsumable> m_item;
};
}
