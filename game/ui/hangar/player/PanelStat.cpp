/*
 * Fills the panel with one player's statistics. OnSetup stores the content, and Init then opens
 * the bar with name and rank and adds one child per figure: the top items first, then the numbered
 * lines. AddFigure builds both kinds, and OnViewClose closes the bar that ShowRank opened. Without
 * content Init adds nothing and the bar stays unopened.
 */
#include "game/ui/hangar/player/PanelStat.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/battle/statistics/IUIStatItem.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/ui/IUIStatistics.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PanelStat)

void PanelStat::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("grid", m_grid)("gridTop", m_gridTop)("panel", m_panel)("bar", m_bar);
}

void PanelStat::OnSetup(KELParams& param) { m_content = param.Get<IUIStatistics>(); }

void PanelStat::Init()
{
    if (!m_content)
        return;
    ShowRank();
    for (const Ref<IUIStatItem>& item : m_content->StatisticItemsTop())
        AddFigure(*item,
            item->Parameter() == StatisticParameter::AverageDamage ||
                item->Parameter() == StatisticParameter::Experience);
    // Lines are numbered from 0 in the order of the content; the top items above get no index.
    int index = 0;
    for (const Ref<IUIStatItem>& item : m_content->StatisticItemsLines())
        AddFigure(*item, false).SetIndex(index++);
}

void PanelStat::OnViewClose() { m_bar->View().Close(); }

void PanelStat::ShowRank()
{
    KELView& bar = m_bar->View();
    bar.Open();
    // The player's own bar shows the background and another player's the frame, so exactly one of
    // the two is enabled.
    bar.EnableWidget("BarBgr", m_content->Me());
    bar.EnableWidget("Frame", !m_content->Me());
    bar.SetWidget("State", m_content->Me() || m_content->IsOnline() ? "UI_Online" : "UI_Offline");
    bar.SetPlainWidget("Name", m_content->Name());
    bar.SetWidget("Text", m_content->Rank());
    bar.SetWidget("FillingBg", m_content->Exp()->Percent());
    // Chevrons count from 1 but the title keys from 0: chevron 1 takes UI_NameRank_0.
    View().SetWidget("Title", "UI_NameRank_" + std::to_string(m_content->Chevron() - 1));
}

KELView& PanelStat::AddFigure(const IUIStatItem& item, bool isLarge)
{
    // One key serves both as caption and as sprite name, so a new parameter needs a text and, for
    // a line, an icon under the same key.
    const std::string key = "Stat_" + NameOf(item.Parameter());
    KELView& view =
        m_panel->AddChild(isLarge ? KELItem::StatTopItem : KELItem::StatLine, isLarge ? m_gridTop : m_grid)->View();
    if (!isLarge)
        view.SetWidget("Icon", NIMBOTools::LoadSprite(key));
    view.SetWidget("Text", key);
    view.SetWidget("Value", item.ValueStr());
    return view;
}
}
