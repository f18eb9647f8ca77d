#pragma once

#include "game/clans/windows/ClanViews.h"
#include "game/clans/windows/dialogs/ClanDialog.h"

namespace KV
{
/// Lets a leader choose which of the clan's bonuses is switched on. The research tab fills the row of cards and sends
/// the choice.
class ClansReplace final : public ClanDialog
{
public:
    engine::Ref<IUIClanItem> NewBonus() const { return m_newBonus; }   // none while the clan has no bonuses
    void ShowItem(int index);

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    // Parts of the template
    int m_spacing = 20;   // of the row of cards
    int m_itemSize = 320;
    engine::Ref<VNController> m_itemsParent;
    engine::Ref<VNController> m_content;   // holds the card of the level

    engine::Ref<KELController> m_itemLevelUpgrade;
    std::vector<engine::Ref<IUIClanItem>> m_items;
    engine::Ref<IUIClanItem> m_newBonus;
};
}
