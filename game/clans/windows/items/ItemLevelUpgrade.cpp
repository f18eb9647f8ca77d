#include "game/clans/windows/items/ItemLevelUpgrade.h"

#include "engine/base/objects/Creatable.h"
#include "game/clans/windows/ClanViews.h"
#include "game/interfaces/clans/IUIClanItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemLevelUpgrade)

ValueList ItemLevelUpgrade::Of(const IUIClanItem& item, int level)
{
    const auto effects = ClanViews::Effects::Of(item, level);
    return {level, effects.standard, effects.premium};
}

void ItemLevelUpgrade::OnSetup(KELParams& param)
{
    const ClanViews::Effects effects{param.Get<std::string>(0), param.Get<std::string>(1)};
    View().SetWidget("Descr1", ClanViews::LevelText(param.Int()));
    View().SetWidget("Descr2", effects.standard);
    View().SetWidget("Descr3", effects.LabelledPremium());
}
}
