#include "game/clans/windows/items/ClanRatingLine.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/clans/windows/ClanViews.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClanRatingLine)

void ClanRatingLine::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("colors", m_colors);
}

void ClanRatingLine::OnSetup(KELParams& param)
{
    m_place = param.Int();
    m_content = param.Get<IUIClan>();
    UpdateUI();
}

void ClanRatingLine::UpdateUI()
{
    constexpr int placesWithStrip = 2;
    const Colour color = m_colors.at(std::min(size_t(m_place) - 1, m_colors.size() - 1));
    View().SetWidget("NumberValue", m_place);
    View().SetWidget("NumberBack", color);
    View().SetWidget("Strip", KELTools::SetAlpha(color, m_place <= placesWithStrip ? 1 : 0));
    const Ref<CurrencyValue> prize = m_content->Prize();
    if (prize)
        View().SetWidget("Award", KELTools::CurrencyFormat(prize->Amount()));
    View().EnableWidget("Award", bool(prize));
    View().SetWidget("Money", prize ? NIMBOTools::GetPriceIcon(prize->Type()) : NIMBOTools::EmptySprite());
    View().SetPlainWidget("Name", m_content->Name());
    View().SetWidget("Score", ClanViews::Grouped(m_content->Score()));
    View().SetWidget("Icon", m_content->Sprite());
}
}
