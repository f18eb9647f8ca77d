#pragma once

#include "game/clans/windows/ClanViews.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIClansLeague;

/// The card of a league: its three best prizes, and a line for each of its clans.
class ClanRatingLeague final : public VNController
{
public:
    engine::Ref<KELController> LastSelected() const { return m_lastSelected; }   // a line, or none

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildSelect(const KELViewEventArgs& e, bool selected) override;

private:
    engine::Ref<CurrencyValue> AwardAt(size_t position) const;

    // Parts of the template
    engine::Ref<VNController> m_content;
    engine::Ref<engine::GridLayout> m_grid;

    engine::Ref<IUIClansLeague> m_league;
    ClanViews::Rows m_items;
    engine::Ref<KELController> m_lastSelected;
};
}
