#pragma once

#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/ui/IUIItemBottom.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class CurrencyValue;
class IUIConsumable;
class IUIUnit;
class IUIUnitSlot;

/// A card of the bottom panel: a vehicle, a place for one, a consumable or a module.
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
    /// For a consumable only.
    void UpdatePrice();
    void UpdateSound();
    void UpdateEventHandler(KELUpdateType type) override;

    void Fields(engine::FieldList& fields) override;

private:
    bool IsVehicleMode() const { return m_type == ConsumableSlotType::None; }
    /// What the current vehicle has of it.
    bool Has(KV::Status status) const;

    void ShowVehicleMode(const engine::Ref<IUIUnit>& vehicle);
    void ShowVehicle(const IUIUnit& vehicle);
    void ShowKit();
    void ShowModule();
    void ShowConsumable();
    void ShowName(bool isPlaceholder);
    void ShowDiscount();
    void ShowMarkers(const engine::Ref<IUIUnitSlot>& placeholder);
    engine::Ref<engine::Sprite> Picture(const engine::Ref<IUIUnit>& vehicle) const;
    void ShowAsIcon(bool isIcon);
    void InsetPicture(float size);

    void ShowPrice(const CurrencyValue& price);
    void UpdateTimer();

    ConsumableSlotType m_type = ConsumableSlotType::None;
    engine::Ref<IUIItemBottom> m_content;
    engine::Ref<IUIConsumable> m_bought;   // a kit that lasts for some time
    float m_sizeImage = 12;   // the picture's distance from the edges
};
}
