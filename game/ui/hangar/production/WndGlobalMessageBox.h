#pragma once

#include "game/ui/framework/core/VNController.h"
#include "game/ui/hangar/vehicle/VehicleChoice.h"

namespace engine
{
class DropDown;
}

namespace KV
{
class IStore;
class IUIUnit;
class Productions;
enum class GlobalMapTypeButton : int;

/// The dialogue of one production: describes it, asks before it is bought, and lets the player pick the vehicle that
/// gets finished goods.
class WndGlobalMessageBox final : public VNController
{
public:
    /// The production, and a ProductionPurpose as a number.
    void OnSetup(KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void Fields(engine::FieldList& fields) override;

private:
    void ShowMine(bool isInformation);
    void ShowBonus();
    void ShowExchange();
    void ShowMoney(const std::string& whenReady = "");
    void ShowFinished();
    void ShowPaidBack();
    bool ShowInstallation();
    void ShowPrice();
    void ShowButtons(const char* acceptKey, bool hasCancel);
    bool HasRoom() const;
    bool CanTake(const IUIUnit& vehicle) const;
    bool HasEnoughBalans() const;
    void Accept();

    engine::Ref<VNController> m_center;
    engine::Ref<VNController> m_buttonAccept;
    engine::Ref<VNController> m_buttonCancel;
    engine::Ref<engine::DropDown> m_dropdown;

    engine::Ref<Productions> m_productData;
    GlobalMapTypeButton m_state{};   // when the box was opened
    VehicleChoice m_vehicles;
    engine::Injected<IStore> m_store;
};
}
