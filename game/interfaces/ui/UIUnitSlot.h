#pragma once

#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/ui/IUIItemBottom.h"
#include "game/interfaces/ui/IUIUnitSlot.h"

namespace KV
{
/// A list entry for a free hangar slot, or for the offer to buy another slot.
class UIUnitSlot final : public engine::Object, public virtual IUIUnitSlot, public virtual IUIItemBottom
{
public:
    UIUnitSlot(std::string name, int slotsCount) : m_name(std::move(name)), m_count(slotsCount) {}

    int Count() const override { return m_count; }
    int ID() const override { return 0; }
    std::string Name() const override { return m_name; }
    engine::Ref<engine::Sprite> Sprite() const override { return {}; }
    KV::Status Status() const override { return KV::Status::Unlocked; }
    float Discount() const override { return 0; }

private:
    std::string m_name;
    int m_count;
};
}
