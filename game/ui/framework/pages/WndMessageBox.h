#pragma once

#include "game/interfaces/ui/MessageBoxType.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class CurrencyValue;

/// The message box. KELEvent::MessageBox opens it, and the answer is raised as MessageBoxResult. While one is open,
/// others are dropped.
class WndMessageBox final : public VNController
{
public:
    static void MB_Quit();
    static void MB_QuitToHangar();

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewClick(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

    void SetTitle(const std::string& title);
    void SetMessage(const std::string& message);
    void SetTip(const std::string& tip);

private:
    bool IsUnitSell() const { return m_type == MessageBoxType::UnitSell; }
    bool HasCard() const { return IsUnitSell() && m_unitItem; }   // the card then shows the prices
    void SetCommonInfo(KELParams& param, const std::string& prefix);
    void SetPrices(const KELParams& param, const std::string& prefix);
    void SetPrice(const engine::Ref<CurrencyValue>& price, std::string prefix, int place);
    void SetOwnInfo(KELParams& param);   // the extras of particular box types
    void ExplainLostServer();
    void ShowOneButton();
    void SetKeys();
    bool IsOutdated() const;
    void GiveWayTo(KELParams& other);
    void Accept();

    // Parts of the template
    engine::Ref<VNController> m_main;
    engine::Ref<VNController> m_buttonAccept;
    engine::Ref<VNController> m_buttonCancel;
    engine::Ref<VNController> m_btnBack;   // active in the boxes of a clan
    engine::Ref<VNController> m_unitItem;   // the card of a vehicle; may be none
    engine::Ref<engine::SceneObject> m_priceGroup1;   // the group of the first price; both groups are optional
    engine::Ref<engine::SceneObject> m_priceGroup2;
    int m_soundNEM = -1;   // the sound of a NotEnoughMoney box

    MessageBoxType m_type = MessageBoxType::None;
    engine::Ref<CurrencyValue> m_cost;   // the last price shown
};
}
