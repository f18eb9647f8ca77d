/*
 * Fills the player's personal result from what OnSetup has taken out of the parameters, so the
 * setup has to come before Init. If there are battle figures, Init shows the costs and the bought
 * vehicles on the right and looks for the player's own entry in them. His row and a choice of his
 * statistics then go into the left column.
 */
#include "game/ui/battle/result/PanelResultPersonal.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/battle/IUIBattleResult.h"
#include "game/interfaces/battle/statistics/IUIStatItem.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/IUIItemBottom.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/ui/battle/result/ItemBattleResult.h"
#include "game/ui/framework/views/KELAnimation.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
// The class adds nothing to VNController and is filled by ShowStatistics, so its registration
// stands here.
ENGINE_CLASS(ItemBattleResult)
ENGINE_CLASS(PanelResultPersonal)

void PanelResultPersonal::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("scrollL", m_scrollL)("scrollR", m_scrollR)("gridL", m_gridL)("gridR", m_gridR);
}

void PanelResultPersonal::OnSetup(KELParams& param)
{
    m_stat = param.Get<IUIBattleResult>();
    m_carsBought = param.Get<std::vector<Ref<IUIItemBottom>>>();
    // Sorted out here, so that ShowCars can take the first cards without looking at the status.
    std::erase_if(m_carsBought, [](const Ref<IUIItemBottom>& car) { return car->Status() != Status::Bought; });
    m_me = param.Get<IUIPlayer>();
}

void PanelResultPersonal::Init()
{
    if (m_stat)
    {
        View().SetWidget("Title", "UI_YourCars");
        ShowCosts();
        ShowCars();
        // An entry in the figures replaces the player from the parameters, who stays only if none
        // of them is the player himself.
        if (auto me = std::ranges::find_if(m_stat->Players(), &IUIPlayer::IsMe); me != m_stat->Players().end())
            m_me = *me;
    }
    // What Init has put on the right up to here stays; only the left column remains empty.
    if (!m_me)
        return Log::Error("me == NULL", this);
    Ref<KELController> row = m_scrollL->AddChild(KELItem::PlayerResult, m_gridL);
    row->Rect().SetSizeAlong(0, m_scrollL->Rect().Width());
    row->Setup({m_me});
    ShowStatistics();
}

void PanelResultPersonal::ShowCosts()
{
    for (const Ref<CurrencyValue>& cost : m_stat->ConsumablesValues())
    {
        if (!cost->IsSilver() && !cost->IsGold())
            continue;
        const char* widget = cost->IsSilver() ? "TextSilver" : "TextGold";
        // The text and the colour are set independently: in an unpaid battle the dash also turns
        // red if the cost is not 0.
        m_scrollR->View().SetWidget(widget, m_stat->IsPaid() ? KELTools::CurrencyFormat(cost->Amount()) : "–");
        m_scrollR->View().SetWidget(widget, cost->AmountDouble() != 0 ? Colour::Red : Colour::White);
    }
}

/// The cards can't be clicked, but are not dimmed.
void PanelResultPersonal::ShowCars()
{
    // With eight bought vehicles the indices 0 to 5 get a card and the last two are left out.
    constexpr int mostCars = 6;
    for (int index = 0; index < std::min(int(m_carsBought.size()), mostCars); ++index)
    {
        Ref<KELController> card = m_scrollR->AddChild(KELItem::Bottom, m_gridR);
        card->View().SetIndex(index);
        // Has to precede Disable(), so that the animation already finds full opacity as its value.
        card->View().SetAnimationValue(KELAnimationEvent::Disable, KELAnimation::Type::Alpha, {1, 1, 1, 1});
        card->View().Disable();
        card->Set(*KELParams::New({m_carsBought[index], ConsumableSlotType::None}));
    }
}

void PanelResultPersonal::ShowStatistics()
{
    constexpr StatisticParameter shown[] = {
        StatisticParameter::Damage, StatisticParameter::Shots, StatisticParameter::Capture};
    for (const Ref<IUIStatItem>& statistic : m_me->StatisticItems())
    {
        // The lines keep the order of StatisticItems(); the order within `shown` has no effect.
        if (std::ranges::count(shown, statistic->Parameter()) == 0)
            continue;
        KELView& line = m_scrollL->AddChild(KELItem::BattleResult, m_gridL)->View();
        // The parameter's name forms both keys: Damage gives Stat_Damage for the text and
        // Param_Damage for the icon.
        line.SetWidget("Text", "Stat_" + NameOf(statistic->Parameter()));
        line.SetWidget("Value", statistic->ValueStr());
        line.SetWidget("Icon", "Param_" + NameOf(statistic->Parameter()));
    }
}
}
