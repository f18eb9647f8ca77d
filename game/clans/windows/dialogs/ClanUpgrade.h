#pragma once

#include "game/clans/windows/ClanViews.h"
#include "game/clans/windows/dialogs/ClanDialog.h"

namespace KV
{
/// Offers the next level of a clan's bonus or consumable: its effects, and its price beside the coffers.
class ClanUpgrade final : public ClanDialog
{
public:
    void UpdateUI();
    void ClearItemList();

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void OnViewDeactivate() override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button;

    void ShowEffects();
    void ShowPrice();
    void ShowLevels();

    // Parts of the template
    engine::Ref<VNController> m_content;   // holds the cards of the levels
    engine::Ref<VNController> m_button1;   // confirms
    engine::Colour m_colorActive;   // of the effect that holds at the clan's upkeep rate
    engine::Colour m_colorInactive;
    float m_sizeBackgroundBase = 833;

    engine::Ref<IUIClan> m_clan;
    engine::Ref<IUIClanItem> m_item;
    bool m_isBonus = false;
    ClanViews::Rows m_items;
};
}
