#include "game/clans/windows/items/ClanRatingLeague.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Layouts.h"
#include "game/clans/windows/items/ClanRatingLine.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/clans/IUIClansLeague.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClanRatingLeague)

void ClanRatingLeague::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("content", m_content)("grid", m_grid);
}

void ClanRatingLeague::Init() { ClanViews::FitCells(*m_grid, *Parent()); }

void ClanRatingLeague::OnSetup(KELParams& param)
{
    constexpr std::pair<const char*, size_t> podium[] = {{"1", 2}, {"2", 0}, {"3", 1}};   // widget suffix, position
    m_league = param.Get<IUIClansLeague>();
    View().SetWidget("Title", m_league->Name());
    for (const auto& [suffix, position] : podium)
        if (Ref<CurrencyValue> award = AwardAt(position))
        {
            View().SetWidget(std::string("Value") + suffix, KELTools::CurrencyFormat(award->Amount()));
            View().SetWidget(std::string("Money") + suffix, NIMBOTools::GetPriceIcon(award->Type()));
        }

    const bool hasClans = !m_league->Places().empty();
    for (const char* columnHead : {"Clan", "Score", "Prize"})
        View().EnableWidget(columnHead, hasClans);
    View().EnableWidget("Nobody", !hasClans);

    ClanViews::Resize(m_items, *m_content, KELItem::ClanRatingLine, m_league->Places().size());
    for (size_t i = 0; i < m_items.size(); ++i)
        m_items[i]->Setup({m_league->Places()[i], int(i) + 1});
}

Ref<CurrencyValue> ClanRatingLeague::AwardAt(size_t position) const
{
    return position < m_league->Awards().size() ? m_league->Awards()[position] : nullptr;
}

void ClanRatingLeague::OnChildSelect(const KELViewEventArgs& e, bool selected)
{
    if (selected)
        m_lastSelected = e.controller;
}
}
