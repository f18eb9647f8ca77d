#pragma once

#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/hangar/vehicle/CardFace.h"

namespace KV
{
/// A card of the hangar's strip: a vehicle, a place for one, a consumable or a module. What each kind shows is told by
/// CardFace; this class draws it.
class ItemBottom final : public VNController
{
public:
    engine::Ref<IUIItemBottom> Content() const { return m_content; }

    /// The content, then the panel's mode.
    void Set(KELParams& param) override;
    void UpdateUI();
    void Clear();
    /// A warning in red.
    void UpdateRed(bool isShown, const std::string& text);
    void UpdatePrice();
    void UpdateSound();
    void UpdateEventHandler(KELUpdateType type) override;

    void Fields(engine::FieldList& fields) override;

private:
    void ShowPicture();
    void ShowVehicle();
    void ShowPlace();
    void ShowGoods();
    void UpdateTimer();

    ConsumableSlotType m_type = ConsumableSlotType::None;
    engine::Ref<IUIItemBottom> m_content;
    CardFace m_face;
    float m_sizeImage = 12;   // an icon's distance from the edges
};
}
