#include "game/clans/windows/dialogs/ClansReplace.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "game/clans/windows/items/ClanItem.h"
#include "game/clans/windows/items/ItemLevelUpgrade.h"
#include "game/interfaces/clans/IUIClanItem.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClansReplace)

void ClansReplace::Fields(FieldList& fields)
{
    ClanDialog::Fields(fields);
    fields("spacing", m_spacing)("itemSize", m_itemSize)("itemsParent", m_itemsParent)("content", m_content);
}

void ClansReplace::OnSetup(KELParams& param)
{
    m_items = param.Get<std::vector<Ref<IUIClanItem>>>();
    if (m_items.empty())
        return;
    if (KELGUI::ResolutionParameters()->ActiveWidth() / (m_spacing + m_itemSize) < int(m_items.size()))
    {
        m_itemsParent->Rect().SetPivot({0, 0.5f});
        m_itemsParent->Rect().SetAnchors({0, 0}, {0, 1});
    }
    const int currentID = param.Contains<int>() ? param.Int() : m_items.front()->ID();
    auto current = std::ranges::find(m_items, currentID, [](const Ref<IUIClanItem>& bonus) { return bonus->ID(); });
    if (Ref<KELController> card = m_itemsParent->GetChild(KELItem::ClanItem, int(current - m_items.begin())))
        card->View().Click();
    Rect().UpdateNow();
}

void ClansReplace::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::ClanItem)
        ShowItem(e.Index());
}

void ClansReplace::ShowItem(int index)
{
    m_newBonus = m_items.at(size_t(index));
    View().SetWidget("Text1", m_newBonus->Name());
    View().SetWidget("Text2", m_newBonus->Description());
    if (m_itemLevelUpgrade)
        m_itemLevelUpgrade->View().Kill();
    m_itemLevelUpgrade = m_content->AddChild(KELItem::ItemLevelUpgrade);
    m_itemLevelUpgrade->Setup(ItemLevelUpgrade::Of(*m_newBonus, m_newBonus->Level()));
}
}
