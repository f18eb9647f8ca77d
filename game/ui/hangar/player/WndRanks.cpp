/*
 * Lists the ranks and shows the details of the chosen one. Init adds an item per rank, marks the
 * player's own and clicks the one asked for, so the first choice takes the same path as a player's
 * click: OnChildClick, then ShowRank and ScrollTo. Item indices are positions in the list of
 * m_info, from 0, while levels count from 1. Selecting an item by gamepad scrolls to it without
 * changing the details.
 */
#include "game/ui/hangar/player/WndRanks.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/progression/ratings/IUIRankInfo.h"
#include "game/interfaces/progression/ratings/IUIRanksInfo.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/parts/ScrollTween.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndRanks)

void WndRanks::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("grid", m_grid)("content", m_content)("scrollRect", m_scrollRect)("parameters", m_parameters);
    fields("lineTemplate", m_lineTemplate)("groupPos", m_groupPos);
}

// Turns a level into an index: level 1 gives 0. Level 0 gives -1, which matches no item, so
// nothing is clicked at the start.
void WndRanks::OnSetup(KELParams& param) { m_current = param.Int() - 1; }

void WndRanks::Init()
{
    if (KELGUI::WindowExists(KELWindow::PanelTop))
        Here().MoveToIndex(KELGUI::GetWindowSiblingIndex(KELWindow::PanelTop));   // just below it
    m_info = m_maindata->RanksInfo();
    if (!m_info)
        return;
    // An empty list gives -1, and the loop below doesn't run.
    const int highest = int(m_info->Items().size()) - 1;
    // Levels may go beyond the last rank. With 20 ranks, level 25 arrives as index 24 and is cut
    // to 19; the player's own level is cut in the same way.
    m_current = std::min(m_current, highest);
    const int own = std::min(m_profile->LevelCalculator().Level() - 1, highest);
    for (int i = 0; i <= highest; ++i)
        AddRank(i, i == own);
}

void WndRanks::AddRank(int index, bool isOwn)
{
    constexpr auto markAsOwn = KELAnimationEvent::Custom1;
    Ref<VNController> item = m_content->AddChild(KELItem::Rank, m_grid->Here()).As<VNController>();
    KELView& view = item->View();
    // OnChildClick uses this index to look up the rank, so it must equal the position in Items().
    view.SetIndex(index);
    view.SetWidget("Image", m_info->Items()[size_t(index)]->Sprite());
    view.SetWidget("Text", m_info->Items()[size_t(index)]->Name());
    item->OnJoySelect().Add(Bind<&WndRanks::ScrollTo>(this));
    if (isOwn)
        view.PlayAnimation(markAsOwn);
    if (index == m_current)
        view.Click();   // as soon as it has opened
}

void WndRanks::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Rank)
        return;
    ShowRank(*m_info->Items().at(size_t(e.Index())));
    ScrollTo(*Ref(e.controller).As<VNController>());
}

void WndRanks::ShowRank(const IUIRankInfo& rank)
{
    // Removes the award lines of the previous rank. m_lines has to be empty before new ones are
    // added, because its size sets the height of the next line.
    for (const Ref<KELController>& line : std::exchange(m_lines, {}))
        line->View().Kill();
    KELView& details = m_parameters->View();
    details.SetWidget("Title", rank.Name());
    details.SetWidget("Chevron", rank.Sprite());
    if (Ref<Clamper> progress = rank.Exp())
    {
        details.SetWidget("Exp", progress->Peaked() ? "UI_RankAquired" : "");
        // A finished rank gets a full bar whatever its percentage says.
        details.SetWidget("Bar", progress->Peaked() ? 1.f : progress->Percent());
    }
    for (const Ref<CurrencyValue>& award : rank.Awards())
        AddAwardLine(*award);
}

void WndRanks::AddAwardLine(const CurrencyValue& award)
{
    constexpr int lineStep = 45;
    Ref<KELController> line = m_parameters->AddChild(m_lineTemplate);
    // Lines go downward by 45: with a first y of 100 they stand at 100, 55 and 10. The line is
    // added to m_lines only afterwards, so the first one counts zero lines before it.
    line->SetPosition({0, float(m_groupPos.at(0) - lineStep * int(m_lines.size())), 0});
    line->View().SetWidget("Text", "UI_" + NameOf(award.Type()));
    line->View().SetWidget("Value", KELTools::CurrencyFormat(award.Amount()));
    line->View().SetWidget("Icon", NIMBOTools::GetPriceIcon(award.Type()));
    m_lines.push_back(line);
}

/// Brings the item to the middle, as far as the list allows.
void WndRanks::ScrollTo(VNController& item)
{
    // Items may have just been added; without this the height and positions read below could be
    // out of date.
    m_grid->UpdateNow();
    const float visible = m_scrollRect->Rect().Height();
    const float hidden = m_grid->Height() - visible;
    // A list that fits has nothing to scroll, and the test also prevents a division by zero.
    // Position 1 is the top and 0 the bottom, and item y is negative downward. With 400 visible of
    // 1000, 600 are hidden; an item at y -500 gives 1 + (-500 + 200) / 600 = 0.5, the middle of
    // the list. Items near the ends give values outside 0 to 1.
    if (hidden > 0)
        ScrollSmoothly(*m_scrollRect, 1 + (item.Rect().AnchoredPosition().y + visible / 2) / hidden);
}
}
