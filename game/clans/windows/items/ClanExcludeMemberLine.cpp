#include "game/clans/windows/items/ClanExcludeMemberLine.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/clans/windows/ClanViews.h"
#include "game/interfaces/clans/IUIClanMember.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClanExcludeMemberLine)

void ClanExcludeMemberLine::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("toggle", m_toggle);
}

void ClanExcludeMemberLine::OnSetup(KELParams& param)
{
    const int position = param.Int();
    m_content = param.Get<IUIClanMember>();
    View().SetIndex(position);
    m_toggle->View().SetIndex(position);
    ClanViews::ShowMember(View(), *m_content, size_t(position), ClanViews::Grouped(m_content->BattleRating()));
}

void ClanExcludeMemberLine::Deselect() { m_toggle->View().Deselect(); }
}
