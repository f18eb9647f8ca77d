/*
 * Fills a map's card with its localized name and path on two lines and its picture, and keeps the
 * map, because WndMatchmaker needs its path and ID on a click.
 */
#include "game/ui/battle/selection/ItemMap.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemMap)

void ItemMap::OnSetup(KELParams& param)
{
    m_map = param.Get<IMapEntity>();
    View().SetWidget("Text", Format("{0}\n{1}", KELGUI::Localize(m_map->Name()), KELGUI::Localize(m_map->Path())));
    View().SetWidget("Image", m_map->Sprite());
}
}
