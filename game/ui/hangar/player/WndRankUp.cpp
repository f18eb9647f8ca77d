/*
 * Presents a new rank with its two rewards and offers two ways on. Init plays the sounds, writes
 * the rank into the subtitle and adds one item per reward. A button click then either opens the
 * page of ranks at the new one or hides the window.
 */
#include "game/ui/hangar/player/WndRankUp.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/progression/ratings/IUIRankUp.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndRankUp)

void WndRankUp::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("top", m_top)("grid", m_grid);
}

void WndRankUp::OnSetup(KELParams& param) { m_content = param.Get<IUIRankUp>(); }

void WndRankUp::Init()
{
    constexpr int fanfare = 252;
    // Both sounds come before the test for content, so they play even if there is nothing to show.
    NIMBOTools::PlaySound(Sound());
    NIMBOTools::PlaySound(fanfare);
    if (!m_content)
        return;
    m_top->View().SetWidget("Subtitle", KELGUI::Localize("UI_NewRank_Text", m_content->Chevron()));
    int index = 0;
    // Both rewards are read without a test, so the content must supply two.
    for (const Ref<CurrencyValue>& reward : {m_content->Value1(), m_content->Value2()})
    {
        KELView& item = AddChild(KELItem::RewardRankUp, m_grid)->View();
        item.SetIndex(index++);
        item.SetWidget("Image", NIMBOTools::LoadSprite("reward_" + NameOf(reward->Type())));
        item.SetWidget("Text", KELTools::CurrencyFormat(reward->Amount()));
    }
}

void WndRankUp::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    // Without content it passes 0, which WndRanks turns into index -1, so that no rank is chosen
    // there. Button indices other than AllRanks hide the window.
    if (e.IndexAs<Button>() == Button::AllRanks)
        NIMBOManager::Layout(VNPage::Ranks, KELParams::New({m_content ? m_content->Chevron() : 0}));
    else
        KELGUI::Hide({KELWindow::RankUp});
}
}
