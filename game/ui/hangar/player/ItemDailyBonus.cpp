/*
 * Fills the card for one day of the daily bonus with its title, reward, parameter rows and a look
 * that depends on the day. OnSetup stores the bonus in m_content and UpdateUI redraws the card
 * from it, leaving the rows to SetParameters. The rows are created here from m_parameterRow and
 * kept in m_parameters, so that the next filling can remove them.
 */
#include "game/ui/hangar/player/ItemDailyBonus.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/progression/IUIDailyBonus.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/hangar/vehicle/parameters/ParameterChange.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemDailyBonus)

/// Animation sets of the button, which carries all that differs by day.
struct ItemDailyBonus::Animation
{
    static constexpr auto pastDay = KELAnimationEvent::Custom1;
    static constexpr auto comingDay = KELAnimationEvent::Custom2;
    static constexpr auto today = KELAnimationEvent::Custom3;
};

void ItemDailyBonus::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("button", m_button)("parametersParent", m_parametersParent)("parameterRow", m_parameterRow);
    fields("globalDelay", m_globalDelay)("rowDelay", m_rowDelay);
}

void ItemDailyBonus::OnSetup(KELParams& param)
{
    m_content = param.Get<IUIDailyBonus>();
    // Given no bonus, the card keeps what it showed before.
    if (m_content)
        UpdateUI();
}

void ItemDailyBonus::UpdateUI()
{
    const CurrencyValue& reward = *m_content->Currency();
    View().SetWidget("Title", Format("{0} {1}", KELGUI::Localize("UI_Day"), m_content->ID()));
    View().SetWidget("Image", NIMBOTools::LoadSprite("reward_" + NameOf(reward.Type())));
    View().SetWidget("Value", "");
    View().SetWidget("Time", "");
    View().SetWidget("Description", m_content->Description());
    View().SetWidget("AwardValue", KELTools::CurrencyFormat(reward.Amount()));
    View().SetWidget("AwardIcon", NIMBOTools::GetPriceIcon(reward.Type()));
    SetParameters(m_content->UIParameters());

    const bool isToday = m_content->Current();
    View().EnableWidget("Rays", isToday);
    if (isToday)
        View().SetWidget("Background", NIMBOTools::LoadSprite("bg_results_02"));
    m_button->View().Perform(isToday ? KELViewEvent::Enable : KELViewEvent::Disable);
    // Completed is tested first, so today's bonus looks like a past day once it has been taken,
    // although its rays stay on.
    m_button->View().PlayAnimation(m_content->Completed() ? Animation::pastDay
            : isToday                                     ? Animation::today
                                                          : Animation::comingDay);
}

void ItemDailyBonus::SetParameters(const std::vector<Ref<IUIParameter>>& parameters)
{
    if (parameters.empty())
        return;
    // The exchange empties m_parameters before the old rows are killed, so the count used for the
    // delays below starts from 0 again.
    for (const Ref<KELController>& row : std::exchange(m_parameters, {}))
        row->View().Kill();
    for (const Ref<IUIParameter>& parameter : parameters)
    {
        // Taken before the row is added, so the first row waits only m_globalDelay: with 0.5 and a
        // row delay of 0.1, the rows open after 0.5, 0.6 and 0.7.
        const float delay = m_globalDelay + m_rowDelay * float(m_parameters.size());
        KELView& row = m_parameters.emplace_back(m_parametersParent->AddChild(m_parameterRow))->View();
        row.SetAnimationGlobalDelay(KELAnimationEvent::Open, delay);
        ShowParameterChange(row, *parameter);
    }
}
}
