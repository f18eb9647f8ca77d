#pragma once

#include "engine/base/Injected.h"
#include "engine/base/Math.h"
#include "game/ui/framework/items/ItemUI.h"

namespace engine
{
class Image;
}

namespace KV
{
class IMainData;
}

namespace KV::UI
{
/// The sign of a vehicle's class; grey once the vehicle is destroyed.
class ItemTankClass final : public ListedItem
{
public:
    /// UnitClass, team, place and true; or only false, for one that is destroyed.
    void Initialize(const engine::ValueList& parameters) override;
    void Move(int index) override;
    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::Image> m_picture;
    engine::Colour m_colors[2];   // own side, other side
    engine::Injected<IMainData> m_mainData;
};
}
