#include "game/clans/windows/items/ClanItem.h"

#include "engine/base/objects/Creatable.h"
#include "game/interfaces/clans/IUIClanItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClanItem)

void ClanItem::OnSetup(KELParams& param)
{
    m_content = param.GetLast<IUIClanItem>();
    UpdateUI();
}

void ClanItem::UpdateUI()
{
    const bool isComing = m_content->ComingSoon();
    View().SetWidget("Image", isComing ? NIMBOTools::LoadSprite("ComingSoon") : m_content->Sprite());
    View().SetWidget("Level", isComing ? "" : KELTools::GetRomanNumber(m_content->Level()));
    View().EnableWidget("GradientLevel", false);
    View().EnableWidget("Label", !isComing && m_content->IsFake());
}
}
