#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"
#include "game/ui/framework/items/ItemUI.h"

namespace engine
{
class Image;
}

namespace KV
{
class IMainData;
enum class UnitClass : int;
}

namespace KV::UI
{
/// The icon of a vehicle's class. It turns grey when the vehicle is destroyed.
class ItemTankClass final : public ListedItem
{
public:
    /// Takes the UnitClass, the team, the index and true. A single false marks the vehicle as destroyed.
    void Initialize(const engine::ValueList& parameters) override;
    void Init(UnitClass unitClass, int team, int index, bool alive);
    using ListedItem::Init;
    void Move(int index) override;
    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::Image> m_picture;
    std::array<engine::Colour, 2> m_colors;   // own team, other team
    engine::Injected<IMainData> m_mainData;
};
}
