#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
class Image;
class Text;
}

namespace KV
{
class IUIUnit;

/// A tree card made of plain widgets, for a tree outside the window framework.
class ItemTankInTree final : public engine::Component
{
public:
    void Init(IUIUnit& vehicle);
    void Refresh();
    void Select(bool selected);

    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::Text> m_vehicleName, m_vehicleCost, m_vehicleLevel, m_comingSoon;
    engine::Ref<engine::Image> m_portrait, m_costType, m_classType, m_selectedBorder, m_back;
    engine::Colour m_lockedColor, m_unlockedColor;
    engine::Ref<IUIUnit> m_vehicle;
};
}
